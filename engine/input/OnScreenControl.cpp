#include "engine/input/OnScreenControl.h"

#include "engine/input/Input.h"

namespace engine {

ENGINE_DESCRIBE(OnScreenControl) {
  is.Fields<&OnScreenControl::_controlPath>();
}

void OnScreenControl::SetControlPath(std::string path) {
  if (IsActiveAndEnabled()) OnDisable();
  _controlPath = std::move(path);
  if (IsActiveAndEnabled()) OnEnable();
}

void OnScreenControl::OnEnable() {
  if (_controlPath.empty()) return;
  _control = Input::FindControl(_controlPath);
  if (_control) _control.Device()->Add();
}

void OnScreenControl::OnDisable() {
  const InputControl control = std::exchange(_control, {});
  if (!control) return;
  control.Write(Vec2{});
  control.Device()->Remove();
}

}  // namespace engine
