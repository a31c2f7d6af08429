#include "game/ui/kit/views/UIHoverControllerV2.h"

#include "engine/ui/Pointer.h"
#include "game/core/utils/Utils.h"

using namespace engine;

ENGINE_DESCRIBE(UIHover) {}

void UIHover::Enable() {
  if (Utils::ChangeSceneObjectActiveState(&Owner(), true)) OnEnabled();
}

void UIHover::Disable() {
  if (Utils::ChangeSceneObjectActiveState(&Owner(), false)) OnDisabled();
}

ENGINE_DESCRIBE(UIHoverControllerV2) {
  is.Fields<&UIHoverControllerV2::_hover>();
  is.Methods<&UIHoverControllerV2::ShowHover>();
}

void UIHoverControllerV2::OnEnable() {
  _pressed = false;
  Pointer::OnLeftClick.Add(this, &UIHoverControllerV2::OnLeftClick);
}

void UIHoverControllerV2::OnDisable() {
  Pointer::OnLeftClick.Remove(this, &UIHoverControllerV2::OnLeftClick);
}

void UIHoverControllerV2::ShowHoverFor(SceneObject&) {
  _pressed = true;
  _hover->Enable();
}

void UIHoverControllerV2::OnLeftClick() {
  _pressed = !_pressed;
  if (!_pressed) HideHover(_hover->Owner());
}
