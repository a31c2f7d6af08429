#pragma once

#include <optional>

#include "engine/render/Primitives.h"

namespace engine {

// The description of a primitive, as read from one line of a model file. Creates the triangles with the requested
// fineness.
struct PrimitivePlan {
  enum class Kind { Box, Ramp, Stairs, Plane, Ball, Ring, Cylinder, Capsule, Lathe, Pull, Loft, Tube, Letters };

  Kind kind = Kind::Box;
  Vec3 size;         // of the upright primitive; for round ones, x and z are the diameters; for Pull, x is the width
  float second = 0;  // Ring: the thickness; Stairs: the number of steps
  std::optional<float> topRadius;
  std::vector<primitives::Corner> outline;  // corners with a negative radius use `round` instead
  std::vector<primitives::CrossSection> cuts;
  std::vector<Vec3> path;
  primitives::Triangles letters;

  float round = 0, squareness = 0, arc = 360;
  int sides = 0;   // 0: depends on the size
  int along = -1;  // index of the axis along which the primitive lies; -1: the usual one of this kind
  Vec2 taper{1, 1}, lean;
  std::optional<Vec3> from, to;

  // The transform from the upright primitive to its final orientation.
  Mat4 Lying() const;
  // Builds the mesh in its final orientation. `fineness` scales the number of segments; 1 is the default.
  primitives::Triangles Make(float fineness) const;
  bool IsDeformed() const { return taper != Vec2{1, 1} || lean != Vec2() || topRadius; }

 private:
  primitives::Triangles MakeUpright(float fineness) const;
  std::vector<primitives::Corner> Outline() const;
};

}  // namespace engine
