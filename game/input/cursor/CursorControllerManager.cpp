/*
 * Creates the cursor object from a template as a child of its own object and passes calls on to
 * the ICursorController found there. Until OnCreate has stored a controller, the forwarding
 * methods do nothing.
 */
#include "game/input/cursor/CursorControllerManager.h"

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"

using namespace engine;

void CursorControllerManager::OnCreate() {
  if (FrameLoop::IsQuitting()) return Log::Error("[CursorControllerManager.OnCreate] App is quiting...");
  const SceneObject* const cursor = Templates::Instantiate("Input/Cursor", &Owner());
  // If there is no cursor object, _cursorCtrl stays empty, which the forwarding methods check for.
  if (cursor) _cursorCtrl = cursor->GetComponent<ICursorController>();
}

void CursorControllerManager::OnEnable() {
  if (FrameLoop::IsQuitting()) return Log::Error("[CursorControllerManager.OnEnable] App is quiting...");
  if (_cursorCtrl) _cursorCtrl->Enable();
}

void CursorControllerManager::OnDisable() {
  if (_cursorCtrl) _cursorCtrl->Disable();
}

void CursorControllerManager::Enable() {
  // The controller is switched by OnEnable and OnDisable instead, so its state follows this
  // component's.
  Log::Error("[CursorControllerManager.Enable] Method does not implemented!");
}

void CursorControllerManager::Disable() {
  Log::Error("[CursorControllerManager.Disable] Method does not implemented!");
}

void CursorControllerManager::SetAsLastSibling() {
  if (_cursorCtrl) _cursorCtrl->SetAsLastSibling();
}

void CursorControllerManager::ShowCursor() {
  if (_cursorCtrl) _cursorCtrl->ShowCursor();
}

void CursorControllerManager::HideCursor() {
  if (_cursorCtrl) _cursorCtrl->HideCursor();
}
