#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/world/motion/ReportBuffer.h"

class IThirdLookBattlePlayer;

// The state of a fighter at one tick of the server.
struct MoveSnapshotData {
  engine::Vec3 Position;
  engine::Vec3 Rotation;       // y: yaw in degrees; x: normalised pitch, 0 is up, 1 is down
  uint8_t AnimationState = 0;  // bits of MotionStateType
  int SimTime = 0;             // milliseconds
  static void Describe(engine::ClassBuilder<MoveSnapshotData>& is);
};

// Moves the fighter on its object according to the server's snapshots, with a small delay behind the server's time.
class MoveSnapshotsInterpolator : public engine::Component {
 public:
  static constexpr int BUFFER_SIZE = 20;

  void StartReceiving();  // uses the delay and smoothing from the server's config
  void StopReceiving() { _running = false; }
  void Reset() { _buffer.Clear(); }

  // Snapshots may arrive in any order. One with the same time replaces the earlier one.
  void AddSnapshotDataToBuffer(const MoveSnapshotData& data);
  void CustomUpdate();

  static void Describe(engine::ClassBuilder<MoveSnapshotsInterpolator>& is);

 private:
  int RenderTime() const;
  MoveSnapshotData TargetAt(int renderTime) const;

  engine::Ref<IThirdLookBattlePlayer> _player;
  int _renderTimeOffsetMsec = -200, _tickIntervalMSec = 0;
  float _smoothPower = 20;  // rate of the exponential smoothing, per second
  ReportBuffer<MoveSnapshotData> _buffer{BUFFER_SIZE};
  bool _running = false;
};
