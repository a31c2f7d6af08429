#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/input/cursor/ICursorController.h"

// This folder has the cursor: the mouse's, and the one that a stick moves.

// The game's one way to the cursor. It holds the platform's controller, which works while the manager is enabled.
class CursorControllerManager : public SceneSingleton<CursorControllerManager>, public ICursorController {
 public:
  bool IsCursorEnabled() const override { return _cursorCtrl && _cursorCtrl->IsCursorEnabled(); }
  bool DoesSupportSoftwareCursor() const override { return _cursorCtrl && _cursorCtrl->DoesSupportSoftwareCursor(); }
  bool DoesSupportSystemCursor() const override { return _cursorCtrl && _cursorCtrl->DoesSupportSystemCursor(); }
  bool IsSystemCursorLocked() const override { return _cursorCtrl && _cursorCtrl->IsSystemCursorLocked(); }

  void Enable() override;  // these two only complain: see SetEnabled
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
