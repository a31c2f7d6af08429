#pragma once

#include <limits>

#include "engine/base/Math.h"

namespace engine {

// A sphere that moves in a straight line, or a ray if its radius is 0.
struct Sweep {
  Vec3 origin, direction;  // `direction` is normalised, except in a mesh's own space
  float radius = 0;
};

// Where a sweep first touches a shape. A sweep that starts inside a shape does not touch it.
struct Contact {
  float distance = std::numeric_limits<float>::infinity();  // covered by the sphere's centre
  Vec3 normal;                                              // points away from the shape
};

Vec3 NearestOnSegment(const Vec3& point, const Vec3& from, const Vec3& to);

Contact IntersectSphere(const Sweep& sweep, const Vec3& center, float radius);
Contact IntersectCapsule(const Sweep& sweep, const Vec3& from, const Vec3& to, float radius);
// The box is axis-aligned around the origin.
Contact IntersectBox(const Sweep& sweep, const Vec3& halfSize);
// Only the front of the triangle is hit, which is the side from which the corners are clockwise.
Contact IntersectTriangle(const Sweep& sweep, const Vec3& a, const Vec3& b, const Vec3& c);

}  // namespace engine
