#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"

// Builds the primitives of models as triangles. They stand upright around their centre; sizes are in metres.
namespace engine::primitives {

struct Triangles {
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

  Bounds Extent() const;
  // Transforms all vertices. With a mirroring matrix, fronts still face outwards.
  void Transform(const Mat4& place);
  // Scales and shifts the shape along x and z: fully at the top, less below, and not at all at the bottom.
  void Taper(Vec2 scale, Vec2 shift);
  // Gives each triangle vertices of its own.
  void Unweld();
  // Merges identical vertices, and removes unused ones.
  void Weld();
  // Gives each triangle vertices of its own with the triangle's normal (flat shading).
  void Flatten();
  // Splits the triangles that cross this height, so that vertices lie on it.
  void CutAt(float height);
};

// A point of an outline, and the radius with which the corner is rounded.
struct Corner {
  Vec2 at;
  float radius = 0;
};

// `steps` is the number of faces around a rounded right angle, `sides` the number around a full circle.
Triangles Box(const Vec3& size, float radius, int steps);
Triangles Plane(Vec2 size);
// `length` is the distance between the centres of the two caps; with 0 it is a sphere.
Triangles Capsule(float bottomRadius, float topRadius, float length, int sides);
Triangles Ring(float radius, float thickness, int sides, float arcDegrees = 360);
// Rotates an outline of (radius, height) around the y axis. If it runs upwards, the surface faces outwards.
Triangles Lathe(std::span<const Corner> outline, int sides, int steps, float arcDegrees = 360);
// Extrudes a closed outline of (x, y) along z, with rounded edges.
Triangles Pull(std::span<const Corner> outline, float depth, float radius, int steps);

struct CrossSection {
  float height;
  Vec2 size, shift;  // x and z
};
// A smooth closed surface through cross-sections from bottom to top. They are ellipses, or with a squareness of 1
// nearly rectangles.
Triangles Loft(std::span<const CrossSection> cuts, float squareness, int sides, int steps);
Triangles Tube(std::span<const Vec3> path, float radius, float bendRadius, int sides, int steps);

// Flat capital letters, digits, spaces and hyphens, readable when looking along z. Returns nothing if the text has
// another character.
std::optional<Triangles> Lettering(std::string_view text, float height);

}  // namespace engine::primitives
