#include "game/input/cursor/CursorController.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Image.h"
#include "game/input/cursor/VirtualCursorController.h"

using namespace engine;

ENGINE_DESCRIBE(CursorController) {
  using C = CursorController;
  is.Fields<&C::_virtualCursorCtrl, &C::_cursorGraphic, &C::_secWaitBeforeHideSoftwareCursorOnIdle>();
}

void CursorController::OnCreate() {
  Log::Info("[CursorController.Init]");
  _systemMouseDelta = Input::Mouse().Find("delta");
  _virtualCursorCtrl->Init();
  DisableSoftwareCursor();
  ShowCursor();
}

void CursorController::OnDestroy() {
  _capturedMouse.UnlockCursor();
  Devices::ShowCursor(true);
  FocusNavigation::SetGamepadPointing(false);
}

void CursorController::Enable() {
  Input::OnAfterUpdate.Remove(this, &CursorController::ProcessCursor);
  Input::OnAfterUpdate.Add(this, &CursorController::ProcessCursor);
  Input::OnDeviceChange.Remove(this, &CursorController::OnDeviceChange);
  Input::OnDeviceChange.Add(this, &CursorController::OnDeviceChange);
  if (_isCursorEnabled) _virtualCursorCtrl->Enable();
  UpdateConfiguration();
}

void CursorController::Disable() {
  Input::OnAfterUpdate.RemoveReceiver(*this);
  Input::OnDeviceChange.RemoveReceiver(*this);
  if (_virtualCursorCtrl) _virtualCursorCtrl->Clean();
  if (_cursorGraphic) GiveBackToMouse();
}

void CursorController::SetAsLastSibling() {
  Owner().SetAsLastSibling();
}

void CursorController::ShowCursor() {
  _isCursorEnabled = true;
  _capturedMouse.UnlockCursor();
  _virtualCursorCtrl->Enable();
  GiveBackToMouse();
}

void CursorController::HideCursor() {
  _isCursorEnabled = false;
  GiveBackToMouse();
  _capturedMouse.LockCursor();
  _virtualCursorCtrl->Disable();
}

void CursorController::OnFocus(bool hasFocus) {
  if (hasFocus) _capturedMouse.OnWindowFocusGained();
}

void CursorController::OnDeviceChange(InputDevice& device, DeviceChange change) {
  if (&device != &Input::Gamepad()) return;
  Log::Info("[CursorController.OnDeviceChange] InputDeviceChange={0}, InputDevice={1}", change, device.Layout().name);
  UpdateConfiguration();
}

void CursorController::UpdateConfiguration() {
  _virtualCursorCtrl->UpdateConfiguration();
  if (DoesSupportSoftwareCursor()) return Log::Info("[CursorController.UpdateConfiguration] Found gamepad");
  Log::Info("[CursorController.UpdateConfiguration] Has no any gamepad!");
  GiveBackToMouse();
}

void CursorController::ProcessCursor() {
  if (!_isCursorEnabled) return;
  if (!Devices::IsCursorShown() && _systemMouseDelta.Read() != Vec2{}) {
    // The mouse continues from the position where the stick left the pointer.
    Devices::MoveMouse(_virtualCursorCtrl->CurrentPosition);
    return GiveBackToMouse();
  }
  if (!_virtualCursorCtrl->IsVirtualMouseActive()) return;
  // The stick continues from the mouse's position, if the mouse has ever been in the window.
  const Vec2 mouse = Devices::MousePosition();
  if (Devices::IsCursorShown() && mouse != Vec2{}) _virtualCursorCtrl->CurrentPosition = mouse;

  if (_virtualCursorCtrl->ProcessPosition()) {
    ShowSoftwareCursor();
  } else if (FocusNavigation::IsShown()) {
    DisableSoftwareCursor();
  } else {
    CountIdleTime();
  }
  _virtualCursorCtrl->ProcessScroll();
}

void CursorController::GiveBackToMouse() {
  DisableSoftwareCursor();
  Devices::ShowCursor(_isCursorEnabled);
}

void CursorController::ShowSoftwareCursor() {
  _secLeftToHideSoftwareCursor = _secWaitBeforeHideSoftwareCursorOnIdle;
  _hideSoftwareCursorWithAlphaRoutine.Stop();
  if (Devices::IsCursorShown()) Devices::ShowCursor(false);
  FocusNavigation::SetGamepadPointing(true);
  _cursorGraphic->SetEnabled(true);
  _cursorGraphic->SetAlpha(1);
  UiRect& rect = _cursorGraphic->Rectangle();
  rect.SetAnchoredPosition(rect.ParentRect()->ScreenToLocal(_virtualCursorCtrl->CurrentPosition));
}

void CursorController::CountIdleTime() {
  if (!_cursorGraphic->IsEnabled() || _hideSoftwareCursorWithAlphaRoutine.IsRunning()) return;
  // A player who scrolls or holds a button is not idle.
  if (Devices::MouseWheel() != Vec2{} || Devices::IsMouseDown(MouseButton::Left)) return ShowSoftwareCursor();
  _secLeftToHideSoftwareCursor -= Time::UnscaledDelta();
  if (_secLeftToHideSoftwareCursor < 0)
    _hideSoftwareCursorWithAlphaRoutine = StartRoutine(HideSoftwareCursorWithAlpha());
}

Routine CursorController::HideSoftwareCursorWithAlpha() {
  for (int percent = 100; percent >= 0; --percent) {
    _cursorGraphic->SetAlpha(percent / 100.0f);
    co_await NextFrame();
  }
  DisableSoftwareCursor();
}

void CursorController::DisableSoftwareCursor() {
  _hideSoftwareCursorWithAlphaRoutine.Stop();
  _cursorGraphic->SetEnabled(false);
  FocusNavigation::SetGamepadPointing(false);
}
