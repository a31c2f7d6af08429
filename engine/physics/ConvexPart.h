#pragma once

#include <array>
#include <variant>

#include "engine/base/Math.h"

namespace engine {

class Collider;

// All points within a radius of a segment: a capsule, or a sphere if both ends are equal.
struct CapsuleShape {
  Vec3 from, to;
  float radius = 0;
};

struct OrientedBox {
  Vec3 center, halfSize;
  Quat rotation;

  // The three bits of a corner's index tell its side: 1 is right, 2 is up, 4 is forward.
  std::array<Vec3, 8> Corners() const;
};

// Corners are clockwise as seen from the front.
using Triangle = std::array<Vec3, 3>;

// A convex part of a collider, in world space.
struct ConvexPart {
  std::variant<CapsuleShape, OrientedBox, Triangle> form;
  Collider* collider = nullptr;
};

// The shortest distance from a convex part to a capsule.
struct Gap {
  float width = 0;  // the distance; negative if the convex part and the capsule overlap
  Vec3 point;       // on the convex part
  Vec3 direction;   // from `point` to the capsule; if they overlap, the direction that separates them
  Vec3 surface;  // normal of the convex part at `point`; at an edge, that of the adjacent side which faces upwards most
};

Gap GapBetween(const ConvexPart& convexPart, const CapsuleShape& capsule);
bool Overlap(const ConvexPart& a, const ConvexPart& b);

}  // namespace engine
