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

// One step on the panel of progress.
class TutorialStepView : public engine::Component {
 public:
  void Fill(int tutorialStep);
  void SetState(bool done);
  static void Describe(engine::ClassBuilder<TutorialStepView>& is);

 private:
  engine::Ref<engine::SceneObject> _doneState, _notDoneState;
  engine::Ref<engine::Text> _tutorialStep;
};

// How far the pupil has come.
class TutorialProgressUIPanel : public engine::Component {
 public:
  void Init(int count);
  void Fill(int lastDoneStep);  // so many are done
  static void Describe(engine::ClassBuilder<TutorialProgressUIPanel>& is);

 private:
  engine::ListOf<TutorialStepView> _itemsGrid;
  std::vector<engine::Ref<TutorialStepView>> _stepsViews;
};

// An arrow that runs towards a widget's edge.
class TutorialArrow : public engine::Component {
 public:
  // One edge of a widget, in pixels of the screen. Corners count from the lower left, clockwise.
  struct Line {
    engine::Vec3 Point1, Point2, Center;
    engine::Vec2 Normal;  // where the arrow comes from
    engine::Ref<engine::UiRect> UIWidget;
    int WorldCornerIndex1 = 0, WorldCornerIndex2 = 0;

    void Calculate();  // a widget that is gone keeps its last place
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

// Frames or circles a widget of the battle's display, between four arrows. It stays with it while that moves.
class HUDButtonTutorialPointerV2 : public engine::Component {
 public:
  // Only two arrows come where something is written to the button's right and below it.
  void SetPointer(engine::UiRect& btnWidget, bool circle, bool isFreeAround = true);
  void DisablePointer();

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<HUDButtonTutorialPointerV2>& is);

 private:
  void SetArrowsState(bool state);

  engine::Ref<engine::UiRect> _pointerWidget;
  engine::Ref<engine::SceneObject> _circle, _weaponFrame;  // in it
  engine::Ref<TutorialArrow> _leftArrow, _topArrow, _rightArrow, _bottomArrow;
  engine::Ref<engine::UiRect> _target;
};
