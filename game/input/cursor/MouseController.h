#pragma once

#include "engine/base/Math.h"

// Captures the mouse for a battle and gives it back. While it is captured the system reports how the hand moves, and no
// screen hears of it.
class MouseController {
 public:
  bool IsPointerCaptured() const { return _isPointerCaptured; }
  void LockCursor();
  // The cursor returns to where it was taken, and no button stays held.
  void UnlockCursor();
  // The system may have freed it while another window was in front.
  void OnWindowFocusGained() const;

 private:
  bool _isPointerCaptured = false;
  engine::Vec2 _lastSystemMousePos;
};
