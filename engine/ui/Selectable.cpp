#include "engine/ui/Selectable.h"

#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Theme.h"

namespace engine {

ENGINE_DESCRIBE(StateColors) {
  is.Fields<&StateColors::normal, &StateColors::hovered, &StateColors::pressed, &StateColors::focused,
            &StateColors::disabled>();
}
ENGINE_DESCRIBE(Selectable) {
  is.Fields<&Selectable::_isInteractable, &Selectable::_takesFocus, &Selectable::_isDefault, &Selectable::_target,
            &Selectable::_colors>();
}

void Selectable::OnEnable() {
  Rectangle()._selectable = this;
  _isShown = false;
}

void Selectable::OnDisable() {
  UiRect* const rect = UiRect::Find(Owner());
  if (rect && rect->_selectable == this) rect->_selectable = nullptr;
  _isHovered = _isPressed = false;
  if (IsFocused()) Pointer::SetFocus(nullptr);
}

bool Selectable::IsUsable() const {
  if (!_isInteractable || !IsActiveAndEnabled()) return false;
  for (const UiRect* rect = &Rectangle(); rect; rect = rect->ParentRect()) {
    if (rect->_group && !rect->_group->IsInteractable()) return false;
  }
  return true;
}

void Selectable::OnPointerDown(const PointerEvent&) {
  _isPressed = true;
}
void Selectable::OnPointerUp(const PointerEvent&) {
  _isPressed = false;
}
void Selectable::OnPointerEnter(const PointerEvent&) {
  _isHovered = true;
  if (IsUsable()) Theme::OnSound("hover", *this);
}
void Selectable::OnPointerExit(const PointerEvent&) {
  _isHovered = false;
}

float Selectable::Show(bool isUsable) {
  const Color& wanted = !isUsable || !_isInteractable ? _colors.disabled
                        : _isPressed                  ? _colors.pressed
                        : _isHovered                  ? _colors.hovered
                        : IsFocused()                 ? _colors.focused
                                                      : _colors.normal;
  if (wanted != _tint || !_isShown) {
    // Exponential smoothing: fast at first, then slower.
    const float step = 3 * Time::UnscaledDelta() / std::max(Theme::Current().fadeSeconds, 1e-3f);
    const auto move = [&](float& part, float to) {
      part = !_isShown || std::abs(to - part) < 0.01f ? to : Lerp(part, to, step);
    };
    move(_tint.r, wanted.r);
    move(_tint.g, wanted.g);
    move(_tint.b, wanted.b);
    move(_tint.a, wanted.a);
    _isShown = true;
    if (Graphic* target = Target()) target->_stateTint = _tint.WithAlpha(1);
  }
  return _tint.a;
}

}  // namespace engine
