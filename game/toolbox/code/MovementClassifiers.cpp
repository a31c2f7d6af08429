/*
 * Turns changes in an object's position and rotation into smoothed speeds, animation keys and
 * directions. CalculateAnimationState keeps nothing itself: its caller must pass the same Deltas
 * again each time. TransformDeltaAndDirection remembers the last pose, and each calculateDelta
 * call moves that pose forward, so two calls in a row split the movement between them.
 */
#include "game/toolbox/code/MovementClassifiers.h"

#include "engine/base/Format.h"

using namespace engine;

namespace AdaptiveAnimationControl {
namespace {

struct GaitKeys {
  uint8_t slow, fast;
};
constexpr GaitKeys kAhead{1, 2}, kBack{3, 4}, kLeft{5, 7}, kRight{6, 8};

// A speed of -20 with a fastestWalk of 15 takes the negative pair and its fast key: with kRight
// and kLeft, that is key 7 with walk false.
Gait GaitOf(float speed, float minSpeed, float fastestWalk, GaitKeys positive, GaitKeys negative) {
  if (std::fabs(speed) <= minSpeed) return {};
  const GaitKeys keys = speed > 0 ? positive : negative;
  const bool walks = std::fabs(speed) <= fastestWalk;
  return {walks ? keys.slow : keys.fast, walks};
}

}  // namespace

Gait CalculateAnimationState(float timeDelta, float currentDeltaR, const Vec3& positionDelta,
                             const SceneObject& transform, Deltas& deltas) {
  // Prevents a division by zero below. The smoothed speeds keep their values here, unlike when the
  // object stands still.
  if (timeDelta <= 0) return {};
  auto& [deltaX, deltaZ, deltaR] = deltas;
  // With a smoothing factor of 1, the new turning speed replaces the old one at once, whereas the
  // two movement speeds keep 70% of their old value in each call.
  deltaR = DeltaAngle(0, LerpAngle(deltaR, currentDeltaR / timeDelta, DELTA_ROTATION_SMOOTH));
  Gait gait;
  // The threshold is a squared length, so a step shorter than 0.01 metres does not count as
  // movement, however long it took. Only then can turning choose the gait.
  if (positionDelta.SqrLength() < IDLE_THRESHOLD) {
    deltaX = deltaZ = 0;
    gait = GaitOf(deltaR, ROTATION_IDLE_THRESHOLD, ROTATION_WALK_THRESHOLD, kRight, kLeft);
  } else {
    const Vec3 velocity = transform.InverseTransformDirection(positionDelta) / timeDelta;
    deltaX = Lerp(deltaX, velocity.x, DELTA_SMOOTH);
    deltaZ = Lerp(deltaZ, velocity.z, DELTA_SMOOTH);
    gait = std::fabs(deltaX) > std::fabs(deltaZ) ? GaitOf(deltaX, STRAFE_THRESHOLD, WALK_THRESHOLD, kRight, kLeft)
                                                 : GaitOf(deltaZ, 0, WALK_THRESHOLD, kAhead, kBack);
  }
  // After standing, the speeds build up from zero again: a constant forward velocity of 10 gives 3
  // in the first call and 5.1 in the second.
  if (gait.keyState == 0) deltas = {};
  return gait;
}

}  // namespace AdaptiveAnimationControl

Vec3 TransformDelta::NormalizedWorldDelta() const {
  const Vec3 unit = WorldDelta.Normalized();
  Vec3 delta = WorldDelta;
  for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    // For example, (3, 0, 4) becomes (0.6, 0, 0.8), while a vector with no component above 1 is
    // returned unchanged.
    if (delta.*axis > 1) delta.*axis = unit.*axis;
  }
  return delta;
}

std::string TransformDelta::ToString() const {
  return Format("localDelta:{0}, worldDelta:{1}, angularDelta:{2}", localDelta, WorldDelta, angularDelta);
}

TwoSideControllDirection::TwoSideControllDirection(const TransformDelta& delta) {
  using enum MoveDirection;
  const auto directionOf = [](float move, MoveDirection positive, MoveDirection negative) {
    // The limit is a distance, not a speed, so calculating more often makes slow movement more
    // likely to give none.
    constexpr float kMinMove = 0.1f;
    return move > kMinMove ? positive : move < -kMinMove ? negative : none;
  };
  vertical = directionOf(delta.localDelta.x, right, left);
  horizontal = directionOf(delta.localDelta.z, forward, backward);
}

std::string TwoSideControllDirection::ToString() const {
  return Format("horizontal:{0},vertical:{1}", horizontal, vertical);
}

TransformDeltaAndDirection::TransformDeltaAndDirection(SceneObject& transform)
    : _transf(&transform), lastPosition(transform.Position()), lastRotation(transform.Rotation()) {}

// The local delta uses the axes of the object's present rotation, not the earlier one. The
// returned reference points to a member, so its values change with the next call.
const TransformDelta& TransformDeltaAndDirection::calculateDelta() {
  const Vec3 position = _transf->Position(), way = position - std::exchange(lastPosition, position);
  const Quat rotation = _transf->Rotation(), before = std::exchange(lastRotation, rotation);
  handle = {_transf->InverseTransformDirection(way), way, rotation.EulerAngles() - before.EulerAngles()};
  return handle;
}
