/*
 * Turns one finger into a movement vector and draws the stick accordingly. OnFrame picks the
 * finger and passes it to Follow, which decides between ignoring it, moving the whole joystick
 * under it, or sending a value. When the finger is gone, the joystick returns to the place saved
 * in OnCreate.
 */
#include "game/ui/battle/widgets/controls/HUDMoveJoystick.h"

#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/hud/EnhancedTouchController.h"

using namespace engine;

ENGINE_DESCRIBE(HUDMoveJoystick) {
  is.Base<OnScreenControl>();
  is.Fields<&HUDMoveJoystick::_joyRectContainer, &HUDMoveJoystick::_joystickBack, &HUDMoveJoystick::_stick>();
}

void HUDMoveJoystick::OnCreate() {
  if (_joyRectContainer) _defaultJoyAnchoredPos = _joyRectContainer->AnchoredPosition();
}

void HUDMoveJoystick::OnFrame() {
  for (const Touch& touch : EnhancedTouchController::Instance().ActiveTouchesArray()) {
    if (touch.startPosition.x >= Renderer::Width() * 0.5f) continue;
    if (_touchID == -1) _touchID = touch.id;
    if (touch.id != _touchID || touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) break;
    return Follow(touch);
  }
  // The exchange lets the reset run once after the finger is gone, not in each idle frame.
  if (std::exchange(_touchID, -1) == -1) return;
  _detectTouchMoveIfOverUIElement = false;
  ResetStickPosition();
}

void HUDMoveJoystick::Follow(const Touch& touch) {
  // A finger that starts on a button sends zero until it reaches free space. From then on the flag
  // lets it cross buttons until it is lifted.
  if (!_detectTouchMoveIfOverUIElement && Pointer::ObjectAt(touch.position)) return ResetStickPosition();
  _detectTouchMoveIfOverUIElement = true;
  if (touch.phase != TouchPhase::Began || !OptionsManager::UseFloatingJoy()) return SetJoystickPosition(touch.position);
  const UiRect& back = _joystickBack->Rectangle();
  const Vec2 toFinger = back.ScreenToLocal(touch.position) - back.LocalRect().Center();
  _joyRectContainer->SetAnchoredPosition(_joyRectContainer->AnchoredPosition() + toFinger);
}

void HUDMoveJoystick::SetJoystickPosition(Vec2 screenPos) {
  const UiRect& back = _joystickBack->Rectangle();
  const Vec2 half = back.Size() / 2, local = back.ScreenToLocal(screenPos) - back.LocalRect().Center();
  // With a half size of 100 x 100, a finger 300 right and 400 up gives (3, 4), shortened to (0.6,
  // 0.8); the stick is drawn at (60, 80).
  Vec2 value{local.x / half.x, local.y / half.y};
  if (value.SqrLength() > 1) value = value.Normalized();
  _stick->Rectangle().SetAnchoredPosition(half * value);
  SendValueToControl(value);
}

void HUDMoveJoystick::ResetStickPosition() {
  _joyRectContainer->SetAnchoredPosition(_defaultJoyAnchoredPos);
  _stick->Rectangle().SetAnchoredPosition({});
  SendValueToControl(Vec2{});
}
