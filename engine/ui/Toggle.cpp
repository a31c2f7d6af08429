/*
 * Switches on and off, and keeps the toggles of a group exclusive. Clicks and setters pass through
 * Set, which asks the group whether switching off is allowed and then switches off the others.
 * Join reconciles a newcomer with the active toggle, without raising events.
 */
#include "engine/ui/Toggle.h"

#include "engine/ui/Theme.h"

namespace engine {

ENGINE_DESCRIBE(Toggle) {
  is.Base<Selectable>();
  is.Fields<&Toggle::_isOn, &Toggle::_group, &Toggle::_mark>();
}
ENGINE_DESCRIBE(ToggleGroup) {
  is.Fields<&ToggleGroup::_allowsNone>();
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  if (!_group && Owner().Parent()) _group = Owner().Parent()->GetComponent<ToggleGroup>();
  if (_group) _group->Join(*this);
  ShowMark();
}

void Toggle::SetGroup(ToggleGroup* group) {
  if (_group) std::erase(_group->_toggles, this);
  _group = group;
  // An inactive toggle joins later, in OnEnable.
  if (_group && IsActiveAndEnabled()) _group->Join(*this);
}

void Toggle::SetMark(Graphic* mark) {
  _mark = mark;
  ShowMark();
}
void Toggle::ShowMark() {
  if (_mark) _mark->Owner().SetActive(_isOn);
}

void Toggle::SetOn(bool on) {
  Set(on, true);
}
void Toggle::SetOnQuietly(bool on) {
  Set(on, false);
}

void Toggle::Set(bool on, bool raises) {
  if (on && _group) _group->_isStandIn = false;
  if (on == _isOn) return;
  // The active toggle of a group can only be switched off by switching on another.
  if (!on && _group && !_group->_allowsNone && IsActiveAndEnabled() && _group->IsLast(*this)) return;
  // Must precede the loop: the others may only switch off because IsLast finds this one on.
  _isOn = on;
  ShowMark();
  if (on && _group) {
    // Iterates over a copy, because handlers of OnChanged may change the group.
    for (const Ref<Toggle>& other : std::vector(_group->_toggles)) {
      if (other && other != this && other->_isOn) other->Set(false, raises);
    }
  }
  if (raises) OnChanged(on);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsUsable()) return;
  Theme::OnSound("toggle", *this);
  SetOn(!_isOn);
}

void ToggleGroup::Join(Toggle& toggle) {
  if (std::ranges::find(_toggles, &toggle) != _toggles.end()) return;
  std::erase_if(_toggles, [](const Ref<Toggle>& known) { return !known; });
  Toggle* const active = Active();
  _toggles.emplace_back(&toggle);
  if (active && toggle._isOn) {
    (_isStandIn ? *active : toggle).Set(false, false);
    _isStandIn = false;
  } else if (!active) {
    const bool standsIn = !toggle._isOn && !_allowsNone;
    if (standsIn) toggle.Set(true, false);
    // Set has just cleared the flag, so it is stored afterwards.
    _isStandIn = standsIn;
  }
}

bool ToggleGroup::IsLast(const Toggle& toggle) const {
  return std::ranges::none_of(_toggles,
                              [&](const Ref<Toggle>& other) { return other && other != &toggle && other->_isOn; });
}

Toggle* ToggleGroup::Active() const {
  for (const Ref<Toggle>& toggle : _toggles) {
    if (toggle && toggle->_isOn) return toggle.Get();
  }
  return nullptr;
}

}  // namespace engine
