/*
 * Opens a hover next to an item and closes it with the next left click, the back action or when
 * the controller is enabled again. `_pressed` tells an opening click from a closing one: opening
 * sets it, and each left click flips it.
 */
#include "game/uikit/views/UIHoverControllerV2.h"

#include "engine/ui/UiRect.h"

using namespace engine;

ENGINE_DESCRIBE(UIHover) {}

void UIHover::Enable() {
  if (SetState(true)) OnHoverEnabled();
}

void UIHover::Disable() {
  if (SetState(false)) OnHoverDisabled();
}

bool UIHover::SetState(bool state) {
  // Reports no change if the state is already right, so OnHoverEnabled and OnHoverDisabled run
  // once per actual change.
  if (Owner().IsActive() == state) return false;
  Owner().SetActive(state);
  return true;
}

ENGINE_DESCRIBE(UIHoverControllerV2) {
  is.Fields<&UIHoverControllerV2::_hover>();
  is.Methods<&UIHoverControllerV2::ShowHover>();
}

void UIHoverControllerV2::OnEnable() {
  _pressed = false;
  _hover->Disable();  // it may have been open when its window was hidden
  Pointer::OnLeftClick.Add(this, &UIHoverControllerV2::OnLeftClick);
}

void UIHoverControllerV2::OnDisable() {
  Pointer::OnLeftClick.Remove(this, &UIHoverControllerV2::OnLeftClick);
}

void UIHoverControllerV2::ShowHoverFor(SceneObject&) {
  _pressed = true;
  _hover->Enable();
}

void UIHoverControllerV2::ShowHoverAbove(SceneObject& item, const UiRect& within) {
  ShowHoverFor(item);
  UiRect& hover = UiRect::Of(_hover->Owner());
  // The layout must be rebuilt after the hover is enabled and before it is measured, otherwise the
  // limits below could use an old size.
  hover.RebuildLayout();
  const Rect place = UiRect::Of(item).ScreenRect(), own = hover.ScreenRect(), area = within.ScreenRect();
  // With a right edge of 1000 and a hover 200 wide, x is at most 890.
  const float x = std::min(place.Center().x, area.x + area.width - own.width * 0.55f);
  const float y = std::min(place.y + place.height, area.y + area.height - own.height);
  hover.Owner().SetPosition({x, y, 0});
}

bool UIHoverControllerV2::OnBack() {
  // Must be read before Disable, which would make the result false every time.
  const bool isOpen = _hover->Owner().IsActive();
  _pressed = false;
  _hover->Disable();
  return isOpen;
}

void UIHoverControllerV2::OnLeftClick() {
  // The opening click has to arrive here before ShowHoverFor sets the flag. In the reverse order,
  // the same click would flip it back to false and hide the hover.
  _pressed = !_pressed;
  if (!_pressed) HideHover(_hover->Owner());
}
