#pragma once

#include <span>

#include "engine/scene/SceneObject.h"

// This folder has components that make objects trail, swing or turn after another object once the clips have been
// applied.

// Calculations for components that make objects trail, swing or turn. Angles are in degrees, positions in world space.
namespace JobsCalculator {

enum class Axis { Forward, Back, Up, Down, Left, Right };
engine::Vec3 EnumToAxis(Axis axis);

struct AxisLock {
  bool xLock = false, yLock = false, zLock = false;
};

// Returns the angle between the sides `b` and `c` of a triangle, in radians. `a` is the length of the third side.
float TriangleAngle(float a, const engine::Vec3& b, const engine::Vec3& c);
// Return the world rotation that makes the joint point at the target. The first function points the joint's child at
// it, the second one the joint's own `axis`.
engine::Quat CalculateJointLookRotation(const engine::SceneObject& joint, const engine::SceneObject& child,
                                        const engine::Vec3& target);
engine::Quat CalculateLookRotation(const engine::SceneObject& joint, const engine::Vec3& target,
                                   const engine::Vec3& axis);

// Rotates the bone by the fraction `weight` of the effector's rotation.
void EffectorRotationSolve(engine::SceneObject& bone, const engine::SceneObject& effector, float weight);
// Scales the bone's position in the world, so that its distance from the world's origin becomes that of another point.
// This point has the effector's coordinates on the locked axes, and the bone's own on the others.
void EffectorPositionSolve(engine::SceneObject& bone, const engine::SceneObject& effector, const AxisLock& lock,
                           float weight);

// Returns the rotation that turns the joint's axis towards `direction`, limited to `minAngle` and `maxAngle`.
engine::Quat LookTurn(const engine::SceneObject& joint, const engine::Vec3& direction, const engine::Vec3& jointAxis,
                      float minAngle, float maxAngle);
// Rotate the joint towards `look`. `lock` has opposite meanings: RotateJoint only uses the angles of `look` on locked
// axes, but RotateJointDamping only those on unlocked axes.
void RotateJoint(engine::SceneObject& joint, const AxisLock& lock, const engine::Quat& look, float weight);
void RotateJointDamping(engine::SceneObject& joint, const AxisLock& lock, engine::Vec3& velocity,
                        const engine::Quat& look, float smoothSeconds, float deltaSeconds);
void LookAtSolve(engine::SceneObject& joint, const AxisLock& lock, const engine::Vec3& direction,
                 const engine::Vec3& jointAxis, float weight, float minAngle, float maxAngle);
void LookAtDampedSolve(engine::SceneObject& joint, const AxisLock& lock, engine::Vec3& velocity,
                       const engine::Vec3& direction, const engine::Vec3& jointAxis, float minAngle, float maxAngle,
                       float deltaSeconds);

// --- calculations for a chain of links, listed from its root

struct DumpingTransformJobInfo {
  engine::Vec3 position, velocity;
  engine::Vec3 localPosition;  // rest position, relative to the previous link
  engine::Quat localRotation;
  static DumpingTransformJobInfo FromTransform(const engine::SceneObject& joint);
};
using Links = std::span<DumpingTransformJobInfo>;

// Links move towards their rest positions with a delay, and keep their distances from each other. `pull` is added to
// the velocity of each link.
void ComputeDampedPositions(const engine::Vec3& rootPosition, engine::Quat rootRotation, Links links,
                            float smoothSeconds, const engine::Vec3& pull, float deltaSeconds);
// Rotates each joint except the last towards the next link.
void ComputeJointRotations(engine::Quat rootRotation, std::span<const engine::Ref<engine::SceneObject>> joints,
                           Links links);

}  // namespace JobsCalculator
