#include "engine/ui/Graphic.h"

#include "engine/ui/Drawing.h"

namespace engine {

ENGINE_DESCRIBE(Graphic) {
  is.Fields<&Graphic::_color, &Graphic::_material, &Graphic::_isPointerTarget, &Graphic::_isAdditive>();
}

Graphic::Graphic() : _drawing(std::make_unique<Drawing>()) {}
Graphic::~Graphic() = default;

void Graphic::SetColor(const Color& color) {
  if (color == _color) return;
  _color = color;
  SetDirty();
}
void Graphic::SetAlpha(float alpha) {
  SetColor(_color.WithAlpha(alpha));
}

void Graphic::OnEnable() {
  Rectangle()._graphic = this;
  SetDirty();
}
void Graphic::OnDisable() {
  UiRect* const rect = UiRect::Find(Owner());
  if (rect && rect->_graphic == this) rect->_graphic = nullptr;
}

ENGINE_DESCRIBE(GraphicEffect) {
  is.Base<Component>();
}
ENGINE_DESCRIBE(Shadow) {
  is.Base<GraphicEffect>();
  is.Fields<&Shadow::_color, &Shadow::_distance>();
}
ENGINE_DESCRIBE(Outline) {
  is.Base<Shadow>();
}

void GraphicEffect::SetDirty() {
  if (Graphic* const graphic = GetComponent<Graphic>()) graphic->SetDirty();
}

void Shadow::SetColor(const Color& color) {
  _color = color;
  SetDirty();
}
void Shadow::SetDistance(Vec2 distance) {
  _distance = distance;
  SetDirty();
}

void Shadow::Change(std::vector<Vertex2D>& corners, const Rect&, float scale) const {
  static std::vector<Vertex2D> drawn;  // its memory serves the next call
  drawn = corners;
  corners.clear();
  const uint32_t color = _color.WithAlpha(0).ToBytes();
  for (const Vec2 direction : Directions()) {
    const Vec2 move = _distance * direction * scale;
    for (Vertex2D corner : drawn) {
      const float alpha = static_cast<float>(corner.color >> 24) * _color.a;
      corner.position += {Round(move.x), Round(move.y)};
      corner.color = color | static_cast<uint32_t>(alpha) << 24;
      corners.push_back(corner);
    }
  }
  corners.insert(corners.end(), drawn.begin(), drawn.end());
}

std::span<const Vec2> Shadow::Directions() const {
  static constexpr Vec2 once[] = {{1, 1}};
  return once;
}
std::span<const Vec2> Outline::Directions() const {
  static constexpr Vec2 around[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}};
  return around;
}

}  // namespace engine
