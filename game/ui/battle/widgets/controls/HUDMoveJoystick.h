#pragma once

#include "engine/input/OnScreenControl.h"

// This folder has the touch controls of the HUD, and the displays of weapon, gear and killstreaks.

namespace engine {
class Image;
class UiRect;
struct Touch;
}  // namespace engine

// The movement stick for touch screens. It follows a finger that started in the left half of the screen, and sends a
// vector with a length of at most 1. If the option UseFloatingJoy is on, the stick moves to the start of the touch.
class HUDMoveJoystick : public engine::OnScreenControl {
 public:
  void OnCreate() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDMoveJoystick>& is);

 private:
  void Follow(const engine::Touch& touch);
  void SetJoystickPosition(engine::Vec2 screenPos);
  void ResetStickPosition();

  engine::Ref<engine::UiRect> _joyRectContainer;
  engine::Ref<engine::Image> _joystickBack, _stick;  // `_stick` rests in the centre of `_joystickBack`
  engine::Vec2 _defaultJoyAnchoredPos;
  int _touchID = -1;
  bool _detectTouchMoveIfOverUIElement = false;  // the touch started on free space, and may now move over buttons
};
