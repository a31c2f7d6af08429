#pragma once

#include "engine/input/OnScreenControl.h"
#include "engine/ui/Pointer.h"

// A button of the HUD, on an object with an image. It is held while the finger is down. Without `actLikeOnPress`, it is
// instead pressed for one frame when the finger is lifted over it.
class OnScreenButton_Custom : public engine::OnScreenControl, public engine::PressHandler {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<OnScreenButton_Custom>& is);

 private:
  void Release();

  bool _actLikeOnPress = true;
  bool _needToResetInNextFrame = false;
  int _frameToReset = 0;
};
