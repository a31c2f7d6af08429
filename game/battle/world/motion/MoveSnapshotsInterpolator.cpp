#include "game/battle/world/motion/MoveSnapshotsInterpolator.h"

#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"

using namespace engine;

void MoveSnapshotsInterpolator::StartReceiving() {
  if (const auto* const simulation = BattleServerConfigsController::SimulationConfig()) {
    _renderTimeOffsetMsec = simulation->InterpolatorRenderTimeOffsetMSec;
    _smoothPower = simulation->InterpolatorSmoothPower;
    _tickIntervalMSec = simulation->TickIntervalMSec;
  }
  _player = GetComponent<IThirdLookBattlePlayer>();
  _running = true;
}

void MoveSnapshotsInterpolator::AddSnapshotDataToBuffer(const MoveSnapshotData& data) {
  if (!_running) return;
  int index = 0;
  while (index < _buffer.Count() && _buffer[index].SimTime > data.SimTime) ++index;
  if (index < _buffer.Count() && _buffer[index].SimTime == data.SimTime) {
    _buffer[index] = data;
  } else {
    _buffer.Insert(data, index);
  }
}

void MoveSnapshotsInterpolator::CustomUpdate() {
  if (!_running || _buffer.IsEmpty()) return;
  const int now = RenderTime();
  const MoveSnapshotData target = TargetAt(now);
  // Average the position over several ticks, because on an unstable connection, a player's movements reach the server
  // in bursts: none in one tick, three in the next.
  Vec3 place;
  for (const int tick : {-2, -1, 0, 1}) place += TargetAt(now + tick * _tickIntervalMSec).Position / 4;
  const Vec3 shown = Lerp(Owner().Position(), place, 1 - std::exp(-_smoothPower * Time::Delta()));
  _player->TransformPlayer(shown, target.Rotation.y, target.Rotation.x, 1, Time::Delta());
  _player->SetPlayerMotionStates(target.AnimationState, false);
}

// Returns the server time at which the fighter is shown. The estimated server time is ahead of the newest snapshot by
// that snapshot's travel time. On a slow connection, the configured offset would leave no newer snapshot to interpolate
// towards, and the fighter would stop at each lost packet. So the delay grows with the round trip. It is limited,
// because the server accepts hits only on recent positions.
int MoveSnapshotsInterpolator::RenderTime() const {
  constexpr float kBufferedTicks = 2.5f;
  constexpr int kMaxDelayMSec = 280;
  const ServerNetworkSyncMonitor& monitor = ServerNetworkSyncMonitor::Instance();
  const int needed = RoundToInt(monitor.SmoothedRTT() / 2 + kBufferedTicks * static_cast<float>(_tickIntervalMSec));
  return monitor.EstimatedServerSimTime() + std::min(_renderTimeOffsetMsec, -std::min(needed, kMaxDelayMSec));
}

MoveSnapshotData MoveSnapshotsInterpolator::TargetAt(int renderTime) const {
  const auto [older, newer, fraction] = _buffer.UpdatesAround(renderTime, &MoveSnapshotData::SimTime);
  if (fraction <= 0) return older;
  const Vec3 &from = older.Rotation, &to = newer.Rotation;
  return {Lerp(older.Position, newer.Position, fraction),
          {LerpAngle(from.x, to.x, fraction), LerpAngle(from.y, to.y, fraction), LerpAngle(from.z, to.z, fraction)},
          newer.AnimationState,
          renderTime};
}

ENGINE_DESCRIBE(MoveSnapshotData) {
  using Self = MoveSnapshotData;
  is.Fields<&Self::Position, &Self::Rotation, &Self::AnimationState, &Self::SimTime>();
}

ENGINE_DESCRIBE(MoveSnapshotsInterpolator) {
  is.Fields<&MoveSnapshotsInterpolator::_renderTimeOffsetMsec, &MoveSnapshotsInterpolator::_smoothPower>();
}
