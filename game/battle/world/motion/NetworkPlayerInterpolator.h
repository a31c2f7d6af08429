#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/world/motion/ReportBuffer.h"
#include "game/net/battle/events/MoveEvents.h"

class IThirdLookBattlePlayer;

// Moves the fighter on its object in rooms without snapshots, where each movement and each change of stance is a
// separate message.
class NetworkPlayerInterpolator : public engine::Component {
 public:
  void StartReceiving();  // starts at the current position
  void StopReceiving() { _running = false; }
  void Reset();

  // Returns the milliseconds since the previous movement, or -1 while it is stopped.
  int PushMoveData(const battle::MoveEvent& moveEvent);
  void ReceiveAnimationState(uint8_t state, int timeStamp);
  void CustomUpdate();

  static void Describe(engine::ClassBuilder<NetworkPlayerInterpolator>& is);

 private:
  static constexpr int kBufferSize = 20;
  struct NetworkAnimationState {
    uint8_t State = 0;
    int TimeStamp = 0;
  };
  void ApplyAnimationState(int time);
  void MoveTowards(const engine::Vec3& position, const engine::Vec3& rotation, float positionShare);

  int _interpolationBackTime = 400;  // milliseconds
  float _lerpSmooth = 0.2f;          // fraction of the remaining distance per 1/60 second
  engine::Ref<IThirdLookBattlePlayer> _player;
  bool _running = false;
  ReportBuffer<battle::MoveEvent> _bufferedStates{kBufferSize};
  ReportBuffer<NetworkAnimationState> _bufferedAnimationStates{kBufferSize};
  engine::Vec3 _lastPosition, _lastRotation;
  int _lastReceiveTransformTimeInLocalTicks = 0;
};
