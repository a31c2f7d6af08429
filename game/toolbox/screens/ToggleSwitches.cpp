/*
 * Keeps a pair of objects in step with a toggle: the state is applied once at the start and then
 * at each change. The derived class overrides the same virtual method to add a sound and events.
 */
#include "game/toolbox/screens/ToggleSwitches.h"

#include "engine/ui/Theme.h"
#include "engine/ui/Toggle.h"

using namespace engine;

ENGINE_DESCRIBE(LumenUIToggleExtraScript) {
  is.Fields<&LumenUIToggleExtraScript::_toggle, &LumenUIToggleExtraScript::_isOnToggle,
            &LumenUIToggleExtraScript::_isOffToggle>();
}
ENGINE_DESCRIBE(LumenToggleSwitchObject) {
  is.Base<LumenUIToggleExtraScript>();
  is.Fields<&LumenToggleSwitchObject::_sound>();
}

void LumenUIToggleExtraScript::OnStart() {
  if (!_toggle) _toggle = GetComponent<Toggle>();
  if (!_toggle) return;
  // The initial state is applied before subscribing, and also reaches an override in a derived
  // class.
  ToggleValueChanged(_toggle->IsOn());
  _toggle->OnChanged.Add(this, &LumenUIToggleExtraScript::ToggleValueChanged);
}

void LumenUIToggleExtraScript::ToggleValueChanged(bool isOn) {
  _isOnToggle->SetActive(isOn);
  _isOffToggle->SetActive(!isOn);
}

void LumenToggleSwitchObject::ToggleValueChanged(bool isOn) {
  // This has to come before the base call, which activates the object. If it is already active,
  // nothing was switched on and no sound is due.
  if (isOn && !_isOnToggle->IsActiveSelf() && !_sound.empty()) Theme::OnSound(_sound, *this);
  LumenUIToggleExtraScript::ToggleValueChanged(isOn);
  isOn ? ToggleIsOnEvent() : ToggleIsOffEvent();
}
