/*
 * Calculates rotations, angles, vectors and bounds for scene objects. Most functions depend only
 * on their arguments, but the smoothing and swinging ones also read engine::Time, and
 * RadialRandomDirection draws from engine::Random. ClampEulerRotation applies ClampAngle to each
 * axis, and ClampAngle relies on IsAhead to compare angles across the jump from 360 to 0. Nothing
 * is stored here between calls, so the caller holds the damping velocity.
 */
#include "game/core/utils/UtilsGeometry.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/core/utils/SegmentLine.h"

using engine::Clamp;
using engine::Quat;
using engine::Repeat;
using engine::Vec3;

namespace Utils {

// --- Rotations

Quat lookRotationAxis(const Vec3& direction, const Vec3& axis) {
  // The additional turn is on the right, so it acts in the local axes, before the look rotation.
  return Quat::Look(direction) * Quat::Euler(axis * 90);
}

// Dropping two vector components and normalising the rest leaves the turn around the remaining
// axis. That component and w must not both be 0, as x and w are in a half turn around y.
Quat ExtractXRotation(const Quat& sourceRotation) {
  return Quat{sourceRotation.x, 0, 0, sourceRotation.w}.Normalized();
}
Quat ExtractYRotation(const Quat& sourceRotation) {
  return Quat{0, sourceRotation.y, 0, sourceRotation.w}.Normalized();
}
Quat ExtractZRotation(const Quat& sourceRotation) {
  return Quat{0, 0, sourceRotation.z, sourceRotation.w}.Normalized();
}

Quat SmoothDampQuaternionRotation(const Quat& currentRotation, const Quat& rotation, Vec3& velocity, float smoothTime) {
  const Vec3 from = currentRotation.EulerAngles(), to = rotation.EulerAngles();
  // Each axis is damped with its own component of `velocity`, so the order in which the three
  // calls below are evaluated does not matter.
  const auto follow = [&](float Vec3::*axis) {
    return engine::SmoothDampAngle(from.*axis, to.*axis, velocity.*axis, smoothTime,
                                   std::numeric_limits<float>::infinity(), engine::Time::Delta());
  };
  return Quat::Euler(follow(&Vec3::x), follow(&Vec3::y), follow(&Vec3::z));
}

Quat pingPongSwing(const Quat& rotation, const Vec3& axis, float minAngle, float maxAngle, float swingSpeed) {
  return rotation * Quat::Euler(rotation.EulerAngles() + axis * pingPongSwingAngle(minAngle, maxAngle, swingSpeed));
}

// --- Angles

float pingPongSwingAngle(float minAngle, float maxAngle, float swingSpeed) {
  // PingPong runs from 0 to 1 and back. With angles -30 and 30 and a speed of 0.5, second 3 gives
  // 1.5, which folds back to 0.5 and thus to 0 degrees.
  return engine::Lerp(minAngle, maxAngle, engine::PingPong(engine::Time::Now() * swingSpeed, 1));
}

float ClampEulerAngle(float angle, float min, float max) {
  // Takes off one turn at most, so the angle should be within 0..360. With limits of -45 and 45,
  // 270 becomes -90 and then -45.
  return Clamp(angle > 180 ? angle - 360 : angle, min, max);
}

namespace {

// Whether angle `a` is less than half a turn ahead of `b`. Both are within 0..360.
bool IsAhead(float a, float b) {
  const auto withinHalf = [](float angle) { return angle > 180 ? angle - 180 : angle; };
  // Within the same half, the larger angle is ahead. In different halves the order is reversed:
  // for 10 and 350, 10 is less than 170, so 10 is ahead. Equal angles are not ahead of each other.
  return (a > 180) == (b > 180) ? withinHalf(a) > withinHalf(b) : withinHalf(a) < withinHalf(b);
}

}  // namespace

float ClampAngle(float angle, float min, float max) {
  angle = Repeat(angle, 360);
  min = Repeat(min, 360);
  max = Repeat(max, 360);
  // For 330 to 30, an angle of 300 is not ahead of 330 and becomes 330, while 40 is ahead of 330
  // but 30 is not ahead of 40, so the result is 30. The range must span less than half a turn, or
  // IsAhead misjudges angles inside it.
  if (!IsAhead(angle, min)) angle = min;
  return IsAhead(max, angle) ? angle : max;
}

Vec3 ClampEulerRotation(const Vec3& eulerRotation, float xClamp, float yClamp, float zClamp) {
  // A clamp of 30 becomes the range 330 to 30. Each clamp must be below 90 to keep that range
  // under half a turn.
  return {ClampAngle(eulerRotation.x, 360 - xClamp, xClamp), ClampAngle(eulerRotation.y, 360 - yClamp, yClamp),
          ClampAngle(eulerRotation.z, 360 - zClamp, zClamp)};
}

float Glerp(float a, float b, float speed) {
  // The share left over is exp(-speed * time), so two short frames leave as much as one long
  // frame. A speed of 10 over 0.1 seconds covers about 63 percent.
  return engine::Lerp(a, b, 1 - std::exp(-speed * engine::Time::Delta()));
}

// --- Vectors

Vec3 HeightCalpmedProject(const Vec3& v, const Vec3& from, const Vec3& to) {
  return Math3d::ProjectPointOnLineSegment(from, to, v);
}

Vec3 HorizontalProject(const Vec3& v, const Vec3& from, const Vec3& to) {
  // `from` must be the lower end. These two checks also catch every height if both ends are level,
  // so the division below never has a zero divisor. Between heights 2 and 6, a height of 3 gives
  // 0.25.
  if (v.y <= from.y) return from;
  if (v.y > to.y) return to;
  return engine::Lerp(from, to, (v.y - from.y) / (to.y - from.y));
}

Vec3 GetHeightUpperVector(const std::vector<Vec3>& vs) {
  return std::ranges::max(vs, {}, &Vec3::y);
}
Vec3 GetHeightLowerVector(const std::vector<Vec3>& vs) {
  return std::ranges::min(vs, {}, &Vec3::y);
}
Vec3 GetHeightMatchingVector(const std::vector<Vec3>& vs, const Vec3& point) {
  return std::ranges::min(vs, {}, [&](const Vec3& v) { return std::fabs(v.y - point.y); });
}

Vec3 GetAxis(Axis axis) {
  switch (axis) {
    case Axis::X:
      return {-1, 0, 0};
    case Axis::Y:
      return {0, 1, 0};
    case Axis::Z:
      return {0, 0, 1};
    // None and combined values such as 3 end here and give the zero vector.
    default:
      return {};
  }
}

Vec3 RadialRandomDirection(float magnitude, bool is3D) {
  if (is3D) return engine::Random::InsideUnitSphere() * magnitude;
  // The length varies from 0 to `magnitude`. The disc's second coordinate becomes z, so the point
  // stays level.
  const engine::Vec2 point = engine::Random::InsideUnitCircle() * magnitude;
  return {point.x, 0, point.y};
}

engine::Ray RefineRayOrigin(const engine::Ray& ray, const engine::SceneObject& raycasterTransform,
                            const Vec3& limitationPosition, float refineDotThreshold, float frontOffsetMultiplier) {
  const Vec3 position = raycasterTransform.Position(), forward = raycasterTransform.Forward();
  const engine::Vec2 toLimitation{limitationPosition.x - position.x, limitationPosition.z - position.z};
  // Compares directions on the ground plane only, so height has no influence. The dot product is
  // the cosine of the angle between them: a threshold of 0.5 accepts less than 60 degrees.
  if (Dot(toLimitation.Normalized(), engine::Vec2{forward.x, forward.z}.Normalized()) <= refineDotThreshold) return ray;
  // The new origin is measured from the caster's position, not from the old origin. The direction
  // should have length 1, otherwise the step is scaled with it.
  return {position + ray.direction * toLimitation.Length() + forward * frontOffsetMultiplier, ray.direction};
}

// --- Bounds

std::array<Vec3, 4> GetBoundsVertices(const engine::Bounds& bounds) {
  const Vec3 min = bounds.Min(), max = bounds.Max();
  // The corners go round an upright rectangle, so neighbours in the array share an edge.
  return {min, Vec3{min.x, max.y, min.z}, max, Vec3{max.x, min.y, max.z}};
}

engine::Bounds ConvertFromWorldToLocalBounds(const engine::Bounds& worldBounds, const engine::SceneObject& relativeTo) {
  const auto localSize = [&](const Vec3& extent, float Vec3::*axis) {
    // Adds the distances of both ends from the object's origin, which must therefore lie between
    // them: ends at -2 and 4 give 6.
    return std::fabs(relativeTo.InverseTransformPoint(worldBounds.center + extent).*axis) +
           std::fabs(relativeTo.InverseTransformPoint(worldBounds.center - extent).*axis);
  };
  const Vec3 size{localSize({worldBounds.extents.x, 0, 0}, &Vec3::x),
                  localSize({0, worldBounds.extents.y, 0}, &Vec3::y), 0};
  return {relativeTo.InverseTransformPoint(worldBounds.center), size / 2};
}

engine::Bounds viewportBounds(float scaleOffset) {
  // The second value is half the size: 0.8 covers 0.1 to 0.9 on each axis.
  return {Vec3::One() * 0.5f, Vec3::One() * (scaleOffset / 2)};
}

std::array<Vec3, 3> GetWorldDirectionsForBoxColliderSides(const Vec3& size, bool normalize) {
  const std::array<Vec3, 3> sides = {Vec3{size.x, 0, 0}, Vec3{0, size.y, 0}, Vec3{0, 0, size.z}};
  Vec3 longest = sides[0], middle = sides[0], shortest = sides[0];
  for (const Vec3& side : sides) {
    if (side.SqrLength() > longest.SqrLength()) longest = side;
    if (side.SqrLength() < shortest.SqrLength()) shortest = side;
  }
  // Compares vectors rather than lengths, so equally long sides still count as different. A size
  // of (2, 2, 1) gives x as the longest, y as the middle and z as the shortest.
  const auto differ = [](const Vec3& a, const Vec3& b) { return (a - b).SqrLength() >= 1e-10f; };
  for (const Vec3& side : sides) {
    if (differ(side, longest) && differ(side, shortest)) middle = side;
  }
  if (!normalize) return {longest, middle, shortest};
  return {longest.Normalized(), middle.Normalized(), shortest.Normalized()};
}

std::array<Vec3, 3> GetWorldDirectionsForBoundsSides(const engine::Bounds& b, bool normalize) {
  engine::Log::Error("[GetWorldDirectionsForBoundsSides] extends {0}", b.extents);
  // Extents are half the size, so without `normalize` the vectors have half the length of the
  // sides.
  return GetWorldDirectionsForBoxColliderSides(b.extents, normalize);
}

}  // namespace Utils
