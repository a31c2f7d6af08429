#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace engine {
class SceneObject;
}

// Selects an axis in animation data.
ENGINE_ENUM(Axis, int32_t, None = 0, X = 1, Y = 2, Z = 4);

// The functions of Utils that only calculate. Angles are in degrees.
namespace Utils {

// --- Rotations. `a * b` rotates by `b` first, then by `a`.

// Returns the rotation that turns a into b.
constexpr engine::Quat GetRotationDiff(const engine::Quat& a, const engine::Quat& b) {
  return b * a.Inverse();
}
constexpr engine::Quat LocalToWorldRotation(const engine::Quat& parentWorldRotation,
                                            const engine::Quat& LocalRotationToTranslate) {
  return parentWorldRotation * LocalRotationToTranslate;
}
constexpr engine::Quat WorldToLocalRotation(const engine::Quat& parentWorldRotation,
                                            const engine::Quat& WorldRotationToTranslate) {
  return parentWorldRotation.Inverse() * WorldRotationToTranslate;
}
constexpr engine::Quat TranslateRotationFromParent2Parent(const engine::Quat& localRotationForTranslate,
                                                          const engine::Quat& fromParent,
                                                          const engine::Quat& toParent) {
  return WorldToLocalRotation(toParent, LocalToWorldRotation(fromParent, localRotationForTranslate));
}
// Returns the rotation that looks along `direction`, with an additional turn of 90 degrees around each axis whose
// component in `axis` is 1.
engine::Quat lookRotationAxis(const engine::Vec3& direction, const engine::Vec3& axis);
// Returns the part of a rotation around one axis.
engine::Quat ExtractXRotation(const engine::Quat& sourceRotation);
engine::Quat ExtractYRotation(const engine::Quat& sourceRotation);
engine::Quat ExtractZRotation(const engine::Quat& sourceRotation);
// Approaches the target rotation in about `smoothTime` seconds. The caller keeps `velocity` between frames.
engine::Quat SmoothDampQuaternionRotation(const engine::Quat& currentRotation, const engine::Quat& rotation,
                                          engine::Vec3& velocity, float smoothTime);
engine::Quat pingPongSwing(const engine::Quat& rotation, const engine::Vec3& axis, float minAngle, float maxAngle,
                           float swingSpeed);

// --- Angles

// Oscillates between both angles with the game time. The period is 2 / swingSpeed seconds.
float pingPongSwingAngle(float minAngle, float maxAngle, float swingSpeed);
// Limits an angle. Angles above 180 count as negative, for example 350 as -10.
float ClampEulerAngle(float angle, float min, float max);
// Limits an angle to a range that includes 0, such as 330 to 30. All arguments can be any angle; the result is within
// 0..360.
float ClampAngle(float angle, float min, float max);
// Limits each angle to the range from -clamp to +clamp. The results are within 0..360.
engine::Vec3 ClampEulerRotation(const engine::Vec3& eulerRotation, float xClamp, float yClamp, float zClamp);
// Moves a towards b, independently of the frame rate.
float Glerp(float a, float b, float speed);

// --- Vectors and bounds

constexpr engine::Vec3 SwapXY(const engine::Vec3& v) {
  return {v.y, v.x, v.z};
}
constexpr engine::Vec3 ClampVectorByHeight(const engine::Vec3& v, float min, float max) {
  return {v.x, engine::Clamp(v.y, min, max), v.z};
}
// Both return a point on the segment. HeightCalpmedProject returns the nearest one to `v`, HorizontalProject the one at
// the height of `v`.
engine::Vec3 HeightCalpmedProject(const engine::Vec3& v, const engine::Vec3& from, const engine::Vec3& to);
engine::Vec3 HorizontalProject(const engine::Vec3& v, const engine::Vec3& from, const engine::Vec3& to);
// Returns the position of `current` on the segment: 0 at `from`, 1 at `to`. Not clamped.
constexpr float InverseLerp(const engine::Vec3& from, const engine::Vec3& to, const engine::Vec3& current) {
  return Dot(current - from, to - from) / (to - from).SqrLength();
}
// Return the highest point, the lowest one, and the one whose height is nearest to that of `point`. The list must not
// be empty.
engine::Vec3 GetHeightUpperVector(const std::vector<engine::Vec3>& vs);
engine::Vec3 GetHeightLowerVector(const std::vector<engine::Vec3>& vs);
engine::Vec3 GetHeightMatchingVector(const std::vector<engine::Vec3>& vs, const engine::Vec3& point);
engine::Vec3 GetAxis(Axis axis);  // the axis as a unit vector; X points to the left
// Returns a random point in a sphere, or in a horizontal disc, with the radius `magnitude`.
engine::Vec3 RadialRandomDirection(float magnitude, bool is3D);
// Moves the ray's origin forward by the horizontal distance between the caster and `limitationPosition`, so that the
// ray ignores everything closer. Returns the ray unchanged if that position is not ahead of the caster.
engine::Ray RefineRayOrigin(const engine::Ray& ray, const engine::SceneObject& raycasterTransform,
                            const engine::Vec3& limitationPosition, float refineDotThreshold,
                            float frontOffsetMultiplier);

// Returns four corners: two at the minimum of x and z, and two at their maximum.
std::array<engine::Vec3, 4> GetBoundsVertices(const engine::Bounds& bounds);
// Converts bounds to the object's local space. Only for flat content, because the result has no depth.
engine::Bounds ConvertFromWorldToLocalBounds(const engine::Bounds& worldBounds, const engine::SceneObject& relativeTo);
// An area around the screen's centre, in viewport coordinates. `scaleOffset` is its size; 1 covers the whole screen.
engine::Bounds viewportBounds(float scaleOffset);
// Return the sides as vectors, in the order longest, middle, shortest.
std::array<engine::Vec3, 3> GetWorldDirectionsForBoxColliderSides(const engine::Vec3& size, bool normalize);
std::array<engine::Vec3, 3> GetWorldDirectionsForBoundsSides(const engine::Bounds& b, bool normalize);

}  // namespace Utils
