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

// The part of Utils that needs nothing but numbers. Angles are degrees.
namespace Utils {

// --- rotations. A product applies its right side first.

// Turns a into b.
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
// Looks along the direction, then turns by quarters around the axes.
engine::Quat lookRotationAxis(const engine::Vec3& direction, const engine::Vec3& axis);
// The part of a rotation around one axis.
engine::Quat ExtractXRotation(const engine::Quat& sourceRotation);
engine::Quat ExtractYRotation(const engine::Quat& sourceRotation);
engine::Quat ExtractZRotation(const engine::Quat& sourceRotation);
// Follows the target rotation within about smoothTime seconds; `velocity` goes from frame to frame.
engine::Quat SmoothDampQuaternionRotation(const engine::Quat& currentRotation, const engine::Quat& rotation,
                                          engine::Vec3& velocity, float smoothTime);
engine::Quat pingPongSwing(const engine::Quat& rotation, const engine::Vec3& axis, float minAngle, float maxAngle,
                           float swingSpeed);

// --- angles

// Swings between the two with the game time, once there and back in 2 / swingSpeed seconds.
float pingPongSwingAngle(float minAngle, float maxAngle, float swingSpeed);
// Angles above 180 count as negative ones.
float ClampEulerAngle(float angle, float min, float max);
// For bounds on both sides of 0, such as 330 and 30. All three may be any angles; the result lies in 0..360.
float ClampAngle(float angle, float min, float max);
// Keeps each component within its clamp around 0.
engine::Vec3 ClampEulerRotation(const engine::Vec3& eulerRotation, float xClamp, float yClamp, float zClamp);
// Follows b at a rate that does not depend on the frame rate.
float Glerp(float a, float b, float speed);

// --- vectors and bounds

constexpr engine::Vec3 SwapXY(const engine::Vec3& v) {
  return {v.y, v.x, v.z};
}
constexpr engine::Vec3 ClampVectorByHeight(const engine::Vec3& v, float min, float max) {
  return {v.x, engine::Clamp(v.y, min, max), v.z};
}
// The point between the two that is nearest to v, or that is as high as v.
engine::Vec3 HeightCalpmedProject(const engine::Vec3& v, const engine::Vec3& from, const engine::Vec3& to);
engine::Vec3 HorizontalProject(const engine::Vec3& v, const engine::Vec3& from, const engine::Vec3& to);
// How far along the way from -> to; below 0 before it, above 1 behind it.
constexpr float InverseLerp(const engine::Vec3& from, const engine::Vec3& to, const engine::Vec3& current) {
  return Dot(current - from, to - from) / (to - from).SqrLength();
}
// The highest, the lowest, and the nearest in height to a point; the list must not be empty.
engine::Vec3 GetHeightUpperVector(const std::vector<engine::Vec3>& vs);
engine::Vec3 GetHeightLowerVector(const std::vector<engine::Vec3>& vs);
engine::Vec3 GetHeightMatchingVector(const std::vector<engine::Vec3>& vs, const engine::Vec3& point);
engine::Vec3 GetAxis(Axis axis);  // X points to the left
// Anywhere inside a ball, or inside a flat disc, of this radius.
engine::Vec3 RadialRandomDirection(float magnitude, bool is3D);
// Moves the ray's origin level with the limitation, when that lies ahead of the caster, and a bit further.
engine::Ray RefineRayOrigin(const engine::Ray& ray, const engine::SceneObject& raycasterTransform,
                            const engine::Vec3& limitationPosition, float refineDotThreshold,
                            float frontOffsetMultiplier);

// Four corners, two on each side of x.
std::array<engine::Vec3, 4> GetBoundsVertices(const engine::Bounds& bounds);
// For flat content: the local size has no depth.
engine::Bounds ConvertFromWorldToLocalBounds(const engine::Bounds& worldBounds, const engine::SceneObject& relativeTo);
// Around the middle of the screen, in parts of it.
engine::Bounds viewportBounds(float scaleOffset);
// The sides as vectors: longest, middle, shortest.
std::array<engine::Vec3, 3> GetWorldDirectionsForBoxColliderSides(const engine::Vec3& size, bool normalize);
std::array<engine::Vec3, 3> GetWorldDirectionsForBoundsSides(const engine::Bounds& b, bool normalize);

}  // namespace Utils
