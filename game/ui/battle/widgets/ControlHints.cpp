#include "game/ui/battle/widgets/ControlHints.h"

#include "engine/input/Devices.h"
#include "engine/input/InputActionAsset.h"
#include "engine/input/NativeDevices.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/input/battle/BaseBattleInputController.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(ControlHint) {
  is.Fields<&ControlHint::_cap, &ControlHint::_letter, &ControlHint::_sign>();
}
ENGINE_DESCRIBE(ControlHints) {
  is.Fields<&ControlHints::_action, &ControlHints::_hints>();
}

namespace {

// The letter or icon for each control, by the start of the control's path. The first match is used, so longer paths
// must come first.
const struct {
  std::string_view path;
  const char *letter, *sign;
} kLooks[] = {{"<Mouse>/delta", "", "MouseMove"},        {"<Mouse>/leftButton", "", "MouseLeft"},
              {"<Mouse>/rightButton", "", "MouseRight"}, {"<Mouse>/scroll", "", "MouseWheel"},
              {"<Gamepad>/leftStickPress", "L3", ""},    {"<Gamepad>/rightStickPress", "R3", ""},
              {"<Gamepad>/leftStick", "", "StickLeft"},  {"<Gamepad>/rightStick", "", "StickRight"},
              {"<Gamepad>/leftTrigger", "LT", ""},       {"<Gamepad>/rightTrigger", "RT", ""},
              {"<Gamepad>/leftShoulder", "LB", ""},      {"<Gamepad>/rightShoulder", "RB", ""},
              {"<Gamepad>/buttonNorth", "", "PadNorth"}, {"<Gamepad>/buttonSouth", "", "PadSouth"},
              {"<Gamepad>/buttonEast", "", "PadEast"},   {"<Gamepad>/buttonWest", "", "PadWest"},
              {"<Gamepad>/dpad/left", "", "DpadLeft"},   {"<Gamepad>/dpad/right", "", "DpadRight"},
              {"<Gamepad>/dpad/up", "", "DpadUp"},       {"<Gamepad>/dpad/down", "", "DpadDown"},
              {"<Gamepad>/select", "SELECT", ""},        {"<Keyboard>/leftShift", "SHIFT", ""}};

ControlIcon IconOf(std::string_view path) {
  for (const auto& look : kLooks) {
    if (path.starts_with(look.path)) return {look.letter, look.sign};
  }
  const std::string key(path.substr(path.find('/') + 1));
  if (key.size() == 1) return {std::string(1, NativeDevices::LabelOf(key.front())), ""};
  if (key == "space") return {ToUpper(Localisation::Translate("HUD/keySpace")), ""};
  if (key == "leftCtrl") return {ToUpper(Localisation::Translate("HUD/keyCtrl")), ""};
  return {ToUpper(key), ""};
}

std::vector<ControlIcon> IconsOf(const InputBinding& binding) {
  if (binding.composite == InputBinding::Composite::WithModifier) {
    return {{IconOf(binding.parts.at(0).path).letter + "+" + IconOf(binding.parts.at(1).path).letter, ""}};
  }
  // Sticks and the mouse are shown as one control, even if the binding has several parts.
  if (binding.composite != InputBinding::Composite::DigitalVector) return {IconOf(binding.parts.at(0).path)};
  std::vector<ControlIcon> looks;
  for (const int part : {0, 2, 1, 3}) looks.push_back(IconOf(binding.parts.at(part).path));  // up, left, down, right
  return looks;
}

}  // namespace

void ControlHint::Fill(const ControlIcon& look) {
  _cap->SetActive(look.sign.empty());
  _letter->SetText(look.letter);
  _sign->Owner().SetActive(!look.sign.empty());
  if (!look.sign.empty()) _sign->SetSprite(SpriteAtlasCache::Sign(look.sign));
}

std::vector<ControlIcon> ControlHints::IconsOf(std::string_view actions, std::string_view scheme) {
  static InputActionAsset controls("PlayerInputActions");
  while (!actions.empty()) {
    const size_t end = std::min(actions.find(' '), actions.size()), slash = actions.find('/');
    const std::string_view map = actions.substr(0, slash), action = actions.substr(slash + 1, end - slash - 1);
    actions.remove_prefix(std::min(end + 1, actions.size()));
    for (const InputBinding& binding : controls.Map(map).Action(action).Bindings()) {
      if (binding.group == scheme) return ::IconsOf(binding);
    }
  }
  return {};
}

std::string_view ControlHints::SchemeInUse() {
  static Ref<const BaseBattleInputController> controls;
  if (!controls) controls = Scenes::FindComponent<BaseBattleInputController>();
  using Device = BaseBattleInputController::InputDeviceType;
  if (controls && controls->CurrentInputDeviceType() == Device::Gamepad) return "Gamepad";
  return Devices::HasTouchScreen() ? "" : "Keyboards";
}

void ControlHints::SetAction(std::string actions) {
  _action = std::move(actions);
  if (IsActiveAndEnabled()) OnFrame();
}

void ControlHints::OnFrame() {
  const std::string_view scheme = SchemeInUse();
  if (scheme == _shownScheme && _action == _shownAction) return;
  _shownScheme = scheme;
  _shownAction = _action;
  const std::vector<ControlIcon> looks = scheme.empty() ? std::vector<ControlIcon>() : IconsOf(_action, scheme);
  _hints->Owner().SetActive(!looks.empty());
  FillList(_hints, static_cast<int>(looks.size()), [&](int index, ControlHint& hint) { hint.Fill(looks[index]); });
}
