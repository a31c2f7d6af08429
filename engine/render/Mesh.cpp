#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include <atomic>

#include "engine/render/Card.h"
#include "engine/render/MeshSkin.h"

namespace engine {

Bounds BoundsOf(std::span<const Vertex> vertices) {
  if (vertices.empty()) return {};
  Vec3 low = vertices[0].position, high = low;
  for (const Vertex& vertex : vertices) {
    const Vec3& p = vertex.position;
    low = {p.x < low.x ? p.x : low.x, p.y < low.y ? p.y : low.y, p.z < low.z ? p.z : low.z};
    high = {p.x > high.x ? p.x : high.x, p.y > high.y ? p.y : high.y, p.z > high.z ? p.z : high.z};
  }
  return {(low + high) / 2, (high - low) / 2};
}

Mesh::Mesh() = default;

Mesh::Mesh(std::vector<Vertex> vertices, std::vector<uint32_t> indices) {
  SetTriangles(std::move(vertices), std::move(indices));
}

Mesh::~Mesh() {
  card::DropMesh(_array, _buffers, _cardSession);
}

void Mesh::SetTriangles(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<int> partStarts) {
  _vertices = std::move(vertices);
  _indices = std::move(indices);
  _parts = std::move(partStarts);
  _skin.reset();
  _areIndicesStale = true;
  Changed();
}

void Mesh::SetQuads(std::span<const Vertex> corners) {
  constexpr uint32_t kOrder[] = {0, 1, 2, 3, 0, 2};  // both halves end in the corner that decides what is flat
  const size_t known = _indices.size(), count = corners.size() / 4 * 6;
  _vertices.assign(corners.begin(), corners.end());
  _indices.resize(count);
  for (size_t i = known; i < count; ++i) _indices[i] = static_cast<uint32_t>(i / 6 * 4) + kOrder[i % 6];
  _areIndicesStale |= count > known;
  Changed();
}

void Mesh::MoveVertices(const std::function<void(std::span<Vertex>)>& move) {
  move(_vertices);
  Changed();
}

void Mesh::SetSkin(MeshSkin skin) {
  _skin = std::make_unique<MeshSkin>(std::move(skin));
  Changed();
}

void Mesh::Append(const Mesh& other, const Mat4& place, const Color& color) {
  const auto first = static_cast<uint32_t>(_vertices.size());
  const Mat4 forNormals = place.Inverse().Transposed();
  for (Vertex vertex : other._vertices) {
    vertex.position = place.TransformPoint(vertex.position);
    vertex.normal = forNormals.TransformVector(vertex.normal).Normalized();
    vertex.color = Tinted(vertex.color, color);
    _vertices.push_back(vertex);
  }
  // A mirrored place turns the triangles round.
  const bool isMirrored = place.LossyScale().x < 0;
  for (size_t i = 0; i + 2 < other._indices.size(); i += 3) {
    const uint32_t* corner = &other._indices[i];
    _indices.push_back(first + corner[0]);
    _indices.push_back(first + corner[isMirrored ? 2 : 1]);
    _indices.push_back(first + corner[isMirrored ? 1 : 2]);
  }
  _areIndicesStale = true;
  Changed();
}

void Mesh::Changed() {
  static std::atomic<int> last = 0;
  _version = ++last;
  _bounds = BoundsOf(_vertices);
  _areVerticesStale = true;
}

unsigned Mesh::OnCard() {
  if (_cardSession != card::Session()) {
    _cardSession = card::Session();
    _areVerticesStale = _areIndicesStale = true;
    glGenVertexArrays(1, &_array);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    card::VertexField(0, 3, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, position));
    card::VertexField(1, 3, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, normal));
    card::VertexField(2, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, uv));
    card::VertexField(3, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offsetof(Vertex, color));
  }
  if (std::exchange(_areVerticesStale, false)) {
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, _vertices.size() * sizeof(Vertex), _vertices.data(),
                 _areIndicesStale ? GL_STATIC_DRAW : GL_STREAM_DRAW);
  }
  if (std::exchange(_areIndicesStale, false)) {
    glBindVertexArray(_array);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, _indices.size() * sizeof(uint32_t), _indices.data(), GL_STATIC_DRAW);
  }
  return _array;
}

}  // namespace engine
