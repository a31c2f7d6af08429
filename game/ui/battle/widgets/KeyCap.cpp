#include "game/ui/battle/widgets/KeyCap.h"

#include <cmath>

#include "engine/input/Devices.h"
#include "engine/ui/UiRect.h"
#include "game/ui/battle/widgets/ControlHints.h"

using namespace engine;

ENGINE_DESCRIBE(TouchScreenSwitch) {
  is.Fields<&TouchScreenSwitch::_withTouch, &TouchScreenSwitch::_withoutTouch>();
}
ENGINE_DESCRIBE(TouchPlace) {
  is.Fields<&TouchPlace::_position, &TouchPlace::_scale>();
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

void TouchPlace::Take(bool hasTouch) {
  constexpr float kSame = 0.001f;
  UiRect& rectangle = UiRect::Of(Owner());
  const Place now{rectangle.AnchoredPosition(), Owner().LocalScale().x}, forTouch{_position, _scale};
  if (!_usual) _usual = now;
  const auto isAt = [&](const Place& place) {
    return Distance(now.position, place.position) < kSame && std::abs(now.scale - place.scale) < kSame;
  };
  if (!isAt(forTouch) && !isAt(*_usual)) return;
  const auto& [position, scale] = hasTouch ? forTouch : *_usual;
  rectangle.SetAnchoredPosition(position);
  Owner().SetLocalScale(Vec3{scale, scale, 1});
}

void KeyCap::SetAction(std::string mapAndAction) {
  _action = std::move(mapAndAction);
  Owner().SetActive(!ControlHints::IconsOf(_action, "Keyboards").empty());
  Show(IsGamepadInUse());
}

bool KeyCap::IsGamepadInUse() {
  return Devices::HasGamepad() && ControlHints::SchemeInUse() == "Gamepad";
}

void KeyCap::OnFrame() {
  if (const bool isForGamepad = IsGamepadInUse(); isForGamepad != _isForGamepad) Show(isForGamepad);
}

// Shows nothing if the device has no binding for the action.
void KeyCap::Show(bool isForGamepad) {
  _isForGamepad = isForGamepad;
  const std::vector<ControlIcon> looks = ControlHints::IconsOf(_action, isForGamepad ? "Gamepad" : "Keyboards");
  _look->Owner().SetActive(!looks.empty());
  if (!looks.empty()) _look->Fill(looks.front());
}
