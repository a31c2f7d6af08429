#include "game/ui/battle/widgets/KeyCap.h"

#include "engine/input/Devices.h"
#include "engine/input/InputActionAsset.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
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

std::string KeyCap::KeyOf(std::string_view mapAndAction) {
  constexpr std::string_view kKeyboard = "<Keyboard>/";
  static const auto keys = [] {
    std::map<std::string, std::string, std::less<>> found;
    InputActionAsset controls("PlayerInputActions");
    for (InputActionMap& map : controls.Maps()) {
      for (const InputAction& action : map.Actions()) {
        for (const InputBinding& binding : action.Bindings()) {
          if (binding.parts.size() != 1 || !binding.parts[0].path.starts_with("<Keyboard>/")) continue;
          found.emplace(map.Name() + "/" + action.Name(), binding.parts[0].path);
        }
      }
    }
    return found;
  }();
  const auto found = keys.find(mapAndAction);
  if (found == keys.end()) return {};
  const std::string key = found->second.substr(kKeyboard.size());
  return ToUpper(key == "space" ? Localisation::Translate("HUD/keySpace") : key);
}

void KeyCap::SetAction(std::string mapAndAction) {
  _action = std::move(mapAndAction);
  const std::string key = KeyOf(_action);
  _isForGamepad = false;
  _look->Fill({key, ""});
  Owner().SetActive(!key.empty());
}

void KeyCap::OnFrame() {
  const bool isForGamepad = Devices::HasGamepad() && ControlHints::SchemeInUse() == "Gamepad";
  if (std::exchange(_isForGamepad, isForGamepad) == isForGamepad) return;
  const std::vector<ControlLook> looks =
      isForGamepad ? ControlHints::LooksOf(_action, "Gamepad") : std::vector{ControlLook{KeyOf(_action), ""}};
  _look->Owner().SetActive(!looks.empty());
  if (!looks.empty()) _look->Fill(looks.front());
}
