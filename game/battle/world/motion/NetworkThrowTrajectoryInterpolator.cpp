/*
 * Replays a thrown object's precomputed trajectory on a unit, a fixed delay behind the battle
 * clock. Init stores the unit and a copy of the points. Each UpdateInterpolator call then finds
 * the segment for the delayed time, passes the blended position and rotation to the unit, and
 * reports the hit at the segment's start once. After the last point, Finish takes over and the
 * object is idle until the next Init.
 */
#include "game/battle/world/motion/NetworkThrowTrajectoryInterpolator.h"

#include "game/battle/contracts/BattleServerTimeManager.h"

using namespace engine;

void NetworkThrowTrajectoryInterpolator::Init(IInterpolatedUnitThrowTrajectory& affectedUnit,
                                              std::span<const ThrowTrajectoryPoint> trajectory) {
  _affectedUnit = &affectedUnit;
  _trajectory.assign(trajectory.begin(), trajectory.end());
  // Steps count from 0, so -1 lets a hit at the very first point be reported.
  _lastStepHitSoundHasPlayed = -1;
}

void NetworkThrowTrajectoryInterpolator::Clean() {
  _affectedUnit = nullptr;
  _trajectory.clear();
}

void NetworkThrowTrajectoryInterpolator::UpdateInterpolator() {
  if (!_affectedUnit || _trajectory.empty()) return;
  const int time = BattleTimeMSec() - _interpolatorBackTimeMSec;
  // The search starts at the second point, so `step` is at least 0 even if `time` is before the
  // first point. A trajectory of one point finishes at once. Example: with points at 1000, 1200
  // and 1500 and a time of 1300, `next` is the third point, `step` is 1 and the fraction is 100 /
  // 300.
  const auto next = std::find_if(_trajectory.begin() + 1, _trajectory.end(),
                                 [=](const ThrowTrajectoryPoint& point) { return point.Timestamp > time; });
  if (next == _trajectory.end()) return Finish();

  const int step = static_cast<int>(next - _trajectory.begin()) - 1;
  const ThrowTrajectoryPoint from = _trajectory[step], to = *next;
  const float fraction =
      InverseLerp(0, static_cast<float>(to.Timestamp - from.Timestamp), static_cast<float>(time - from.Timestamp));
  _affectedUnit->ProcessInterpolationResults(Lerp(from.Position, to.Position, fraction),
                                             Slerp(from.Rotation, to.Rotation, fraction).EulerAngles());
  // The unit is tested again because the call above runs its code, which may have ended this
  // throw.
  if (!_affectedUnit || step <= _lastStepHitSoundHasPlayed || from.HitZoneType == WallHitZone::NONE) return;
  _lastStepHitSoundHasPlayed = step;
  _affectedUnit->OnHitObstacle(from.HitZoneType);
}

// Moves the unit to the end of the trajectory and notifies it. Cleans up first, because the unit may start another
// throw.
void NetworkThrowTrajectoryInterpolator::Finish() {
  // Both are copied because Clean resets the reference and empties the list.
  const Ref<IInterpolatedUnitThrowTrajectory> unit = _affectedUnit;
  const ThrowTrajectoryPoint last = _trajectory.back();
  Clean();
  unit->ProcessInterpolationResults(last.Position, last.Rotation.EulerAngles());
  if (unit) unit->OnMovementHasBeenFinished();
}

ENGINE_DESCRIBE(NetworkThrowTrajectoryInterpolator) {
  is.Fields<&NetworkThrowTrajectoryInterpolator::_interpolatorBackTimeMSec>();
}
