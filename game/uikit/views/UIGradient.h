#pragma once

#include "engine/ui/Graphic.h"

// Multiplies its object's graphic by a gradient of two colours, from left to right or rotated anticlockwise by an angle
// in degrees.
class UIGradient : public engine::GraphicEffect {
 public:
  void SetColors(const engine::Color& color1, const engine::Color& color2);

  void Change(engine::Painter& painter) const override;
  static void Describe(engine::ClassBuilder<UIGradient>& is);

 private:
  engine::Color _color1{1, 1, 1, 1}, _color2{1, 1, 1, 1};
  float _angle = 0;
  bool _ignoreRatio = true;  // true: the angle applies to a square, which is then stretched to the shape of the graphic
};
