/*
 * Drives the on-screen hints: a list of numbered steps, arrows that slide towards an edge of a
 * widget, and a marker laid over a widget. The marker copies its target's rectangle in
 * OnLateFrame, and an arrow with a line recomputes its edge and tween in OnFrame, so both follow
 * widgets that move or resize. In the progress panel, Init must come before Fill, which updates
 * only the views that Init stored.
 */
#include "game/tutorial/battle/TutorialSigns.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(TutorialStepView) {
  is.Fields<&TutorialStepView::_doneState, &TutorialStepView::_notDoneState, &TutorialStepView::_tutorialStep>();
}
ENGINE_DESCRIBE(TutorialProgressUIPanel) {
  is.Fields<&TutorialProgressUIPanel::_itemsGrid>();
}
ENGINE_DESCRIBE(TutorialArrow) {
  is.Fields<&TutorialArrow::_sprite, &TutorialArrow::_tween, &TutorialArrow::_wayLength>();
}
ENGINE_DESCRIBE(HUDButtonTutorialPointerV2) {
  using Self = HUDButtonTutorialPointerV2;
  is.Fields<&Self::_pointerWidget, &Self::_leftArrow, &Self::_topArrow, &Self::_rightArrow, &Self::_bottomArrow,
            &Self::_circle, &Self::_weaponFrame>();
}

// --- The progress panel

void TutorialStepView::Fill(int tutorialStep) {
  _tutorialStep->SetText(ToText(tutorialStep));
}

void TutorialStepView::SetState(bool done) {
  _doneState->SetActive(done);
  _notDoneState->SetActive(!done);
}

void TutorialProgressUIPanel::Init(int count) {
  // Without this, a second Init would leave the old views in front of the new ones, and Fill would
  // count them as the first steps.
  _stepsViews.clear();
  FillList(_itemsGrid, count, [this](int index, TutorialStepView& step) {
    step.Fill(index + 1);
    _stepsViews.emplace_back(&step);
  });
}

void TutorialProgressUIPanel::Fill(int lastDoneStep) {
  // With `lastDoneStep` 2, indexes 0 and 1 are done and the rest are not. 0 marks none, and a
  // number above the count marks all.
  for (int index = 0; const Ref<TutorialStepView>& step : _stepsViews) step->SetState(index++ < lastDoneStep);
}

// --- Arrows

void TutorialArrow::Line::Calculate() {
  if (!UIWidget) return;
  const Rect area = UIWidget->ScreenRect();
  // Corners 0 and 1 lie on the left, 0 and 3 at the bottom. For an area at (100, 50) that is 40
  // wide and 20 high, corner 2 is (140, 70).
  const auto corner = [&](int index) {
    return Vec3{index < 2 ? area.x : area.x + area.width, index % 3 == 0 ? area.y : area.y + area.height, 0};
  };
  Point1 = corner(WorldCornerIndex1);
  Point2 = corner(WorldCornerIndex2);
  Center = (Point1 + Point2) / 2;
}

std::string TutorialArrow::Line::ToString() const {
  return Format(
      "[Line] Point1={0}, Point2={1}, Center={2}, Normal={3}, WorldCornerIndex1={4}, WorldCornerIndex2={5}, "
      "UIWidget={6}",
      Point1, Point2, Center, Normal, WorldCornerIndex1, WorldCornerIndex2, UIWidget ? UIWidget->Owner().Name() : "");
}

void TutorialArrow::SetArrowState(bool state) {
  _sprite->Owner().SetActive(state);
}

void TutorialArrow::SetPoint(UiRect& widget, int worldCornerIndex1, int worldCornerIndex2, Vec2 normal) {
  _line = Line{.Normal = normal,
               .UIWidget = &widget,
               .WorldCornerIndex1 = worldCornerIndex1,
               .WorldCornerIndex2 = worldCornerIndex2};
  // Must come before CalculateTweenWay, which reads the Center computed here.
  _line->Calculate();
  Rotate(normal);
  CalculateTweenWay();
  _tween->SetEnabled(true);
}

void TutorialArrow::Rotate(Vec2 normal) {
  // An unrotated sprite fits an arrow that comes from below: normal (0, -1) gives 0 degrees, (1,
  // 0) gives 90 and (0, 1) gives 180.
  _sprite->Owner().SetLocalEulerAngles({0, 0, std::atan2(normal.x, -normal.y) * kRadToDeg});
}

void TutorialArrow::CalculateTweenWay() {
  const Vec2 edge{_line->Center.x, _line->Center.y};
  // With Center (120, 70), normal (0, 1) and a way of 10, the arrow slides from (120, 80) to (120,
  // 70). The normal should have length 1, or the way is scaled.
  _tween->SetFrom(edge + _line->Normal * _wayLength);
  _tween->SetTo(edge);
}

void TutorialArrow::Dispose() {
  SetArrowState(false);
  // Without a line, OnFrame does nothing until the next SetPoint.
  _line.reset();
}

void TutorialArrow::OnFrame() {
  if (!_line) return;
  _line->Calculate();
  CalculateTweenWay();
}

// --- The pointer

void HUDButtonTutorialPointerV2::SetPointer(UiRect& btnWidget, bool circle, bool isFreeAround) {
  _target = &btnWidget;
  _circle->SetActive(circle);
  _weaponFrame->SetActive(!circle);
  // Places the marker at once instead of waiting for the next late update.
  OnLateFrame();
  SetArrowsState(true);
  _rightArrow->SetArrowState(isFreeAround);
  _bottomArrow->SetArrowState(isFreeAround);
}

void HUDButtonTutorialPointerV2::OnLateFrame() {
  if (!_target) return;
  _pointerWidget->Owner().SetActive(_target->Owner().IsActive());
  const Rect place = _target->ScreenRect();
  // A target 150 pixels wide at scale 1.5 gives a width of 100. The x scale serves both axes, so
  // the scale must be uniform and not 0.
  const Vec2 size = place.Size() / _pointerWidget->Owner().LossyScale().x;  // converts pixels to the widget's units
  _pointerWidget->SetSize({std::trunc(size.x), std::trunc(size.y)});
  _pointerWidget->Owner().SetPosition({place.x + place.width / 2, place.y + place.height / 2, 0});
}

void HUDButtonTutorialPointerV2::DisablePointer() {
  Owner().SetActive(false);
  SetArrowsState(false);
  _target = nullptr;
}

void HUDButtonTutorialPointerV2::SetArrowsState(bool state) {
  for (const Ref<TutorialArrow>* const arrow : {&_leftArrow, &_topArrow, &_rightArrow, &_bottomArrow}) {
    (*arrow)->SetArrowState(state);
  }
}
