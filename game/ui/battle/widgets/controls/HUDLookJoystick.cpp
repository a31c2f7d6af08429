/*
 * Turns the movement of one finger into view rotation. OnFrame binds to the first live touch from
 * the right half, ignores other fingers until that one is gone, and scales its pixel delta by
 * DegreesPerPixel.
 */
#include "game/ui/battle/widgets/controls/HUDLookJoystick.h"

#include "engine/render/Renderer.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/hud/EnhancedTouchController.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLookJoystick) {
  is.Base<OnScreenControl>();
}

void HUDLookJoystick::OnFrame() {
  for (const Touch& touch : EnhancedTouchController::Instance().ActiveTouchesArray()) {
    if (touch.startPosition.x <= Renderer::Width() * 0.5f || (_touchID != -1 && touch.id != _touchID)) continue;
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) continue;
    _touchID = touch.id;
    if (touch.phase != TouchPhase::Began) SendValueToControl(touch.delta * DegreesPerPixel());
    return;
  }
  _touchID = -1;
}

Vec2 HUDLookJoystick::DegreesPerPixel() const {
  using Options = OptionsManager;
  const float sensitivity =
      UseSniperTouchSens ? Options::FinalTouchscreenSniperSens() : Options::FinalTouchscreenSens();
  // On a screen 960 pixels wide the factor is 2, so a swipe of 10 pixels turns as far as 20 pixels
  // would at 1920.
  const Vec2 resScaleFactor{1920.0f / Renderer::Width(), 1080.0f / Renderer::Height()};
  const Vec2 inversion{Options::InvertX() ? -1.0f : 1.0f, Options::InvertY() ? -1.0f : 1.0f};
  return resScaleFactor * inversion * (sensitivity * DELTA_T);
}
