#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"

// The primitives that models are made of, as triangles. They stand upright around their centre; measures are metres.
namespace engine::primitives {

struct Triangles {
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

  Bounds Extent() const;
  // Moves every corner. A mirroring place leaves the fronts outside.
  void Transform(const Mat4& place);
  // Scales and shifts the top along x and z; the bottom stays.
  void Taper(Vec2 scale, Vec2 shift);
  // Gives each triangle corners of its own, and then each of them the triangle's normal.
  void Unweld();
  // Joins corners that are alike in everything, and drops those of no triangle.
  void Weld();
  void Flatten();
  // Parts the triangles that reach across this height, so that corners lie on it.
  void CutAt(float height);
};

// A point of an outline, and the radius to which the outline is rounded there.
struct Corner {
  Vec2 at;
  float radius = 0;
};

// `steps` counts the faces around a rounded right angle, `sides` those around a whole circle.
Triangles Box(const Vec3& size, float radius, int steps);
Triangles Plane(Vec2 size);
// From the middle of one cap to the middle of the other is `length`; without one it is a ball.
Triangles Capsule(float bottomRadius, float topRadius, float length, int sides);
Triangles Ring(float radius, float thickness, int sides, float arcDegrees = 360);
// Turns an outline of (radius, height) around y. One that runs upwards looks outwards.
Triangles Lathe(std::span<const Corner> outline, int sides, int steps, float arcDegrees = 360);
// Pulls a closed outline of (x, y) along z, and rounds its rims.
Triangles Pull(std::span<const Corner> outline, float depth, float radius, int steps);

struct Cut {
  float height;
  Vec2 size, shift;  // along x and z
};
// A smooth, closed skin over cuts from the bottom up: ovals, or with a squareness of 1 nearly rectangles.
Triangles Loft(std::span<const Cut> cuts, float squareness, int sides, int steps);
Triangles Tube(std::span<const Vec3> path, float radius, float bendRadius, int sides, int steps);

// Flat capitals, digits, blanks and hyphens, to be read by an eye that looks along z. Nothing for another sign.
std::optional<Triangles> Lettering(std::string_view text, float height);

}  // namespace engine::primitives
