#pragma once

#include "engine/input/OnScreenControl.h"

// Turns the view with a finger that came down in the screen's right half, on a button or not. A swipe across the screen
// turns it as far on any screen.
class HUDLookJoystick : public engine::OnScreenControl {
 public:
  static constexpr float DELTA_T = 0.24286446f;  // degrees for a pixel of 1920 by 1080

  bool UseSniperTouchSens = false;

  engine::Vec2 DegreesAPixel() const;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDLookJoystick>& is);

 private:
  int _touchID = -1;
};
