#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class SceneObject;
class Selectable;
class UiRect;

// An event of the mouse or of a finger. Positions are in pixels from the lower left corner of the screen, like the
// world positions of objects below a canvas.
struct PointerEvent {
  int id = -1;  // id of the touch; -1: the mouse
  Vec2 position, delta, pressPosition;
  Vec2 scroll;                     // mouse wheel movement
  SceneObject* target = nullptr;   // the topmost object under the pointer
  SceneObject* pressed = nullptr;  // the topmost object when the button or finger was pressed
};

// Components derive from the matching classes to receive pointer events. An event is sent to the object under the
// pointer, or to its nearest parent with a handler of this type.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}  // also called if the pointer has left the object
};
class ClickHandler {
 public:
  virtual ~ClickHandler() = default;
  // Called after a press and a release on the same object, without a drag.
  virtual void OnPointerClick(const PointerEvent&) = 0;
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
  // Called when the pointer is pressed on this object; a drag may follow.
  virtual void OnMayDrag(const PointerEvent&) {}
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) = 0;  // called in each frame in which the pointer has moved
  virtual void OnEndDrag(const PointerEvent&) {}
};
class ScrollHandler {
 public:
  virtual ~ScrollHandler() = default;
  virtual void OnScroll(const PointerEvent&) = 0;
};
// Handles the back key (escape or the gamepad's east button). The topmost handler is called first. Returns true if it
// has used the key, which ends the search.
class BackHandler {
 public:
  virtual ~BackHandler() = default;
  virtual bool OnBack() = 0;
};

// Sends the events of mouse and touch to widgets. This happens once a frame, before the OnFrame of components.
class Pointer {
 public:
  static SceneObject* ObjectAt(Vec2 screenPoint);  // the topmost widget that receives pointer events, or null
  static bool IsOverUi();                          // whether the mouse or a pressed finger is over a widget
  static SceneObject* Hovered();

  // The control with the keyboard focus, or null.
  static Selectable* Focused();
  static void SetFocus(Selectable* control);

  static Event<> OnCancel;     // raised for the back key if no BackHandler has used it
  static Event<> OnLeftClick;  // raised when the left button or a finger is pressed anywhere

 private:
  friend class Canvas;
  static void Update();
  // Whether `rect` receives pointer events at this point, and is not excluded by a CanvasGroup or a mask on one of its
  // parents.
  static bool IsReached(const UiRect* rect, Vec2 point);
};

}  // namespace engine
