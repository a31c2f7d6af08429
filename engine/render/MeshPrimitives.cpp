// The primitives that Mesh offers.

#include <array>
#include <map>

#include "engine/render/Primitives.h"

namespace engine {

namespace {

// One half of the key in Shared, next to the measures. Cylinder also uses Cone, since MakeCone
// builds both.
enum class Form { Box, Capsule, Cone, Plane, Ramp };

// Larger shapes get more sides.
int SidesFor(float radius) {
  return radius < 0.1f ? 16 : radius < 0.5f ? 32 : 64;
}

// Maps the whole texture onto each of the six sides.
primitives::Triangles WithPictureOnEachSide(primitives::Triangles form, const Vec3& size) {
  // Neighbouring faces need different texture coordinates at a common corner, so each triangle
  // first gets three vertices of its own.
  form.Unweld();
  for (size_t i = 0; i + 2 < form.vertices.size(); i += 3) {
    const std::span corners(&form.vertices[i], 3);
    // Uses the plane of the triangle and not the vertex normals, so its three corners are
    // projected along the same axis even on a rounded edge.
    const Vec3 face = Cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position);
    const float x = std::fabs(face.x), y = std::fabs(face.y), z = std::fabs(face.z);
    for (Vertex& corner : corners) {
      const Vec3 p = corner.position * Vec3{1 / size.x, 1 / size.y, 1 / size.z};
      const Vec2 seen = y > x && y > z ? Vec2{p.x, face.y > 0 ? p.z : -p.z}
                        : x > z        ? Vec2{face.x > 0 ? p.z : -p.z, p.y}
                                       : Vec2{face.z < 0 ? p.x : -p.x, p.y};
      // Positions run from -0.5 to 0.5 and v runs downwards: on the side towards -z, the upper
      // left corner (-0.5, 0.5) gets (0, 0).
      corner.uv = {0.5f + seen.x, 0.5f - seen.y};
    }
  }
  return form;
}

primitives::Triangles MakeCone(float bottomRadius, float topRadius, float height, float roundness) {
  const float half = height / 2;
  std::vector<primitives::Corner> outline = {
      {{0, -half}}, {{bottomRadius, -half}, roundness}, {{topRadius, half}, roundness}};
  // With a top radius of 0, the outline has already reached the axis.
  if (topRadius > 0) outline.push_back({{0, half}});
  return primitives::Lathe(outline, SidesFor(std::max(bottomRadius, topRadius)), 4);
}

primitives::Triangles MakeRamp(const Vec3& size) {
  const float y = size.y / 2, z = size.z / 2;
  const primitives::Corner outline[] = {{{-z, -y}}, {{z, -y}}, {{z, y}}};
  primitives::Triangles ramp = primitives::Pull(outline, size.x, 0, 0);
  // Pull extrudes along z, but the outline holds z and y. This swaps x and z, a mirroring for
  // which Transform also flips the triangles.
  ramp.Transform({{{0, 0, 1, 0}, {0, 1, 0, 0}, {1, 0, 0, 0}, {0, 0, 0, 1}}});
  return WithPictureOnEachSide(std::move(ramp), size);
}

// Creates each primitive only once for the same parameters.
template <class Make>
Mesh& Shared(Form form, std::array<float, 4> measures, Make make) {
  // Each lambda has its own type, so each calling function has its own map. Floats are compared
  // exactly, and entries stay, so continuously changing sizes keep adding meshes.
  static std::map<std::pair<Form, std::array<float, 4>>, std::unique_ptr<Mesh>> made;
  // Missing measures are 0 in the key. A new key starts with a null pointer.
  std::unique_ptr<Mesh>& mesh = made[{form, measures}];
  if (!mesh) {
    primitives::Triangles triangles = make();
    mesh = std::make_unique<Mesh>(triangles.vertices, std::move(triangles.indices));
  }
  return *mesh;
}

}  // namespace

Mesh& Mesh::Box(const Vec3& size, float roundness) {
  return Shared(Form::Box, {size.x, size.y, size.z, roundness}, [&] {
    return WithPictureOnEachSide(primitives::Box(size, roundness, roundness < 0.03f ? 2 : 4), size);
  });
}
Mesh& Mesh::Sphere(float radius) {
  return Capsule(radius, radius * 2);
}
Mesh& Mesh::Capsule(float radius, float height) {
  return Shared(Form::Capsule, {radius, height}, [&] {
    // `height` includes the caps: radius 0.5 and height 2 leave 1 between them. Below two radii,
    // the result is a sphere.
    return primitives::Capsule(radius, radius, std::max(height - 2 * radius, 0.0f), SidesFor(radius));
  });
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
  return Shared(Form::Plane, {width, length}, [&] { return primitives::Plane({width, length}); });
}
Mesh& Mesh::Ramp(const Vec3& size) {
  return Shared(Form::Ramp, {size.x, size.y, size.z}, [&] { return MakeRamp(size); });
}

}  // namespace engine
