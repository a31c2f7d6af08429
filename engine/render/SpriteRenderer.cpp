#include "engine/render/SpriteRenderer.h"

#include "engine/render/Painter.h"

namespace engine {

void SpriteRenderer::SetSprite(Sprite* sprite) {
  _isStale |= _sprite != sprite;
  _sprite = sprite;
}

void SpriteRenderer::SetColor(const Color& color) {
  _isStale |= _color != color;
  _color = color;
}

Mesh* SpriteRenderer::DrawnMesh() const {
  if (!DrawnTexture()) return nullptr;
  const Material* const material = SharedMaterial();
  const int version = material ? material->Version() : 0;
  if (!std::exchange(_isStale, false) && version == _materialVersion) return &_mesh;
  _materialVersion = version;

  const Vec2 size = _sprite->Size();
  const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
  std::vector<Vertex2D> corners;
  Painter painter(corners, area, 1);
  painter.Add(area, *_sprite, _color);
  painter.CutSector(area, Painter::ShownSector(material), false);
  if (material) painter.TintSides(*material);

  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  for (const Vertex2D& corner : corners) {
    const Vec2 place = corner.position / 100;
    vertices.push_back({{place.x, place.y, 0}, Vec3{0, 0, -1}, corner.uv, corner.color});
  }
  for (uint32_t first = 0; first < corners.size(); first += 4) {
    for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) indices.push_back(first + corner);
  }
  _mesh.SetTriangles(std::move(vertices), std::move(indices));
  return &_mesh;
}

ENGINE_DESCRIBE(SpriteRenderer) {
  is.Base<Visual>();
  is.Fields<&SpriteRenderer::_sprite, &SpriteRenderer::_color>();
}

}  // namespace engine
