#pragma once

#include <array>
#include <variant>

#include "engine/base/Math.h"

namespace engine {

class Collider;

// All that lies within a radius of a line: a capsule, or where both ends are one, a ball.
struct CapsuleShape {
  Vec3 from, to;
  float radius = 0;
};

struct OrientedBox {
  Vec3 center, halfSize;
  Quat rotation;

  // Bit 0 of the number says right, bit 1 up, bit 2 forward.
  std::array<Vec3, 8> Corners() const;
};

// Clockwise as seen from the front.
using Triangle = std::array<Vec3, 3>;

// A part of a collider that has no hollows, where it stands in the world.
struct ConvexPart {
  std::variant<CapsuleShape, OrientedBox, Triangle> form;
  Collider* collider = nullptr;
};

// The shortest way from a convex part to a capsule.
struct Gap {
  float width = 0;  // below 0 where they overlap
  Vec3 point;       // on the convex part
  Vec3 direction;   // from there to the capsule; where they overlap, the way out
  Vec3 surface;     // the convex part's own normal there; on an edge, that of the side which faces upwards most
};

Gap GapBetween(const ConvexPart& convexPart, const CapsuleShape& capsule);
bool Overlap(const ConvexPart& a, const ConvexPart& b);

}  // namespace engine
