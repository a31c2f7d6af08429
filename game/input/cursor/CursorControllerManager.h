#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/input/cursor/ICursorController.h"

// This folder controls the cursor, which a mouse or a gamepad's stick moves.

// Gives the rest of the game access to the cursor. Forwards all calls to the platform's controller, which works while
// this component is enabled.
class CursorControllerManager : public SceneSingleton<CursorControllerManager>, public ICursorController {
 public:
  bool IsCursorEnabled() const override { return _cursorCtrl && _cursorCtrl->IsCursorEnabled(); }
  bool DoesSupportSoftwareCursor() const override { return _cursorCtrl && _cursorCtrl->DoesSupportSoftwareCursor(); }
  bool DoesSupportSystemCursor() const override { return _cursorCtrl && _cursorCtrl->DoesSupportSystemCursor(); }
  bool IsSystemCursorLocked() const override { return _cursorCtrl && _cursorCtrl->IsSystemCursorLocked(); }

  void Enable() override;  // Enable and Disable only log an error; use SetEnabled
  void Disable() override;
  void SetAsLastSibling() override;
  void ShowCursor() override;
  void HideCursor() override;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<ICursorController> _cursorCtrl;
};
