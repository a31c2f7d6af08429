#include "game/input/cursor/MouseController.h"

#include "engine/input/Devices.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"

using namespace engine;

void MouseController::LockCursor() {
  if (std::exchange(_isPointerCaptured, true)) return;
  _lastSystemMousePos = Devices::MousePosition();
  // The position of a mouse that has not moved yet is unknown.
  if (_lastSystemMousePos == Vec2{}) _lastSystemMousePos = {Renderer::Width() / 2.0f, Renderer::Height() / 2.0f};
  Devices::LockMouse(true);
}

void MouseController::UnlockCursor() {
  if (!std::exchange(_isPointerCaptured, false)) return;
  Devices::LockMouse(false);
  // The window may have become smaller, for example because the player has left the full screen.
  const Vec2 size{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
  const bool isInWindow = _lastSystemMousePos.x < size.x && _lastSystemMousePos.y <= size.y;
  Devices::MoveMouse(isInWindow ? _lastSystemMousePos : size / 2);
  Input::Mouse().Reset();
}

void MouseController::OnWindowFocusGained() const {
  if (_isPointerCaptured) Devices::LockMouse(true);
}
