#pragma once

#include <optional>

#include "engine/render/Primitives.h"

namespace engine {

// One form of a model as its line gives it, from which triangles are made as finely as they are needed.
struct PrimitivePlan {
  enum class Kind { Box, Ramp, Stairs, Plane, Ball, Ring, Cylinder, Capsule, Lathe, Pull, Loft, Tube, Letters };

  Kind kind = Kind::Box;
  Vec3 size;         // of the upright form; x and z are a round one's diameters, x is a pulled one's width
  float second = 0;  // a ring's thickness, the number of stairs
  std::optional<float> topRadius;
  std::vector<primitives::Corner> outline;  // a radius below 0 stands for `round`
  std::vector<primitives::Cut> cuts;
  std::vector<Vec3> path;
  primitives::Triangles letters;

  float round = 0, squareness = 0, arc = 360;
  int sides = 0;   // 0: as its size asks for
  int along = -1;  // the axis; -1: the form's usual one
  Vec2 taper{1, 1}, lean;
  std::optional<Vec3> from, to;

  // From the upright form to where it lies.
  Mat4 Lying() const;
  // Already laid down. 1 is the usual fineness.
  primitives::Triangles Make(float fineness) const;
  bool IsDeformed() const { return taper != Vec2{1, 1} || lean != Vec2() || topRadius; }

 private:
  primitives::Triangles MakeUpright(float fineness) const;
  std::vector<primitives::Corner> Outline() const;
};

}  // namespace engine
