#pragma once

#include <limits>

#include "engine/base/Math.h"

namespace engine {

// A ball on a straight way; without a radius, a ray.
struct Sweep {
  Vec3 origin, direction;  // of length 1
  float radius = 0;
};

// Where a sweep first touches a form. One that begins inside does not meet it.
struct Contact {
  float distance = std::numeric_limits<float>::infinity();  // that the ball's centre covers
  Vec3 normal;                                              // away from the form
};

Vec3 NearestOnSegment(const Vec3& point, const Vec3& from, const Vec3& to);

Contact IntersectSphere(const Sweep& sweep, const Vec3& center, float radius);
Contact IntersectCapsule(const Sweep& sweep, const Vec3& from, const Vec3& to, float radius);
// Around the origin, along the axes.
Contact IntersectBox(const Sweep& sweep, const Vec3& halfSize);
// Only its front, from which the corners run clockwise.
Contact IntersectTriangle(const Sweep& sweep, const Vec3& a, const Vec3& b, const Vec3& c);

}  // namespace engine
