#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/List.h"

class TweenPositionV2;
namespace engine {
class Image;
class Text;
class UiRect;
}  // namespace engine

// A step in the progress panel.
class TutorialStepView : public engine::Component {
 public:
  void Fill(int tutorialStep);
  void SetState(bool done);
  static void Describe(engine::ClassBuilder<TutorialStepView>& is);

 private:
  engine::Ref<engine::SceneObject> _doneState, _notDoneState;
  engine::Ref<engine::Text> _tutorialStep;
};

// Shows how many steps the player has completed.
class TutorialProgressUIPanel : public engine::Component {
 public:
  void Init(int count);
  void Fill(int lastDoneStep);  // `lastDoneStep` is the number of completed steps
  static void Describe(engine::ClassBuilder<TutorialProgressUIPanel>& is);

 private:
  engine::ListOf<TutorialStepView> _itemsGrid;
  std::vector<engine::Ref<TutorialStepView>> _stepsViews;
};

// An animated arrow that points at an edge of a widget.
class TutorialArrow : public engine::Component {
 public:
  // An edge of a widget, in screen pixels. Corners are numbered clockwise from the lower left.
  struct Line {
    engine::Vec3 Point1, Point2, Center;
    engine::Vec2 Normal;  // direction from which the arrow comes
    engine::Ref<engine::UiRect> UIWidget;
    int WorldCornerIndex1 = 0, WorldCornerIndex2 = 0;

    void Calculate();  // updates the points; keeps the last ones if the widget has been destroyed
    std::string ToString() const;
  };

  void SetArrowState(bool state);
  void SetPoint(engine::UiRect& widget, int worldCornerIndex1, int worldCornerIndex2, engine::Vec2 normal);
  void Rotate(engine::Vec2 normal);
  void Dispose();

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TutorialArrow>& is);

 private:
  void CalculateTweenWay();

  engine::Ref<engine::Image> _sprite;
  engine::Ref<TweenPositionV2> _tween;
  float _wayLength = 10;
  std::optional<Line> _line;
};

// Marks a widget of the HUD with a frame or a circle and four arrows, and follows it.
class HUDButtonTutorialPointerV2 : public engine::Component {
 public:
  // Marks the widget. If `isFreeAround` is false, shows only two arrows, because there are texts to the right of the
  // widget and below it.
  void SetPointer(engine::UiRect& btnWidget, bool circle, bool isFreeAround = true);
  void DisablePointer();

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<HUDButtonTutorialPointerV2>& is);

 private:
  void SetArrowsState(bool state);

  engine::Ref<engine::UiRect> _pointerWidget;
  engine::Ref<engine::SceneObject> _circle, _weaponFrame;  // children of `_pointerWidget`
  engine::Ref<TutorialArrow> _leftArrow, _topArrow, _rightArrow, _bottomArrow;
  engine::Ref<engine::UiRect> _target;
};
