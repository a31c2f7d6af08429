#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/SharedList.h"
#include "engine/storage/Asset.h"

namespace engine {

// A corner of a triangle, for whoever makes a mesh.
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
  Mesh(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices);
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

  void SetTriangles(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices,
                    std::vector<int> partStarts = {0});
  // Four corners for each, in their order around it. For a mesh that holds nothing else and changes in every frame: it
  // keeps its memory.
  void SetQuads(std::span<const Vertex> corners);
  // The same triangles, between corners that MovePoints can then move. The memory is the other's until then.
  void CopyTriangles(const Mesh& other);

  // A corner without its colour. Those lie apart, since the same model in other paints differs in nothing else.
  struct Point {
    Vec3 position;
    Vec3 normal;
    Vec2 uv;
  };
  template <class F>  // gets all of them, as a span
  void MovePoints(const F& move) {
    Fetch();
    move(std::span(_points.Own()));
    Changed();
  }
  // For a mesh that stays as it is: whatever of it equals another one's is kept only once. Unless it bends, the GPU
  // alone keeps what is but to be seen of its corners once it has been drawn.
  void KeepOnce();

  // Adds a copy of another mesh, moved: for a thing of many forms.
  void Append(const Mesh& other, const Mat4& place);

  // Each is drawn with the renderer's next material.
  int PartCount() const { return static_cast<int>(_parts.size()); }
  // Where a part's corners start in Indices, and with the next part's number, where they end.
  int PartStart(int part) const { return part < PartCount() ? _parts[part] : static_cast<int>(_indices->size()); }

  // Null for a mesh that does not bend.
  const MeshSkin* GetSkin() const { return _skin.get(); }
  void SetSkin(MeshSkin skin);

  // Another one after each change and for each mesh, for whoever keeps what was made after one.
  int Version() const { return _version; }
  // These two may have to fetch them from the GPU. Colours are those of the points, as in Vertex.
  const std::vector<Point>& Points() const;
  const std::vector<uint32_t>& Colors() const;
  const std::vector<uint32_t>& Indices() const { return *_indices; }
  const Bounds& LocalBounds() const { return _bounds; }
  // Of all points. Always at hand.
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

  // The GPU's handle for the triangles, brought up to date; for the renderer, while it is open.
  unsigned GpuHandle();
  // Fetches all that the GPU alone has, before its session ends.
  static void FetchAll();

 private:
  void Changed();
  void FreeCpuCopy();
  void Fetch() const;

  mutable SharedList<Point> _points;
  mutable SharedList<Vec3> _positions;  // instead of the points, while the GPU alone has those
  mutable SharedList<uint32_t> _colors;
  SharedList<uint32_t> _indices;
  std::vector<int> _parts{0};
  std::unique_ptr<MeshSkin> _skin;
  Bounds _bounds;
  int _version = 0;
  unsigned _array = 0, _buffers[3] = {};  // for points, colours and indices
  int _gpuSession = 0;
  bool _staysAsItIs = false;
  mutable bool _isOnlyOnGpu = false;
  bool _arePointsStale = true, _areColorsStale = true, _areIndicesStale = true;
};

}  // namespace engine
