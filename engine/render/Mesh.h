#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/storage/Asset.h"

namespace engine {

struct Vertex {
  Vec3 position;
  Vec3 normal;
  Vec2 uv;
  uint32_t color = 0xffffffff;  // RGBA, red in the lowest byte; multiplies the material's colour
};

Bounds BoundsOf(std::span<const Vertex> vertices);

struct MeshSkin;

// Triangles that give a thing its form. Their corners run clockwise as seen from the front; the back is not drawn.
class Mesh : public Asset {
 public:
  Mesh();
  Mesh(std::vector<Vertex> vertices, std::vector<uint32_t> indices);
  ~Mesh() override;
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  // Simple forms around their centre, in metres. Each is made once, stays until the process ends, and is shared by all
  // who ask for the same measures.
  static Mesh& Box(const Vec3& size = {1, 1, 1}, float roundness = 0);  // roundness: the radius of its edges
  static Mesh& Sphere(float radius = 0.5f);
  static Mesh& Capsule(float radius = 0.5f, float height = 2);  // height with the caps
  static Mesh& Cylinder(float radius = 0.5f, float height = 1, float roundness = 0);
  static Mesh& Cone(float bottomRadius = 0.5f, float topRadius = 0, float height = 1);
  static Mesh& Plane(float width = 10, float length = 10);  // level, seen from above
  static Mesh& Ramp(const Vec3& size = {1, 1, 1});          // rises towards +z

  void SetTriangles(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<int> partStarts = {0});
  // Four corners for each, in their order around it. For a mesh that holds nothing else and changes in every frame: it
  // keeps its memory.
  void SetQuads(std::span<const Vertex> corners);
  // Changes the corners, and leaves the triangles between them as they are.
  void MoveVertices(const std::function<void(std::span<Vertex>)>& move);
  // Adds a copy of another mesh, moved and coloured: a thing of many forms is drawn at one go.
  void Append(const Mesh& other, const Mat4& place, const Color& color = {});

  // What is appended from here on is drawn with the renderer's next material.
  void BeginPart() { _parts.push_back(static_cast<int>(_indices.size())); }
  int PartCount() const { return static_cast<int>(_parts.size()); }
  // Where a part's corners start in Indices, and with the next part's number, where they end.
  int PartStart(int part) const { return part < PartCount() ? _parts[part] : static_cast<int>(_indices.size()); }

  const std::vector<int>& PartStarts() const { return _parts; }

  // Null for a mesh that does not bend.
  const MeshSkin* GetSkin() const { return _skin.get(); }
  void SetSkin(MeshSkin skin);

  // Another one after each change and for each mesh, for whoever keeps what was made after one.
  int Version() const { return _version; }
  const std::vector<Vertex>& Vertices() const { return _vertices; }
  const std::vector<uint32_t>& Indices() const { return _indices; }
  const Bounds& LocalBounds() const { return _bounds; }

  // The card's name for the triangles, brought up to date; for the renderer, while it is open.
  unsigned OnCard();

 private:
  void Changed();

  std::vector<Vertex> _vertices;
  std::vector<uint32_t> _indices;
  std::vector<int> _parts{0};
  std::unique_ptr<MeshSkin> _skin;
  Bounds _bounds;
  int _version = 0;
  unsigned _array = 0, _buffers[2] = {};
  int _cardSession = 0;
  bool _areVerticesStale = true, _areIndicesStale = true;
};

}  // namespace engine
