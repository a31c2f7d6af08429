#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class SceneObject;
class Selectable;
class UiRect;

// What a finger or the mouse does to a widget. Positions are pixels from the screen's lower left, as the positions of
// objects below a canvas are.
struct PointerEvent {
  int id = -1;  // the touch's number; -1: the mouse
  Vec2 position, delta, pressPosition;
  Vec2 scroll;                     // of the wheel
  SceneObject* target = nullptr;   // the topmost object under the pointer
  SceneObject* pressed = nullptr;  // the object that was under it when it went down
};

// A component that wants to hear of the pointer derives from the matching class. An event goes to the object under the
// pointer, or to its nearest parent with a component that takes this kind.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}  // also when the pointer has left meanwhile
};
class ClickHandler {
 public:
  virtual ~ClickHandler() = default;
  virtual void OnPointerClick(const PointerEvent&) = 0;  // down and up on the same object, without a drag
};
class HoverHandler {
 public:
  virtual ~HoverHandler() = default;
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
};
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  virtual void OnMayDrag(const PointerEvent&) {}  // the pointer went down here; a drag begins when it moves
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) = 0;  // in every frame in which the pointer moved
  virtual void OnEndDrag(const PointerEvent&) {}
};
class ScrollHandler {
 public:
  virtual ~ScrollHandler() = default;
  virtual void OnScroll(const PointerEvent&) = 0;
};
// The back key: escape, or the gamepad's east button. The topmost handler is asked first; true ends the search.
class BackHandler {
 public:
  virtual ~BackHandler() = default;
  virtual bool OnBack() = 0;
};

// Where the player's hand is on the screen. Widgets hear of it once a frame, before the other components' frame.
class Pointer {
 public:
  static SceneObject* ObjectAt(Vec2 screenPoint);  // the topmost widget that takes the pointer
  static bool IsOverUi();                          // the mouse or a finger that is down
  static SceneObject* Hovered();

  // The control that takes the keyboard.
  static Selectable* Focused();
  static void SetFocus(Selectable* control);

  static Event<> OnCancel;     // the back key, when no BackHandler took it
  static Event<> OnLeftClick;  // the left button or a finger went down, wherever

 private:
  friend class Canvas;
  static void Update();
  // Whether this rectangle and those above it let the pointer through to what lies below them.
  static bool IsReached(const UiRect* rect, Vec2 point);
};

}  // namespace engine
