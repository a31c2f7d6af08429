#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include "engine/render/Card.h"

namespace engine {

Mesh::Mesh(std::vector<Vertex> vertices, std::vector<uint32_t> indices) {
  SetTriangles(std::move(vertices), std::move(indices));
}

Mesh::~Mesh() {
  card::DropMesh(_array, _buffers, _cardSession);
}

void Mesh::SetTriangles(std::vector<Vertex> vertices, std::vector<uint32_t> indices) {
  _vertices = std::move(vertices);
  _indices = std::move(indices);
  _parts = {0};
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
  Changed();
}

void Mesh::Changed() {
  _bounds = _vertices.empty() ? Bounds() : Bounds{_vertices[0].position, {}};
  for (const Vertex& vertex : _vertices) _bounds.Encapsulate(vertex.position);
  _isStale = true;
}

unsigned Mesh::OnCard() {
  if (_cardSession != card::Session()) {
    _cardSession = card::Session();
    _isStale = true;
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
  if (_isStale) {
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, _vertices.size() * sizeof(Vertex), _vertices.data(), GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, _indices.size() * sizeof(uint32_t), _indices.data(), GL_STATIC_DRAW);
    _isStale = false;
  }
  return _array;
}

}  // namespace engine
