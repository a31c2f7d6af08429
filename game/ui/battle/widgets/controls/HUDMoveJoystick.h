#pragma once

#include "engine/input/OnScreenControl.h"

// This folder has what fingers work on the battle's screen, and what shows the weapon and gear that they reach.

namespace engine {
class Image;
class UiRect;
struct Touch;
}  // namespace engine

// The stick under the left thumb. It follows a finger that came down in the screen's left half, and writes a vector of
// at most length 1. With the player's option it floats: it comes to where the finger does.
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
  engine::Ref<engine::Image> _joystickBack, _stick;  // the knob lies in the middle of the back
  engine::Vec2 _defaultJoyAnchoredPos;
  int _touchID = -1;
  bool _detectTouchMoveIfOverUIElement = false;  // the finger has moved the knob, and may now slide over buttons
};
