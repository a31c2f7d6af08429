#pragma once

#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "game/input/cursor/ICursorController.h"
#include "game/input/cursor/MouseController.h"

class VirtualCursorController;
namespace engine {
class Image;
}

// The cursor on a desktop. The mouse uses the system's cursor. For a gamepad, the game draws a cursor, which the stick
// moves. This cursor fades out when idle, and disappears when the player uses the mouse or the focus frame.
class CursorController : public engine::Component, public ICursorController {
 public:
  bool IsCursorEnabled() const override { return _isCursorEnabled; }
  bool DoesSupportSoftwareCursor() const override { return engine::Input::Gamepad().IsAdded(); }
  bool DoesSupportSystemCursor() const override {
    return engine::Input::Mouse().IsAdded() && engine::Device().type != "Handheld";
  }
  bool IsSystemCursorLocked() const override { return _capturedMouse.IsPointerCaptured(); }

  void Enable() override;
  void Disable() override;
  void SetAsLastSibling() override;
  void ShowCursor() override;
  void HideCursor() override;

  void OnCreate() override;
  void OnFocus(bool hasFocus) override;
  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<CursorController>& is);

 private:
  void UpdateConfiguration();
  void OnDeviceChange(engine::InputDevice& device, engine::DeviceChange change);
  void ProcessCursor();
  void GiveBackToMouse();

  void ShowSoftwareCursor();
  void CountIdleTime();
  void DisableSoftwareCursor();
  engine::Routine HideSoftwareCursorWithAlpha();

  engine::Ref<VirtualCursorController> _virtualCursorCtrl;
  engine::Ref<engine::Image> _cursorGraphic;
  float _secWaitBeforeHideSoftwareCursorOnIdle = 3;

  MouseController _capturedMouse;
  engine::InputControl _systemMouseDelta;
  bool _isCursorEnabled = false;
  float _secLeftToHideSoftwareCursor = 0;
  engine::RoutineHandle _hideSoftwareCursorWithAlphaRoutine;
};
