/*
 * Builds the triangles of a plan in two stages: MakeUpright creates the primitive around the
 * origin in a standard orientation, and Make then deforms it and turns it with Lying. Outline
 * supplies the contour for the kinds that are turned on a lathe or pulled. The numbers of sides
 * and steps follow from the dimensions and the fineness, unless the plan sets `sides`. Lathe, Pull
 * and Loft plans need at least one corner or cut, because std::ranges::max must not get an empty
 * range.
 */
#include "engine/model/PrimitivePlan.h"

#include <algorithm>

namespace engine {

using primitives::Corner;
using primitives::Triangles;

namespace {

// A primitive with 1 to 8 explicit sides is flattened; with 0, the automatic number, it is not,
// however few sides result.
constexpr int kMaxFlatSides = 8;

Mat4 Axes(const Vec3& x, const Vec3& y, const Vec3& z) {
  return {{{x.x, y.x, z.x, 0}, {x.y, y.y, z.y, 0}, {x.z, y.z, z.z, 0}, {0, 0, 0, 1}}};
}

// Returns the number of sides of a round primitive. Larger ones have more. The number is even, so that they are
// symmetrical.
int SidesFor(float radius, float fineness) {
  // Sixteen times the radius doubles the sides: at fineness 1, radius 1 gives 24 and radius 0.0625
  // gives 12. The clamp keeps the result within 6 to 64.
  return 2 * Clamp(RoundToInt(12 * std::pow(radius, 0.25f) * fineness), 3, 32);
}

// Returns the number of faces across a rounded edge. One is enough for a narrow edge, because smooth shading makes it
// look round.
int StepsFor(float radius, float thickness, float fineness) {
  // The lower bound avoids a division by zero. At fineness 1 a radius of 0.04 on a thickness of
  // 0.2 has share 0.2, so 1.65 is rounded to 2 faces.
  const float share = radius / std::max(thickness, 1e-4f);
  const float usual = share > 0.3f ? 2.6f : share > 0.15f ? 1.6f : 1;
  return std::min(RoundToInt(usual * fineness + 0.05f), 6);
}

}  // namespace

Mat4 PrimitivePlan::Lying() const {
  if (from && to) {
    // For a downward direction the primitive is first turned over around z, so that FromTo never
    // has to turn by more than 90 degrees. Near 180 degrees its axis would be ill-defined.
    const Vec3 up = (*to - *from).Normalized();
    // Rotates the primitive so that its y axis points along `up`, and its z axis changes as little as possible.
    const Quat turn = up.y < 0 ? Quat::FromTo(-Vec3::Up(), up) * Quat::Euler(0, 0, 180) : Quat::FromTo(Vec3::Up(), up);
    return Mat4::TRS((*from + *to) / 2, turn, Vec3::One());
  }
  const Vec3 x = Vec3::Right(), y = Vec3::Up(), z = Vec3::Forward();
  // A Pull is built along z, so it needs no turn for axis 2, and -1 means the same as 0. The other
  // kinds stand along y, where both 1 and -1 leave them as they are.
  if (kind == Kind::Pull) return along == 2 ? Mat4() : along == 1 ? Axes(x, z, y) : Axes(z, y, x);
  return along == 0 ? Axes(y, x, z) : along == 2 ? Axes(x, z, y) : Mat4();
}

std::vector<Corner> PrimitivePlan::Outline() const {
  const Vec3 half = size / 2;
  std::vector<Corner> corners = outline;
  if (kind == Kind::Cylinder) {
    // A half profile from the axis at the bottom to the axis at the top. Radius -1 marks the edges
    // that take `round`. With a top radius of 0 the profile already ends on the axis, so it gets
    // no fourth corner.
    corners = {{{0, -half.y}}, {{half.x, -half.y}, -1}, {{topRadius.value_or(half.x), half.y}, -1}};
    if (corners.back().at.x > 0) corners.push_back({{0, half.y}});
  } else if (kind == Kind::Ramp) {
    corners = {{{-half.z, -half.y}, -1}, {{half.z, -half.y}, -1}, {{half.z, half.y}, -1}};
  } else if (kind == Kind::Stairs) {
    corners = {{{half.z, half.y}, -1}, {{half.z, -half.y}}};
    // Adds the foot and the nose of each step. With 4 steps, height 1 and depth 2, step 1 rises at
    // z = -0.5 from y = -0.25 to 0. The last nose is level with the first corner, which closes the
    // top.
    for (float step = 0; step < second; ++step) {
      const float z = size.z * step / second - half.z;
      corners.push_back({{z, size.y * step / second - half.y}});
      corners.push_back({{z, size.y * (step + 1) / second - half.y}, -1});
    }
  }
  for (Corner& corner : corners) corner.radius = corner.radius < 0 ? round : corner.radius;
  return corners;
}

Triangles PrimitivePlan::MakeUpright(float fineness) const {
  const auto around = [&](float radius) { return sides > 0 ? sides : SidesFor(radius, fineness); };
  const float radius = size.x / 2;
  Triangles made;
  switch (kind) {
    case Kind::Box:
      return primitives::Box(size, round, StepsFor(round, std::min({size.x, size.y, size.z}), fineness));
    case Kind::Plane:
      return primitives::Plane({size.x, size.z});
    case Kind::Letters:
      return letters;
    case Kind::Ball:
      made = primitives::Capsule(0.5f, 0.5f, 0, around(std::max({size.x, size.y, size.z}) / 2));
      made.Transform(Mat4::TRS({}, {}, size));
      return made;
    case Kind::Ring:
      return primitives::Ring(radius, second, around(radius), arc);
    case Kind::Capsule:
      // The height includes the round ends: size.y 2 and size.x 0.5 leave a straight part of 1.5.
      // A capsule lower than it is wide gets none.
      return primitives::Capsule(radius, topRadius.value_or(radius), std::max(size.y - size.x, 0.0f), around(radius));
    case Kind::Loft: {
      const Vec2 widest =
          std::ranges::max(cuts, {}, [](const primitives::CrossSection& cut) { return cut.size.SqrLength(); }).size;
      return primitives::Loft(cuts, squareness, around(widest.Length() / 2), std::max(RoundToInt(1.8f * fineness), 1));
    }
    case Kind::Tube:
      return primitives::Tube(path, radius, round > 0 ? round : size.x * 1.5f, around(radius), CeilToInt(3 * fineness));
    case Kind::Cylinder:
    case Kind::Lathe: {
      const std::vector<Corner> corners = Outline();
      const float widest = std::ranges::max(corners, {}, [](const Corner& corner) { return corner.at.x; }).at.x;
      const float roundest = std::ranges::max(corners, {}, &Corner::radius).radius;
      return primitives::Lathe(corners, around(widest), StepsFor(roundest, widest, fineness), arc);
    }
    case Kind::Ramp:
    case Kind::Stairs:
    case Kind::Pull: {
      const std::vector<Corner> corners = Outline();
      const float roundest = std::ranges::max(corners, {}, &Corner::radius).radius;
      made = primitives::Pull(corners, size.x, round, StepsFor(roundest, size.x, fineness));
      // Their outlines hold z in the first coordinate, so x and z are exchanged to bring the depth
      // onto z and the width onto x.
      if (kind != Kind::Pull) made.Transform(Axes(Vec3::Forward(), Vec3::Up(), Vec3::Right()));
      return made;
    }
  }
  return made;
}

Triangles PrimitivePlan::Make(float fineness) const {
  Triangles made = MakeUpright(fineness);
  // Kind::Pull is tapered and leaned in its final orientation, all other kinds while they are still upright.
  if (kind == Kind::Pull) made.Transform(Lying());
  if (taper != Vec2{1, 1} || lean != Vec2()) made.Taper(taper, lean);
  if (kind != Kind::Pull && (along >= 0 || from)) made.Transform(Lying());
  if (sides > 0 && sides <= kMaxFlatSides) made.Flatten();
  return made;
}

}  // namespace engine
