#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Functions that classify the movement of a body.

namespace AdaptiveAnimationControl {

inline constexpr float IDLE_PERIOD = 0.1f, IDLE_THRESHOLD = 0.0001f;                // seconds; squared metres per step
inline constexpr float WALK_THRESHOLD = 15, STRAFE_THRESHOLD = 0;                   // metres per second
inline constexpr float ROTATION_WALK_THRESHOLD = 100, ROTATION_IDLE_THRESHOLD = 4;  // degrees per second
inline constexpr float DELTA_SMOOTH = 0.3f, DELTA_ROTATION_SMOOTH = 1;

// Smoothed speeds: to the right, forward, and of the rotation.
struct Deltas {
  float deltaX = 0, deltaZ = 0, deltaR = 0;
};
// 0: standing. The others come in pairs of slow and fast: 1 and 2 forward, 3 and 4 backward, 5 and 7 left, 6 and 8
// right.
struct Gait {
  uint8_t keyState = 0;
  bool walk = false;
  bool operator==(const Gait&) const = default;
};
Gait CalculateAnimationState(float timeDelta, float currentDeltaR, const engine::Vec3& positionDelta,
                             const engine::SceneObject& transform, Deltas& deltas);

inline engine::Vec3 GetObjectNormalizedDelta(const engine::Vec3& last, const engine::Vec3& now, float speed) {
  return (now - last) / speed;
}

}  // namespace AdaptiveAnimationControl

struct TransformDelta {
  engine::Vec3 localDelta, WorldDelta, angularDelta;

  engine::Vec3 NormalizedWorldDelta() const;  // each component above 1 is replaced by that of the unit vector
  std::string ToString() const;
};

ENGINE_ENUM(MoveDirection, int32_t, none, forward, backward, left, right);

struct TwoSideControllDirection {
  MoveDirection vertical = MoveDirection::none;    // left or right, despite its name
  MoveDirection horizontal = MoveDirection::none;  // forward or backward, despite its name

  TwoSideControllDirection() = default;
  explicit TwoSideControllDirection(const TransformDelta& delta);
  std::string ToString() const;
};

// Tracks the movement of one object. Each calculation returns the changes since the previous one.
class TransformDeltaAndDirection {
 public:
  explicit TransformDeltaAndDirection(engine::SceneObject& transform);

  const TransformDelta& calculateDelta();
  TwoSideControllDirection calculateControllDirection() { return TwoSideControllDirection(calculateDelta()); }
  engine::Vec3 Direction() const { return _transf->Forward(); }

 private:
  engine::Ref<engine::SceneObject> _transf;
  engine::Vec3 lastPosition;
  engine::Quat lastRotation;
  TransformDelta handle;
};
