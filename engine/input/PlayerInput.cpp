#include "engine/input/PlayerInput.h"

namespace engine {

namespace {

bool IsPlayable(const ControlScheme& scheme) {
  return std::ranges::all_of(scheme.layouts, [](const std::string& layout) {
    const InputDevice* const device = Input::FindDevice(layout);
    return device && device->IsAdded();
  });
}

}  // namespace

ENGINE_DESCRIBE(PlayerInput) {
  is.Base<Component>();
}

void PlayerInput::OnCreate() {
  Input::OnDeviceUsed.Add(this, &PlayerInput::OnDeviceUsed);
  Input::OnDeviceChange.Add(this, &PlayerInput::OnDeviceChange);
}

void PlayerInput::SetSchemes(std::vector<ControlScheme> schemes) {
  _schemes = std::move(schemes);
  _lastUsed = nullptr;
  KeepPlayable();
  if (InputDevice* const device = Input::LastUsed()) OnDeviceUsed(*device);
}

void PlayerInput::OnDeviceUsed(InputDevice& device) {
  if (std::exchange(_lastUsed, &device) == &device) return;
  for (const ControlScheme& scheme : _schemes) {
    const bool hasDevice = std::ranges::any_of(scheme.layouts, [&](const auto& layout) { return device.Is(layout); });
    if (hasDevice && IsPlayable(scheme)) return Choose(scheme.name);
  }
}

void PlayerInput::OnDeviceChange(InputDevice&, DeviceChange) {
  _lastUsed = nullptr;
  KeepPlayable();
}

void PlayerInput::KeepPlayable() {
  const auto current = std::ranges::find(_schemes, _current, &ControlScheme::name);
  if (current != _schemes.end() && IsPlayable(*current)) return;
  const auto first = std::ranges::find_if(_schemes, &IsPlayable);
  Choose(first != _schemes.end() ? first->name : "");
}

void PlayerInput::Choose(const std::string& scheme) {
  if (_current == scheme) return;
  _current = scheme;
  OnControlsChanged();
}

}  // namespace engine
