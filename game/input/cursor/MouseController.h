#pragma once

#include "engine/base/Math.h"

// Captures the mouse for a battle and releases it. While it is captured, the system reports only relative movement, and
// the UI ignores the mouse.
class MouseController {
 public:
  bool IsPointerCaptured() const { return _isPointerCaptured; }
  void LockCursor();
  // Returns the cursor to the position where it was captured, and releases all buttons.
  void UnlockCursor();
  // Locks a captured mouse again, because the system may have released it while another window had the focus.
  void OnWindowFocusGained() const;

 private:
  bool _isPointerCaptured = false;
  engine::Vec2 _lastSystemMousePos;
};
