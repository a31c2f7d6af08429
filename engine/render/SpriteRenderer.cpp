/*
 * Turns a sprite into a mesh and keeps it until the sprite, its colour or the material's version
 * changes. The setters only mark the mesh as stale; DrawnMesh rebuilds it by letting Painter lay
 * out the corners in pixels and scaling them to metres.
 */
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
  // The exchange stands first so that it runs even if the version differs too. Otherwise the flag
  // would stay set and cause a second rebuild.
  if (!std::exchange(_isStale, false) && version == _materialVersion) return &_mesh;
  _materialVersion = version;

  const Vec2 size = _sprite->Size();
  const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
  static std::vector<Vertex2D> corners;  // static to reuse their memory
  static std::vector<Vertex> vertices;
  corners.clear();
  vertices.clear();
  Painter painter(corners, area, 1);
  painter.Add(area, *_sprite, _color);
  painter.CutSector(area, Painter::ShownSector(material), false);
  if (material) painter.TintSides(*material);

  for (const Vertex2D& corner : corners) {
    const Vec2 place = corner.position / _pixelsAMetre;
    vertices.push_back({{place.x, place.y, 0}, Vec3{0, 0, -1}, corner.uv, corner.color});
  }
  _mesh.SetQuads(vertices);
  return &_mesh;
}

ENGINE_DESCRIBE(SpriteRenderer) {
  is.Base<Visual>();
  is.Fields<&SpriteRenderer::_sprite, &SpriteRenderer::_color>();
}

}  // namespace engine
