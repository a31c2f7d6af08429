#pragma once

#include <optional>

#include "engine/input/InputActionAsset.h"
#include "engine/scene/SceneObject.h"

// Drives the virtual mouse with a gamepad: one stick moves it, two buttons click, the other stick scrolls
// (assets/Input/CursorInputActions.txt).
class VirtualCursorController : public engine::Component {
 public:
  static constexpr float GAMEPAD_CURSOR_STICK_DEAD_ZONE = 0.2f, GAMEPAD_SCROLL_STICK_DEAD_ZONE = 0.2f;

  void Init();
  void UpdateConfiguration();  // call it when a gamepad is connected or removed
  void Enable();
  void Disable();
  void Clean();
  bool IsVirtualMouseActive() const { return _isVirtualMouseActive; }

  // Call both once after each input update, while the virtual mouse is active.
  bool ProcessPosition();  // returns whether the stick moves the cursor
  void ProcessScroll();

  engine::Vec2 CurrentPosition;  // pixels

  static void Describe(engine::ClassBuilder<VirtualCursorController>& is);

 private:
  struct Controls {
    Controls();
    engine::InputActionAsset asset{"CursorInputActions"};
    engine::InputActionMap& map = asset.Map("Cursor");
    engine::InputAction &stick = map.Action("Stick"), &scrollWheel = map.Action("ScrollWheel");
    engine::InputControl position, delta, scroll;
  };

  void LinkButton(const char* action, const char* button);

  float _cursorSpeed = 800;  // pixels per second on a screen that is 1920 pixels wide
  float _scrollSpeed = 200;  // scroll units per 1/60 second; a notch of a mouse wheel is 120 units
  std::optional<Controls> _controls;
  std::optional<double> _lastTime;  // time of the last move; empty while the stick is at rest
  bool _isEnabled = false, _isVirtualMouseActive = false;
};
