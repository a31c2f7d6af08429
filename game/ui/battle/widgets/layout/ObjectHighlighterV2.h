#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

// The frame around the selected control in the layout editor. Must be on the object with the frame's image.
class ObjectHighlighterV2 : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(State, int32_t, Selected, Warning, Intersection, Uninvolved);

  // Positions are in pixels.
  void Fill(const engine::Bounds& bounds, State state);  // does not change the size
  void Surround(const engine::Rect& area);
  void SetColor(State state);
  void SetSpriteCompState(bool newState);

  void OnCreate() override { SetColor(State::Selected); }
  static void Describe(engine::ClassBuilder<ObjectHighlighterV2>& is);

 private:
  engine::Vec2 _padding{12, 12};  // canvas units, sum of both sides
  engine::Color _defaultColor = engine::Color::FromBytes(0xB7, 0xE6, 0x5C);
  engine::Color _warningColor = engine::Color::FromBytes(0xFF, 0xA5, 0x00);
  engine::Color _intersectionColor = engine::Color::FromBytes(0xE6, 0x36, 0x22);
  engine::Color _uninvolvedColor = engine::Color::FromBytes(0, 0, 0, 100);
};
