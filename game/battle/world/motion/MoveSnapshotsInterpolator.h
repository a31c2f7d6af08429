#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/world/motion/ReportBuffer.h"

class IThirdLookBattlePlayer;

// One fighter at one tick of the server.
struct MoveSnapshotData {
  engine::Vec3 Position;
  engine::Vec3 Rotation;       // y is the yaw in degrees; x is the pitch, from 0 straight up to 1
  uint8_t AnimationState = 0;  // bits of MotionStateType
  int SimTime = 0;             // milliseconds
  static void Describe(engine::ClassBuilder<MoveSnapshotData>& is);
};

// Moves the fighter of its object by the server's snapshots, a little behind the time that the server has reached.
class MoveSnapshotsInterpolator : public engine::Component {
 public:
  static constexpr int BUFFER_SIZE = 20;

  void StartReceiving();  // with the delay and the smoothing that the server asks for
  void StopReceiving() { _running = false; }
  void Reset() { _buffer.Clear(); }

  // In any order; a tick that comes again replaces the first.
  void AddSnapshotDataToBuffer(const MoveSnapshotData& data);
  void CustomUpdate();

  static void Describe(engine::ClassBuilder<MoveSnapshotsInterpolator>& is);

 private:
  int RenderTime() const;
  MoveSnapshotData TargetAt(int renderTime) const;

  engine::Ref<IThirdLookBattlePlayer> _player;
  int _renderTimeOffsetMsec = -200, _tickIntervalMSec = 0;
  float _smoothPower = 20;  // a second
  ReportBuffer<MoveSnapshotData> _buffer{BUFFER_SIZE};
  bool _running = false;
};
