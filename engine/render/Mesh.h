#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/SharedList.h"
#include "engine/storage/Asset.h"

namespace engine {

// A vertex, for code that builds meshes.
struct Vertex {
  Vec3 position;
  Vec3 normal;
  Vec2 uv;
  uint32_t color = 0xffffffff;  // RGBA, red in the lowest byte; multiplies the material's colour
};

Bounds BoundsOf(std::span<const Vertex> vertices);

struct MeshSkin;

// A triangle mesh. Vertices are clockwise as seen from the front; the back is not drawn.
class Mesh : public Asset {
 public:
  Mesh();
  Mesh(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices);
  ~Mesh() override;
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  // Primitives around their centre, in metres. Each is created once for the same parameters, shared, and kept until the
  // process ends.
  static Mesh& Box(const Vec3& size = {1, 1, 1}, float roundness = 0);  // roundness: the radius of its edges
  static Mesh& Sphere(float radius = 0.5f);
  static Mesh& Capsule(float radius = 0.5f, float height = 2);  // height including the caps
  static Mesh& Cylinder(float radius = 0.5f, float height = 1, float roundness = 0);
  static Mesh& Cone(float bottomRadius = 0.5f, float topRadius = 0, float height = 1);
  static Mesh& Plane(float width = 10, float length = 10);  // horizontal, visible from above
  static Mesh& Ramp(const Vec3& size = {1, 1, 1});          // rises towards +z

  void SetTriangles(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices,
                    std::vector<int> partStarts = {0});
  // Replaces the mesh by quads. Each has four vertices, in order around it. Reuses the memory, for meshes that change
  // in every frame.
  void SetQuads(std::span<const Vertex> corners);
  // Copies the triangles of another mesh. The two meshes share memory until MovePoints changes one of them.
  void CopyTriangles(const Mesh& other);

  // A vertex without its colour. Colours are stored separately, because copies of a model in other colours can then
  // share the points.
  struct Point {
    Vec3 position;
    Vec3 normal;
    Vec2 uv;
  };
  // Calls move(points) with a std::span of all points, which it may change.
  template <class F>
  void MovePoints(const F& move) {
    Fetch();
    move(std::span(_points.Own()));
    Changed();
  }
  // Call this on a mesh that will not change. Shares memory with other meshes that have equal data. Unless the mesh has
  // a skin, its normals, texture coordinates and colours are kept only on the GPU after it has been drawn.
  void ShareEqualData();

  // Adds a transformed copy of another mesh, to combine several into one.
  void Append(const Mesh& other, const Mat4& place);

  // Each part is drawn with the renderer's material of the same index.
  int PartCount() const { return static_cast<int>(_parts.size()); }
  // Where a part starts in Indices. It ends where the next one starts.
  int PartStart(int part) const { return part < PartCount() ? _parts[part] : static_cast<int>(_indices->size()); }

  // Null for a mesh without a skin.
  const MeshSkin* GetSkin() const { return _skin.get(); }
  void SetSkin(MeshSkin skin);

  // Changes with each modification, and is unique among all meshes. Use it to check whether cached data is valid.
  int Version() const { return _version; }
  // Points and Colors may read the data back from the GPU. Colours are in the order of the points, in the format of
  // Vertex.
  const std::vector<Point>& Points() const;
  const std::vector<uint32_t>& Colors() const;
  const std::vector<uint32_t>& Indices() const { return *_indices; }
  const Bounds& LocalBounds() const { return _bounds; }
  // The positions of all points. They are always in memory.
  class Positions {
   public:
    size_t size() const { return _count; }
    const Vec3& operator[](size_t i) const { return *reinterpret_cast<const Vec3*>(_first + i * _step); }

   private:
    friend Mesh;
    template <class T>
    Positions(const std::vector<T>& of)
        : _first(reinterpret_cast<const char*>(of.data())), _step(sizeof(T)), _count(of.size()) {}

    const char* _first;
    size_t _step, _count;
  };
  Positions GetPositions() const { return _isOnlyOnGpu ? Positions(*_positions) : Positions(*_points); }

  // The GPU handle (vertex array) with the current data. Only for the renderer, while it is open.
  unsigned GpuHandle();
  // Reads back everything that is only stored on the GPU, before its session ends.
  static void FetchAll();

 private:
  void Changed();
  void FreeCpuCopy();
  void Fetch() const;

  mutable SharedList<Point> _points;
  mutable SharedList<Vec3> _positions;  // the positions while _points is only on the GPU
  mutable SharedList<uint32_t> _colors;
  SharedList<uint32_t> _indices;
  std::vector<int> _parts{0};
  std::unique_ptr<MeshSkin> _skin;
  Bounds _bounds;
  int _version = 0;
  // Handles of the vertex array, and of the buffers for points, colours and indices.
  unsigned _array = 0, _buffers[3] = {};
  int _gpuSession = 0;
  bool _isFinal = false;
  mutable bool _isOnlyOnGpu = false;
  bool _arePointsStale = true, _areColorsStale = true, _areIndicesStale = true;
};

}  // namespace engine
