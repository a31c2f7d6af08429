#include "engine/ui/Graphic.h"

#include "engine/ui/Drawing.h"

namespace engine {

ENGINE_DESCRIBE(Graphic)
{
  is.Field("color", &Graphic::_color);
  is.Field("isPointerTarget", &Graphic::_isPointerTarget);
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

ENGINE_DESCRIBE(Shadow)
{
  is.Field("color", &Shadow::_color);
  is.Field("distance", &Shadow::_distance);
}
ENGINE_DESCRIBE(Outline)
{ is.Base<Shadow>(); }

void Shadow::Change() {
  if (Graphic* graphic = Owner().GetComponent<Graphic>()) graphic->SetDirty();
}
void Shadow::SetColor(const Color& color) {
  _color = color;
  Change();
}
void Shadow::SetDistance(Vec2 distance) {
  _distance = distance;
  Change();
}
void Shadow::OnEnable() {
  UiRect::Of(Owner())._shadow = this;
  Change();
}
void Shadow::OnDisable() {
  UiRect* const rect = UiRect::Find(Owner());
  if (rect && rect->_shadow == this) rect->_shadow = nullptr;
  Change();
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
