/*
 * Turns joints towards targets and makes chains of links lag behind their root. LookTurn yields a
 * turn in world space, which the look functions apply themselves or hand to RotateJoint and
 * RotateJointDamping. For a chain, FromTransform records the rest pose, ComputeDampedPositions
 * moves the links, and ComputeJointRotations then turns the joints to fit. No state is kept here;
 * velocities belong to the caller.
 */
#include "game/animation/rig/trailing/JobsCalculator.h"

#include <limits>

using namespace engine;

namespace JobsCalculator {

namespace {
constexpr float kNoSpeedLimit = std::numeric_limits<float>::infinity();
}

Vec3 EnumToAxis(Axis axis) {
  // The order must match the Axis enum, whose value is the index. A value out of range gives
  // Forward.
  constexpr Vec3 kAxes[] = {{0, 0, 1}, {0, 0, -1}, {0, 1, 0}, {0, -1, 0}, {-1, 0, 0}, {1, 0, 0}};
  const auto index = static_cast<size_t>(axis);
  return kAxes[index < std::size(kAxes) ? index : 0];
}

float TriangleAngle(float a, const Vec3& b, const Vec3& c) {
  const float sides = 2 * b.Length() * c.Length();
  // Uses the law of cosines: sides of 3 and 4 with `a` = 5 give a cosine of 0, so 1.57 radians.
  // The clamp covers lengths that form no triangle, and a side of zero gives 0.
  return sides > 0 ? std::acos(Clamp((b.SqrLength() + c.SqrLength() - a * a) / sides, -1.0f, 1.0f)) : 0;
}

Quat CalculateJointLookRotation(const SceneObject& joint, const SceneObject& child, const Vec3& target) {
  return Quat::FromTo(child.Position() - joint.Position(), target - joint.Position()) * joint.Rotation();
}

Quat CalculateLookRotation(const SceneObject& joint, const Vec3& target, const Vec3& axis) {
  return LookTurn(joint, target - joint.Position(), axis, 0, 180) * joint.Rotation();
}

void EffectorRotationSolve(SceneObject& bone, const SceneObject& effector, float weight) {
  if (weight > 0) bone.SetRotation(Slerp(bone.Rotation(), effector.Rotation() * bone.Rotation(), weight));
}

void EffectorPositionSolve(SceneObject& bone, const SceneObject& effector, const AxisLock& lock, float weight) {
  if (weight <= 0) return;
  const Vec3 own = bone.Position(), other = effector.Position();
  const Vec3 mixed{(lock.xLock ? other : own).x, (lock.yLock ? other : own).y, (lock.zLock ? other : own).z};
  // With x locked, a bone at (0, 0, 2) and an effector x of 1.5 give a length of 2.5, so the bone
  // goes to (0, 0, 2.5). The weight acts as a switch, not as a blend.
  bone.SetPosition(own.Normalized() * mixed.Length());
}

Quat LookTurn(const SceneObject& joint, const Vec3& direction, const Vec3& jointAxis, float minAngle, float maxAngle) {
  const Vec3 now = joint.Rotation() * jointAxis;
  // An axis that is 100 degrees off turns by 60 if that is the maximum. A minimum above the real
  // angle turns it past the direction.
  return Quat::AngleAxis(Clamp(Angle(direction, now), minAngle, maxAngle), Cross(now, direction).Normalized());
}

void RotateJoint(SceneObject& joint, const AxisLock& lock, const Quat& look, float weight) {
  const Quat rotation = joint.Rotation();
  const Vec3 own = rotation.EulerAngles(), other = look.EulerAngles();
  const Quat turn = Quat::Euler((lock.xLock ? other : own).x, (lock.yLock ? other : own).y, lock.zLock ? other.z : 0);
  joint.SetRotation(Lerp(rotation, turn * rotation, weight));
}

void RotateJointDamping(SceneObject& joint, const AxisLock& lock, Vec3& velocity, const Quat& look, float smoothSeconds,
                        float deltaSeconds) {
  // `velocity` carries the smoothing from one call to the next, so the caller must pass the same
  // variable for the same joint.
  const Vec3 from = joint.EulerAngles(), to = look.EulerAngles();
  const auto follow = [&](bool isHeld, float Vec3::*axis) {
    return isHeld ? from.*axis
                  : SmoothDampAngle(from.*axis, to.*axis, velocity.*axis, smoothSeconds, kNoSpeedLimit, deltaSeconds);
  };
  joint.SetEulerAngles({follow(lock.xLock, &Vec3::x), follow(lock.yLock, &Vec3::y), follow(lock.zLock, &Vec3::z)});
}

void LookAtSolve(SceneObject& joint, const AxisLock& lock, const Vec3& direction, const Vec3& jointAxis, float weight,
                 float minAngle, float maxAngle) {
  RotateJoint(joint, lock, LookTurn(joint, direction, jointAxis, minAngle, maxAngle), weight);
}

void LookAtDampedSolve(SceneObject& joint, const AxisLock& lock, Vec3& velocity, const Vec3& direction,
                       const Vec3& jointAxis, float minAngle, float maxAngle, float deltaSeconds) {
  RotateJointDamping(joint, lock, velocity, LookTurn(joint, direction, jointAxis, minAngle, maxAngle), 0.55f,
                     deltaSeconds);
}

DumpingTransformJobInfo DumpingTransformJobInfo::FromTransform(const SceneObject& joint) {
  // The joint must be in its rest pose here, because its local values become the rest values of
  // the link.
  return {joint.Position(), {}, joint.LocalPosition(), joint.LocalRotation()};
}

void ComputeDampedPositions(const Vec3& rootPosition, Quat rootRotation, Links links, float smoothSeconds,
                            const Vec3& pull, float deltaSeconds) {
  Vec3 parent = rootPosition;
  for (DumpingTransformJobInfo& link : links) {
    const Vec3 goal = parent + rootRotation * link.localPosition;
    if (&link == links.data()) {
      link.position = goal;
    } else {
      link.velocity += pull;
      const Vec3 smoothed = SmoothDamp(link.position, goal, link.velocity, smoothSeconds, kNoSpeedLimit, deltaSeconds);
      // Smoothing can change the distance: a link of length 0.3 that ends up 0.24 from its parent
      // is pushed out to 0.3 again.
      link.position = parent + (smoothed - parent).Normalized() * link.localPosition.Length();
    }
    parent = link.position;
    rootRotation = rootRotation * link.localRotation;
  }
}

void ComputeJointRotations(Quat rootRotation, std::span<const Ref<SceneObject>> joints, Links links) {
  // The last link has no next one to point at. Adding 1 to `i`, not subtracting it from the size,
  // keeps an empty chain from underflowing.
  for (size_t i = 0; i + 1 < links.size(); ++i) {
    const Quat rest = rootRotation * links[i].localRotation;
    const Quat now = Quat::FromTo(rest * links[i + 1].localPosition, links[i + 1].position - links[i].position) * rest;
    // `rootRotation` is the parent's new rotation by now. With the rest rotation, the parent's
    // bend would count twice.
    if (joints[i]) joints[i]->SetLocalRotation(rootRotation.Inverse() * now);
    rootRotation = now;
  }
}

}  // namespace JobsCalculator
