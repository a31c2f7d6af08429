// The simple forms that Mesh offers.

#include <array>
#include <map>

#include "engine/render/Mesh.h"

namespace engine {

namespace {

enum class Form { Box, Lathe, Cone, Plane, Ramp };

struct Builder {
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

  // Corners in a row from the bottom left, clockwise as seen from the front.
  void Quad(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d) {
    const auto first = static_cast<uint32_t>(vertices.size());
    const Vec3 normal = Cross(b - a, c - a).Normalized();
    vertices.insert(vertices.end(),
                    {{a, normal, {0, 1}}, {b, normal, {0, 0}}, {c, normal, {1, 0}}, {d, normal, {1, 1}}});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
  void Triangle(const Vec3& a, const Vec3& b, const Vec3& c) {
    const auto first = static_cast<uint32_t>(vertices.size());
    const Vec3 normal = Cross(b - a, c - a).Normalized();
    vertices.insert(vertices.end(), {{a, normal, {0, 1}}, {b, normal, {0, 0}}, {c, normal, {1, 1}}});
    indices.insert(indices.end(), {first, first + 1, first + 2});
  }
  // Joins the last rows * columns vertices, a row being `columns` long and lying above the one before.
  void Grid(int rows, int columns) {
    const auto first = static_cast<uint32_t>(vertices.size()) - rows * columns;
    for (int r = 0; r + 1 < rows; ++r) {
      for (int c = 0; c + 1 < columns; ++c) {
        const uint32_t at = first + r * columns + c, above = at + columns;
        indices.insert(indices.end(), {at, above, above + 1, at, above + 1, at + 1});
      }
    }
  }
  std::unique_ptr<Mesh> Done() { return std::make_unique<Mesh>(std::move(vertices), std::move(indices)); }
};

// Six faces that bend over the edges: each point of a face is pushed out from the box that is smaller by the roundness.
std::unique_ptr<Mesh> MakeBox(const Vec3& size, float roundness) {
  struct Face {
    Vec3 right, up;
  };
  static constexpr Face kFaces[] = {{{1, 0, 0}, {0, 1, 0}},  {{-1, 0, 0}, {0, 1, 0}}, {{0, 0, 1}, {0, 1, 0}},
                                    {{0, 0, -1}, {0, 1, 0}}, {{1, 0, 0}, {0, 0, 1}},  {{1, 0, 0}, {0, 0, -1}}};
  const Vec3 half = size / 2;
  const float radius = std::min({roundness, half.x, half.y, half.z});
  const Vec3 inner = half - Vec3::One() * radius;
  // From the flat part to the middle of the edge. Smooth normals do the rest.
  const int steps = radius == 0 ? 0 : radius < 0.03f ? 1 : 2;
  Builder builder;
  for (const Face& face : kFaces) {
    const Vec3 out = Cross(face.up, face.right);
    // Where the grid's lines run between -1 and 1: how far round the edge, as the tangent of the angle.
    std::vector<Vec2> lines;  // x: which side, y: the tangent
    for (int i = steps; i >= 0; --i) lines.push_back({-1, std::tan(kPi / 4 * i / std::max(steps, 1))});
    for (int i = 0; i <= steps; ++i) lines.push_back({1, std::tan(kPi / 4 * i / std::max(steps, 1))});
    for (const Vec2 v : lines) {
      for (const Vec2 u : lines) {
        const Vec3 side = face.right * u.x + face.up * v.x + out;
        const Vec3 normal = (face.right * (u.x * u.y) + face.up * (v.x * v.y) + out).Normalized();
        const Vec3 position = side * inner + normal * radius;
        const float along = Dot(position, face.right) / Dot(size, face.right * face.right);
        const float height = Dot(position, face.up) / Dot(size, face.up * face.up);
        builder.vertices.push_back({position, normal, {0.5f + along, 0.5f - height}});
      }
    }
    builder.Grid(static_cast<int>(lines.size()), static_cast<int>(lines.size()));
  }
  return builder.Done();
}

// A point of the outline that a lathe turns around the y axis.
struct OutlinePoint {
  float radius, height;
  Vec2 normal;  // outwards, upwards
};

// The outline runs from the bottom to the top; a sharp edge is two points in one place.
std::unique_ptr<Mesh> Turn(const std::vector<OutlinePoint>& outline) {
  // The larger, the rounder.
  const float widest = std::ranges::max(outline, {}, &OutlinePoint::radius).radius;
  const int segments = widest < 0.1f ? 16 : widest < 0.5f ? 32 : 64;
  Builder builder;
  const float bottom = outline.front().height, height = outline.back().height - bottom;
  for (const OutlinePoint& point : outline) {
    for (int i = 0; i <= segments; ++i) {
      const float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(segments);
      const Vec3 around{std::cos(angle), 0, std::sin(angle)};
      const Vec3 normal = around * point.normal.x + Vec3::Up() * point.normal.y;
      builder.vertices.push_back(
          {around * point.radius + Vec3::Up() * point.height,
           normal.Normalized(),
           {static_cast<float>(i) / static_cast<float>(segments), 1 - (point.height - bottom) / height}});
    }
  }
  builder.Grid(static_cast<int>(outline.size()), segments + 1);
  return builder.Done();
}

// A quarter of a circle from one angle to another, in degrees above the horizon.
void AddArc(std::vector<OutlinePoint>& outline, Vec2 center, float radius, float from, float to, int steps) {
  for (int i = 0; i <= steps; ++i) {
    const float angle = (from + (to - from) * i / steps) * kDegToRad;
    const Vec2 normal{std::cos(angle), std::sin(angle)};
    outline.push_back({std::max(0.0f, center.x + normal.x * radius), center.y + normal.y * radius, normal});
  }
}

std::unique_ptr<Mesh> MakeCapsule(float radius, float height) {
  const float middle = std::max(0.0f, height / 2 - radius);
  std::vector<OutlinePoint> outline;
  AddArc(outline, {0, -middle}, radius, -90, 0, 10);
  AddArc(outline, {0, middle}, radius, 0, 90, 10);
  return Turn(outline);
}

std::unique_ptr<Mesh> MakeCone(float bottomRadius, float topRadius, float height, float roundness) {
  const float half = height / 2, round = std::min({roundness, half, std::max(bottomRadius, topRadius)});
  std::vector<OutlinePoint> outline = {{0, -half, {0, -1}}};
  if (round > 0) {
    AddArc(outline, {bottomRadius - round, -half + round}, round, -90, 0, 4);
    AddArc(outline, {topRadius - round, half - round}, round, 0, 90, 4);
  } else {
    const Vec2 side = Vec2{height, bottomRadius - topRadius}.Normalized();
    outline.insert(outline.end(), {{bottomRadius, -half, {0, -1}},
                                   {bottomRadius, -half, side},
                                   {topRadius, half, side},
                                   {topRadius, half, {0, 1}}});
  }
  outline.push_back({0, half, {0, 1}});
  return Turn(outline);
}

std::unique_ptr<Mesh> MakePlane(float width, float length) {
  const float x = width / 2, z = length / 2;
  Builder builder;
  builder.Quad({-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z});
  return builder.Done();
}

std::unique_ptr<Mesh> MakeRamp(const Vec3& size) {
  const float x = size.x / 2, y = size.y / 2, z = size.z / 2;
  Builder builder;
  builder.Quad({-x, -y, -z}, {-x, y, z}, {x, y, z}, {x, -y, -z});    // the way up
  builder.Quad({x, -y, z}, {x, y, z}, {-x, y, z}, {-x, -y, z});      // the back
  builder.Quad({-x, -y, z}, {-x, -y, -z}, {x, -y, -z}, {x, -y, z});  // below
  builder.Triangle({-x, -y, z}, {-x, y, z}, {-x, -y, -z});
  builder.Triangle({x, -y, -z}, {x, y, z}, {x, -y, z});
  return builder.Done();
}

// Every form that was asked for, by its measures.
template <class Make>
Mesh& Shared(Form form, std::array<float, 4> measures, Make make) {
  static std::map<std::pair<Form, std::array<float, 4>>, std::unique_ptr<Mesh>> made;
  std::unique_ptr<Mesh>& mesh = made[{form, measures}];
  if (!mesh) mesh = make();
  return *mesh;
}

}  // namespace

Mesh& Mesh::Box(const Vec3& size, float roundness) {
  return Shared(Form::Box, {size.x, size.y, size.z, roundness}, [&] { return MakeBox(size, roundness); });
}
Mesh& Mesh::Sphere(float radius) {
  return Capsule(radius, radius * 2);
}
Mesh& Mesh::Capsule(float radius, float height) {
  return Shared(Form::Lathe, {radius, height}, [&] { return MakeCapsule(radius, height); });
}
Mesh& Mesh::Cylinder(float radius, float height, float roundness) {
  return Shared(Form::Cone, {radius, radius, height, roundness},
                [&] { return MakeCone(radius, radius, height, roundness); });
}
Mesh& Mesh::Cone(float bottomRadius, float topRadius, float height) {
  return Shared(Form::Cone, {bottomRadius, topRadius, height},
                [&] { return MakeCone(bottomRadius, topRadius, height, 0); });
}
Mesh& Mesh::Plane(float width, float length) {
  return Shared(Form::Plane, {width, length}, [&] { return MakePlane(width, length); });
}
Mesh& Mesh::Ramp(const Vec3& size) {
  return Shared(Form::Ramp, {size.x, size.y, size.z}, [&] { return MakeRamp(size); });
}

}  // namespace engine
