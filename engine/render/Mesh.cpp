/*
 * Holds a triangle mesh in memory and uploads it to GPU buffers on demand. Methods that change the
 * data call Changed(), which renews the version and the bounds, and flags tell GpuHandle() which
 * buffers to fill again. After an upload, a mesh that ShareEqualData() made final and that has no
 * skin drops its points and colours from memory, keeping the positions. Fetch() reads them back,
 * so it must run before points or colours are used.
 */
#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include <atomic>

#include "engine/render/Gpu.h"
#include "engine/render/MeshSkin.h"

namespace engine {

namespace {

template <class Corner>
Bounds BoundsOfAll(std::span<const Corner> corners) {
  if (corners.empty()) return {};
  Vec3 low = corners[0].position, high = low;
  for (const Corner& corner : corners) {
    const Vec3& p = corner.position;
    low = {p.x < low.x ? p.x : low.x, p.y < low.y ? p.y : low.y, p.z < low.z ? p.z : low.z};
    high = {p.x > high.x ? p.x : high.x, p.y > high.y ? p.y : high.y, p.z > high.z ? p.z : high.z};
  }
  // Centre and half size: x from 1 to 5 gives 3 and 2.
  return {(low + high) / 2, (high - low) / 2};
}

// Splits vertices into points and colours. Reuses the lists' memory.
void Part(std::span<const Vertex> vertices, std::vector<Mesh::Point>& points, std::vector<uint32_t>& colors) {
  points.resize(vertices.size());
  colors.resize(vertices.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    points[i] = {vertices[i].position, vertices[i].normal, vertices[i].uv};
    colors[i] = vertices[i].color;
  }
}

// Meshes whose points are only stored on the GPU.
auto& GpuOnlyMeshes() {
  // Never destroyed, because a mesh that is deleted while the process ends may still have to
  // remove itself.
  static auto& left = *new gpu::Register<const Mesh>;
  return left;
}

template <class T>
std::vector<T> ReadBack(unsigned buffer, size_t count) {
  std::vector<T> list(count);
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  glGetBufferSubData(GL_ARRAY_BUFFER, 0, count * sizeof(T), list.data());
  return list;
}

}  // namespace

Bounds BoundsOf(std::span<const Vertex> vertices) {
  return BoundsOfAll(vertices);
}

Mesh::Mesh() = default;

Mesh::Mesh(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices) {
  SetTriangles(vertices, std::move(indices));
}

Mesh::~Mesh() {
  if (_isOnlyOnGpu) GpuOnlyMeshes().Remove(*this);
  gpu::DropMesh(_array, _buffers, _gpuSession);
}

void Mesh::SetTriangles(const std::vector<Vertex>& vertices, std::vector<uint32_t> indices,
                        std::vector<int> partStarts) {
  // Ends the GPU-only state first; otherwise GetPositions() would go on returning the old
  // positions.
  Fetch();
  Part(vertices, _points.Own(), _colors.Own());
  _indices = SharedList(std::move(indices));
  _parts = std::move(partStarts);
  _skin.reset();
  _areColorsStale = _areIndicesStale = true;
  Changed();
}

void Mesh::SetQuads(std::span<const Vertex> corners) {
  Fetch();
  // A quad consists of two triangles. Both end with the same vertex, because the GPU takes flat attributes from the
  // last vertex of a triangle.
  constexpr uint32_t kOrder[] = {0, 1, 2, 3, 0, 2};
  std::vector<uint32_t>& indices = _indices.Own();
  // Corners beyond a multiple of four are left out: 10 corners give 2 quads and 12 indices.
  const size_t oldCount = indices.size(), count = corners.size() / 4 * 6;
  Part(corners, _points.Own(), _colors.Own());
  indices.resize(count);
  // The pattern does not depend on the vertices, so indices from earlier calls stay valid and just
  // the new ones are written: the second quad gets 4, 5, 6, 7, 4, 6. This requires that the
  // existing indices came from SetQuads, too.
  for (size_t i = oldCount; i < count; ++i) indices[i] = static_cast<uint32_t>(i / 6 * 4) + kOrder[i % 6];
  _areColorsStale = true;
  _areIndicesStale |= count > oldCount;
  Changed();
}

void Mesh::CopyTriangles(const Mesh& other) {
  Fetch();
  other.Fetch();
  _points = other._points;
  _colors = other._colors;
  _indices = other._indices;
  _parts = other._parts;
  _skin.reset();
  _areColorsStale = _areIndicesStale = true;
  Changed();
}

const std::vector<Mesh::Point>& Mesh::Points() const {
  Fetch();
  return *_points;
}
const std::vector<uint32_t>& Mesh::Colors() const {
  Fetch();
  return *_colors;
}

// The flag lets GpuHandle() free the points and colours after its next upload of the points.
void Mesh::ShareEqualData() {
  _isFinal = true;
  _points.ShareEqualData();
  _colors.ShareEqualData();
  _indices.ShareEqualData();
}

void Mesh::SetSkin(MeshSkin skin) {
  _skin = std::make_unique<MeshSkin>(std::move(skin));
  Changed();
}

// `other` must be a different mesh, since its lists are read while these grow. The part starts
// stay as they are, so the new triangles belong to the last part.
void Mesh::Append(const Mesh& other, const Mat4& place) {
  Fetch();
  std::vector<Point>& points = _points.Own();
  std::vector<uint32_t>&colors = _colors.Own(), &indices = _indices.Own();
  const auto first = static_cast<uint32_t>(points.size());
  // The inverse transpose keeps normals perpendicular under uneven scaling: a stretch by 2 along x
  // halves their x before they are normalized.
  const Mat4 forNormals = place.Inverse().Transposed();
  for (Point point : other.Points()) {
    point.position = place.TransformPoint(point.position);
    point.normal = forNormals.TransformVector(point.normal).Normalized();
    points.push_back(point);
  }
  colors.insert(colors.end(), other.Colors().begin(), other.Colors().end());
  // A mirroring transform reverses the order of the vertices, so two of them are swapped.
  const bool isMirrored = place.LossyScale().x < 0;
  for (size_t i = 0; i + 2 < other.Indices().size(); i += 3) {
    const uint32_t* corner = &other.Indices()[i];
    indices.push_back(first + corner[0]);
    indices.push_back(first + corner[isMirrored ? 2 : 1]);
    indices.push_back(first + corner[isMirrored ? 1 : 2]);
  }
  _areColorsStale = _areIndicesStale = true;
  Changed();
}

void Mesh::Changed() {
  static std::atomic<int> last = 0;
  _version = ++last;
  _bounds = BoundsOfAll(std::span(Points()));
  _arePointsStale = true;
}

unsigned Mesh::GpuHandle() {
  // Handles belong to one session. In a new one, the buffers are created and filled again from
  // memory, which is why FetchAll() must run before the old session ends.
  if (_gpuSession != gpu::Session()) {
    _gpuSession = gpu::Session();
    _arePointsStale = _areColorsStale = _areIndicesStale = true;
    glGenVertexArrays(1, &_array);
    glGenBuffers(3, _buffers);
    glBindVertexArray(_array);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[2]);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    gpu::VertexField(0, 3, GL_FLOAT, sizeof(Point), offsetof(Point, position));
    gpu::VertexField(1, 3, GL_FLOAT, sizeof(Point), offsetof(Point, normal));
    gpu::VertexField(2, 2, GL_FLOAT, sizeof(Point), offsetof(Point, uv));
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[1]);
    gpu::VertexField(3, 4, GL_UNSIGNED_BYTE, sizeof(uint32_t), 0);
  }
  const auto fill = [](unsigned kind, unsigned buffer, const auto& list, unsigned use) {
    glBindBuffer(kind, buffer);
    glBufferData(kind, list.size() * sizeof(list[0]), list.data(), use);
  };
  // Both values are read before the flags are cleared below. If the vertices changed but the
  // indices did not, the mesh is treated as one that changes often.
  const bool isNew = _arePointsStale;
  const unsigned use = _areIndicesStale ? GL_STATIC_DRAW : GL_STREAM_DRAW;
  if (std::exchange(_arePointsStale, false)) fill(GL_ARRAY_BUFFER, _buffers[0], Points(), use);
  if (std::exchange(_areColorsStale, false)) fill(GL_ARRAY_BUFFER, _buffers[1], Colors(), use);
  if (std::exchange(_areIndicesStale, false)) {
    // The index buffer's binding is part of the bound vertex array, so without this line another
    // mesh's array could be changed.
    glBindVertexArray(_array);
    fill(GL_ELEMENT_ARRAY_BUFFER, _buffers[2], Indices(), GL_STATIC_DRAW);
  }
  // Comes after the uploads, because the GPU then holds the sole full copy.
  if (isNew && _isFinal && !_skin) FreeCpuCopy();
  return _array;
}

// The positions that stay serve GetPositions(), and their count tells Fetch() how much to read
// back.
void Mesh::FreeCpuCopy() {
  std::vector<Vec3> positions;
  positions.reserve(_points->size());
  for (const Point& point : *_points) positions.push_back(point.position);
  _positions = SharedList(std::move(positions));
  _positions.ShareEqualData();
  _points = {};
  _colors = {};
  _isOnlyOnGpu = true;
  GpuOnlyMeshes().Add(*this);
}

void Mesh::Fetch() const {
  if (!std::exchange(_isOnlyOnGpu, false)) return;
  GpuOnlyMeshes().Remove(*this);
  _points = SharedList(ReadBack<Point>(_buffers[0], _positions->size()));
  _colors = SharedList(ReadBack<uint32_t>(_buffers[1], _positions->size()));
  _positions = {};
}

void Mesh::FetchAll() {
  // Fetch() removes the mesh from the register while this loop runs, so the loop relies on a list
  // from All() that this does not disturb.
  for (const Mesh* mesh : GpuOnlyMeshes().All()) mesh->Fetch();
}

}  // namespace engine
