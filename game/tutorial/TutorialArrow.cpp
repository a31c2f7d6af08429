/*
 * Points an animated arrow at one edge of a widget. SetPoint stores the edge in _line, and OnFrame
 * recomputes its position and the ends of the tween each frame, so the arrow follows a widget that
 * moves. Until SetPoint is called, and after Dispose, _line is empty and OnFrame does nothing.
 */
#include "game/tutorial/TutorialArrow.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(TutorialArrow) {
  is.Fields<&TutorialArrow::_sprite, &TutorialArrow::_tween, &TutorialArrow::_wayLength>();
}

void TutorialArrow::Line::Calculate() {
  if (!widget) return;
  const Rect area = widget->ScreenRect();
  // The corner indices refer to this order, so two neighbours name an edge. For x = 100, y = 200,
  // width 40 and height 20, corners 1 and 2 give the centre (120, 220).
  const Vec2 corners[] = {{area.x, area.y},
                          {area.x, area.y + area.height},
                          {area.x + area.width, area.y + area.height},
                          {area.x + area.width, area.y}};
  Point1 = corners[worldCornerIndex1];
  Point2 = corners[worldCornerIndex2];
  Center = Point1 + (Point2 - Point1) * 0.5f;
}

std::string TutorialArrow::Line::ToString() const {
  return Format("[Line] Point1={0}, Point2={1}, Center={2}, Normal={3}, WorldCornerIndex1={4}, WorldCornerIndex2={5}",
                Point1, Point2, Center, Normal, worldCornerIndex1, worldCornerIndex2);
}

void TutorialArrow::SetArrowState(bool state) {
  _sprite->Owner().SetActive(state);
}

void TutorialArrow::SetPoint(UiRect& widget, int worldCornerIndex1, int worldCornerIndex2, Vec2 normal) {
  _line = {.Normal = normal,
           .widget = &widget,
           .worldCornerIndex1 = worldCornerIndex1,
           .worldCornerIndex2 = worldCornerIndex2};
  Rotate(normal);
  // Sets the ends of the tween before it is enabled, so it doesn't start with those of an earlier
  // edge.
  OnFrame();
  _tween->SetEnabled(true);
}

void TutorialArrow::Rotate(Vec2 normal) {
  // The unrotated sprite belongs to the normal (0, -1), which gives 0 degrees; (1, 0) gives 90 and
  // (0, 1) gives 180.
  _sprite->Owner().SetLocalEulerAngles({0, 0, std::atan2(normal.x, -normal.y) * kRadToDeg});
}

void TutorialArrow::CalculateTweenWay() {
  const UiRect* const parent = UiRect::Of(_tween->Owner()).ParentRect();
  if (!_line || !parent) return;
  // The edge is in screen coordinates, but the tween works in those of the parent.
  const Vec2 end = parent->ScreenToLocal(_line->Center);
  // Starts away from the edge and moves to it. The distance is _wayLength only if the normal has
  // length 1.
  _tween->SetFrom(end + _line->Normal * _wayLength);
  _tween->SetTo(end);
}

void TutorialArrow::Dispose() {
  SetArrowState(false);
  _line.reset();
}

void TutorialArrow::OnFrame() {
  if (!_line) return;
  _line->Calculate();
  CalculateTweenWay();
}
