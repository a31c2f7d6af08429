#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

class TweenPositionV2;
namespace engine {
class Image;
class UiRect;
}  // namespace engine

// An arrow that runs towards the middle of an edge of something on the screen, and follows it. Its picture points down.
class TutorialArrow : public engine::Component {
 public:
  // Corners of a rectangle, in the order in which they are numbered.
  enum Corner { BottomLeft, TopLeft, TopRight, BottomRight };

  // An edge that is aimed at. Points are on the screen, in pixels.
  struct Line {
    engine::Vec2 Point1, Point2, Center;
    engine::Vec2 Normal;  // away from the target
    engine::Ref<engine::UiRect> widget;
    int worldCornerIndex1 = 0, worldCornerIndex2 = 0;

    void Calculate();  // keeps the last points once the widget is gone
    std::string ToString() const;
  };

  void SetArrowState(bool state);
  // Aims at the edge between two corners.
  void SetPoint(engine::UiRect& widget, int worldCornerIndex1, int worldCornerIndex2, engine::Vec2 normal);
  void Rotate(engine::Vec2 normal);
  void CalculateTweenWay();
  void Dispose();

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TutorialArrow>& is);

 private:
  engine::Ref<engine::Image> _sprite;
  engine::Ref<TweenPositionV2> _tween;
  float _wayLength = 10;  // canvas units
  std::optional<Line> _line;
};
