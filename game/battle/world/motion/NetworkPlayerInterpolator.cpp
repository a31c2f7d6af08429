/*
 * Moves a fighter from two separate streams, movements and animation states, which are both read
 * at the same delayed battle time. StartReceiving must come first, because it finds the player and
 * sets the pose from which the smoothing starts. The push methods then fill the buffers, and
 * CustomUpdate turns them into one smoothed pose and one state per frame. Stopping keeps the
 * buffers; Reset empties them.
 */
#include "game/battle/world/motion/NetworkPlayerInterpolator.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/NetworkDev.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

namespace {

// Used for every rotation, but for the position only once the newest movement has been reached.
constexpr float kPlayerEasing = 0.2f;

}  // namespace

void NetworkPlayerInterpolator::StartReceiving() {
  _player = GetComponent<IThirdLookBattlePlayer>();
  _lastPosition = Owner().Position();
  // Pitch is scaled by the send factor, so half of it is level: with a factor of 100, that is 50.
  _lastRotation = {0.5f * static_cast<float>(Configuration::MoveRotationDataSendKoef), Owner().LocalEulerAngles().y, 0};
  _running = true;
}

void NetworkPlayerInterpolator::Reset() {
  _bufferedStates.Clear();
  _bufferedAnimationStates.Clear();
}

int NetworkPlayerInterpolator::PushMoveData(const battle::MoveEvent& moveEvent) {
  if (!_running) return -1;
  _bufferedStates.Insert(moveEvent);
  const int now = Time::TickCount();
  // Stores the new time while returning the gap: 5000 followed by 5100 gives 100. Reset leaves the
  // stored time alone.
  return now - std::exchange(_lastReceiveTransformTimeInLocalTicks, now);
}

void NetworkPlayerInterpolator::ReceiveAnimationState(uint8_t state, int timeStamp) {
  if (_running) _bufferedAnimationStates.Insert({state, timeStamp});
}

void NetworkPlayerInterpolator::CustomUpdate() {
  using enum NetworkInterpolationMode;
  if (!_running || _bufferedStates.IsEmpty()) return;
  const int time = BattleTimeMSec() - _interpolationBackTime;
  // Comes before the mode check, so states change in every mode. They still wait for a first
  // movement, because of the return above.
  ApplyAnimationState(time);

  const NetworkInterpolationMode mode = NetworkDev::InterpolationMode;
  if (mode != SMOOTH_LINEAR_IN && mode != SMOOTH_LINEAR_IN_EX) return;
  if (const battle::MoveEvent& newest = _bufferedStates[0]; time < newest.Timestamp) {
    const auto [older, newer, fraction] = _bufferedStates.UpdatesAround(time, &battle::MoveEvent::Timestamp);
    MoveTowards(Lerp(older.Position, newer.Position, fraction),
                Clerp(older.Rotation, newer.Rotation, Clamp01(fraction)), _lerpSmooth);
  } else if (mode == SMOOTH_LINEAR_IN_EX) {
    // No later movement is known, so the fighter eases to the newest one and stops there.
    MoveTowards(newest.Position, newest.Rotation, kPlayerEasing);
  }
}

void NetworkPlayerInterpolator::ApplyAnimationState(int time) {
  if (_bufferedAnimationStates.IsEmpty()) return;
  // With the newest state at 9500, a shown time of 9600 gives true. States can't be blended, so
  // the older one holds until the time of the next.
  const bool isNewest = time >= _bufferedAnimationStates[0].TimeStamp;
  _player->SetPlayerMotionStates(
      _bufferedAnimationStates.UpdatesAround(time, &NetworkAnimationState::TimeStamp).older.State, isNewest);
}

void NetworkPlayerInterpolator::MoveTowards(const Vec3& position, const Vec3& rotation, float positionShare) {
  _lastPosition = Lerp(_lastPosition, position, SmoothingFactor(positionShare));
  _lastRotation = Clerp(_lastRotation, rotation, SmoothingFactor(kPlayerEasing));
  // The factor goes along as the pitch's scale, since _lastRotation.x is not normalised.
  _player->TransformPlayer(_lastPosition, _lastRotation.y, _lastRotation.x,
                           static_cast<float>(Configuration::MoveRotationDataSendKoef), Time::Delta());
}

ENGINE_DESCRIBE(NetworkPlayerInterpolator) {
  is.Fields<&NetworkPlayerInterpolator::_interpolationBackTime, &NetworkPlayerInterpolator::_lerpSmooth>();
}
