/*
 * Turns a gamepad's sticks and buttons into writes to the controls of the virtual mouse. Init must
 * come first, because it creates the _controls that Enable, Disable and both Process methods
 * dereference. Enabling, disabling and gamepad changes all meet in UpdateConfiguration, which adds
 * or removes the device.
 */
#include "game/input/cursor/VirtualCursorController.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/FocusNavigation.h"

using namespace engine;

namespace {

constexpr float kReferenceWidth = 1920, kScrollUnitsANotch = 120;

Vec2 ScreenSize() {
  return {static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
}

// Maps the range from the dead zone to full deflection to 0..1.
Vec2 BeyondDeadZone(Vec2 stick, float deadZone) {
  // With a dead zone of 0.2, a stick length of 0.6 gives (0.6 - 0.2) / 0.8 = 0.5, so the speed
  // rises from zero instead of jumping at the edge.
  return stick.Normalized() * Clamp((stick.Length() - deadZone) / (1 - deadZone), 0.0f, 1.0f);
}

}  // namespace

ENGINE_DESCRIBE(VirtualCursorController) {
  is.Fields<&VirtualCursorController::_cursorSpeed, &VirtualCursorController::_scrollSpeed>();
}

VirtualCursorController::Controls::Controls()
    : position(Input::VirtualMouse().Find("position")),
      delta(Input::VirtualMouse().Find("delta")),
      scroll(Input::VirtualMouse().Find("scroll")) {}

void VirtualCursorController::Init() {
  Log::Info("[VirtualCursorController.Init]");
  _controls.emplace();
  LinkButton("LeftButton", "leftButton");
  LinkButton("RightButton", "rightButton");
  Enable();
  CurrentPosition = ScreenSize() / 2;
}

// Lets an action press a button of the virtual mouse, but only while the cursor is visible.
void VirtualCursorController::LinkButton(const char* action, const char* button) {
  const InputControl control = Input::VirtualMouse().Find(button);
  _controls->map.Action(action).Started.Add(this, [control] {
    if (FocusNavigation::IsGamepadPointing()) control.Write(1.0f);
  });
  // The release does not check the visibility, so a button pressed before the cursor vanished is
  // still let go.
  _controls->map.Action(action).Canceled.Add(this, [control] { control.Write(0.0f); });
}

void VirtualCursorController::UpdateConfiguration() {
  const bool isActive = _isEnabled && Input::Gamepad().IsAdded();
  // Adds or removes the device only when the state changes, so repeated calls do nothing.
  if (std::exchange(_isVirtualMouseActive, isActive) == isActive) return;
  isActive ? Input::VirtualMouse().Add() : Input::VirtualMouse().Remove();
  Log::Info("[VirtualCursorController.UpdateConfiguration] VirtualMouse has been {0}!",
            isActive ? "enabled" : "disabled");
}

void VirtualCursorController::Enable() {
  _isEnabled = true;
  _controls->map.Enable();
  UpdateConfiguration();
}

void VirtualCursorController::Disable() {
  _isEnabled = false;
  _lastTime.reset();
  _controls->map.Disable();
  UpdateConfiguration();
}

void VirtualCursorController::Clean() {
  if (_isVirtualMouseActive) Log::Info("[VirtualCursorController.Clean] VirtualMouse device has been removed!");
  Disable();
}

bool VirtualCursorController::ProcessPosition() {
  const Vec2 stick = BeyondDeadZone(_controls->stick.ReadValue(), GAMEPAD_CURSOR_STICK_DEAD_ZONE);
  if (stick == Vec2{}) {
    _lastTime.reset();
    return false;
  }
  // The first call after a rest has no last time and gives 0 seconds. Otherwise the whole rest
  // would count as movement, and the cursor would jump.
  const float seconds = static_cast<float>(Input::Now() - _lastTime.value_or(Input::Now()));
  _lastTime = Input::Now();
  const Vec2 screen = ScreenSize();
  // At the default speed, full deflection for 0.01 s on a screen 3840 pixels wide moves 800 * 2 *
  // 0.01 = 16 pixels.
  const Vec2 step = stick * (_cursorSpeed * screen.x / kReferenceWidth * seconds);
  CurrentPosition = {Clamp(CurrentPosition.x + step.x, 0.0f, screen.x),
                     Clamp(CurrentPosition.y + step.y, 0.0f, screen.y)};
  _controls->position.Write(CurrentPosition);
  // The delta is the step before clamping, so it stays nonzero when the cursor is pushed against
  // an edge.
  _controls->delta.Write(step);
  return true;
}

void VirtualCursorController::ProcessScroll() {
  if (!FocusNavigation::IsGamepadPointing()) return;
  const Vec2 stick = BeyondDeadZone(_controls->scrollWheel.ReadValue(), GAMEPAD_SCROLL_STICK_DEAD_ZONE);
  // Full deflection at the default speed gives 200 / 120 * 60 = 100 notches per second, so a frame
  // of 0.01 s writes 1.
  _controls->scroll.Write(stick * (_scrollSpeed / kScrollUnitsANotch * 60 * Time::UnscaledDelta()));
}
