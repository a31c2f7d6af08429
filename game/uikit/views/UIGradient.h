#pragma once

#include "engine/ui/Graphic.h"

// Lays two colours over its object's graphic, one running into the other: from the left to the right, or turned
// anticlockwise by so many degrees.
class UIGradient : public engine::GraphicEffect {
 public:
  void SetColors(const engine::Color& color1, const engine::Color& color2);

  void Change(engine::Painter& painter) const override;
  static void Describe(engine::ClassBuilder<UIGradient>& is);

 private:
  engine::Color _color1{1, 1, 1, 1}, _color2{1, 1, 1, 1};
  float _angle = 0;
  bool _ignoreRatio = true;  // the angle is that of a square, which is then stretched to the graphic's shape
};
