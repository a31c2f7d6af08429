#pragma once

// Decides which pointer the player sees, and whether it is free or captured.
class ICursorController {
 public:
  virtual ~ICursorController() = default;

  virtual bool IsCursorEnabled() const = 0;            // whether the cursor is shown, as in menus and popups
  virtual bool DoesSupportSoftwareCursor() const = 0;  // whether there is a gamepad
  virtual bool DoesSupportSystemCursor() const = 0;    // whether there is a mouse
  virtual bool IsSystemCursorLocked() const = 0;

  virtual void Enable() = 0;
  virtual void Disable() = 0;
  virtual void SetAsLastSibling() = 0;  // draws the gamepad's cursor above the rest of its canvas
  virtual void ShowCursor() = 0;
  virtual void HideCursor() = 0;  // also captures the mouse, which turns the view in a battle
};
