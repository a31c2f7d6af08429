#include "game/ui/battle/widgets/KeyCap.h"

#include "engine/input/Devices.h"
#include "game/ui/battle/widgets/ControlHints.h"

using namespace engine;

ENGINE_DESCRIBE(TouchScreenSwitch) {
  is.Fields<&TouchScreenSwitch::_withTouch, &TouchScreenSwitch::_withoutTouch>();
}
ENGINE_DESCRIBE(KeyCap) {
  is.Fields<&KeyCap::_action, &KeyCap::_look>();
}

void TouchScreenSwitch::OnFrame() {
  Show(Devices::HasTouchScreen());
}

void TouchScreenSwitch::Show(bool hasTouch) {
  for (const Ref<SceneObject>& object : _withTouch) {
    if (object) object->SetActive(hasTouch);
  }
  for (const Ref<SceneObject>& object : _withoutTouch) {
    if (object) object->SetActive(!hasTouch);
  }
}

void KeyCap::SetAction(std::string mapAndAction) {
  _action = std::move(mapAndAction);
  _isForGamepad = false;
  Owner().SetActive(Show());
}

void KeyCap::OnFrame() {
  const bool isForGamepad = Devices::HasGamepad() && ControlHints::SchemeInUse() == "Gamepad";
  if (std::exchange(_isForGamepad, isForGamepad) != isForGamepad) _look->Owner().SetActive(Show());
}

// False when the device does not work the action.
bool KeyCap::Show() {
  const std::vector<ControlLook> looks = ControlHints::LooksOf(_action, _isForGamepad ? "Gamepad" : "Keyboards");
  if (!looks.empty()) _look->Fill(looks.front());
  return !looks.empty();
}
