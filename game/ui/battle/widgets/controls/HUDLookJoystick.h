#pragma once

#include "engine/input/OnScreenControl.h"

// Turns the view with a finger that started in the right half of the screen, even on a button. A swipe over the same
// fraction of the screen turns the view by the same angle on all screens.
class HUDLookJoystick : public engine::OnScreenControl {
 public:
  static constexpr float DELTA_T = 0.24286446f;  // degrees per pixel on a screen of 1920 x 1080

  bool UseSniperTouchSens = false;

  engine::Vec2 DegreesPerPixel() const;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDLookJoystick>& is);

 private:
  int _touchID = -1;
};
