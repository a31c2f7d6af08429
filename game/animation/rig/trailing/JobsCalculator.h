#pragma once

#include <span>

#include "engine/scene/SceneObject.h"

// This folder has what trails, swings or turns after something else, when the clips have done their work.

// The rules by which they move joints. Angles are degrees, and places lie in the world.
namespace JobsCalculator {

enum class Axis { Forward, Back, Up, Down, Left, Right };
engine::Vec3 EnumToAxis(Axis axis);

struct AxisLock {
  bool xLock = false, yLock = false, zLock = false;
};

// In radians, opposite the side of length a.
float TriangleAngle(float a, const engine::Vec3& b, const engine::Vec3& c);
// The rotation with which the joint's way to its child points at the target, and with which its own axis does.
engine::Quat CalculateJointLookRotation(const engine::SceneObject& joint, const engine::SceneObject& child,
                                        const engine::Vec3& target);
engine::Quat CalculateLookRotation(const engine::SceneObject& joint, const engine::Vec3& target,
                                   const engine::Vec3& axis);

// Turns the bone by so much of the effector's rotation.
void EffectorRotationSolve(engine::SceneObject& bone, const engine::SceneObject& effector, float weight);
// The bone keeps its direction from the origin; on the locked axes the effector says how far out it lies.
void EffectorPositionSolve(engine::SceneObject& bone, const engine::SceneObject& effector, const AxisLock& lock,
                           float weight);

// The turn that brings the joint's axis towards the direction, by no less and no more than these angles.
engine::Quat LookTurn(const engine::SceneObject& joint, const engine::Vec3& direction, const engine::Vec3& jointAxis,
                      float minAngle, float maxAngle);
// Here a locked axis follows the look; in the damped one it is held.
void RotateJoint(engine::SceneObject& joint, const AxisLock& lock, const engine::Quat& look, float weight);
void RotateJointDamping(engine::SceneObject& joint, const AxisLock& lock, engine::Vec3& velocity,
                        const engine::Quat& look, float smoothSeconds, float deltaSeconds);
void LookAtSolve(engine::SceneObject& joint, const AxisLock& lock, const engine::Vec3& direction,
                 const engine::Vec3& jointAxis, float weight, float minAngle, float maxAngle);
void LookAtDampedSolve(engine::SceneObject& joint, const AxisLock& lock, engine::Vec3& velocity,
                       const engine::Vec3& direction, const engine::Vec3& jointAxis, float minAngle, float maxAngle,
                       float deltaSeconds);

// --- a chain, from its root on

struct DumpingTransformJobInfo {
  engine::Vec3 position, velocity;
  engine::Vec3 localPosition;  // at rest, within the link before
  engine::Quat localRotation;
  static DumpingTransformJobInfo FromTransform(const engine::SceneObject& joint);
};
using Links = std::span<DumpingTransformJobInfo>;

// Links trail their place of rest and keep their distance. The pull is added to each one's velocity.
void ComputeDampedPositions(const engine::Vec3& rootPosition, engine::Quat rootRotation, Links links,
                            float smoothSeconds, const engine::Vec3& pull, float deltaSeconds);
// Turns each joint but the last towards the next link.
void ComputeJointRotations(engine::Quat rootRotation, std::span<const engine::Ref<engine::SceneObject>> joints,
                           Links links);

}  // namespace JobsCalculator
