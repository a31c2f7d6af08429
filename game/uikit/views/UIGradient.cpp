/*
 * Colours the corners of a graphic by their position along the gradient's direction and lets the
 * renderer blend between them. SetColors marks the graphic as dirty so that it is drawn again with
 * the new colours.
 */
#include "game/uikit/views/UIGradient.h"

#include "engine/render/Painter.h"

using namespace engine;

ENGINE_DESCRIBE(UIGradient) {
  is.Base<GraphicEffect>();
  is.Fields<&UIGradient::_color1, &UIGradient::_color2, &UIGradient::_angle, &UIGradient::_ignoreRatio>();
}

void UIGradient::SetColors(const Color& color1, const Color& color2) {
  _color1 = color1;
  _color2 = color2;
  SetDirty();
}

void UIGradient::Change(Painter& painter) const {
  const Rect& area = painter.Area();
  // An empty area would cause a division by zero below.
  if (area.width <= 0 || area.height <= 0) return;
  const float angle = _angle * kDegToRad;
  // The direction of the gradient, scaled to the size of the graphic.
  Vec2 way{std::cos(angle) / area.width, std::sin(angle) / area.height};
  if (!_ignoreRatio) way = Vec2{std::cos(angle), std::sin(angle)} / std::max(area.width, area.height);
  // Half the gradient's extent across the area, so `t` runs from 0 to 1 at any angle. At angle 0
  // and a width of 200, `way.x` is 1/200 and `reach` 0.5: the left edge gets 0, the right edge 1.
  const float reach = (std::abs(way.x) * area.width + std::abs(way.y) * area.height) / 2;
  for (Vertex2D& corner : painter.Corners()) {
    const Vec2 from = corner.position - area.Center();
    const float t = Clamp01(0.5f + (from.x * way.x + from.y * way.y) / (2 * reach));
    corner.color = Tinted(corner.color, Lerp(_color1, _color2, t));
  }
}
