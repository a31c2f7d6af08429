#include "engine/input/Input.h"

#include <deque>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/InputActionAsset.h"
#include "engine/input/NativeDevices.h"

namespace engine {

constinit Event<InputDevice&, DeviceChange> Input::OnDeviceChange;
constinit Event<InputDevice&> Input::OnDeviceUsed;
constinit Event<> Input::OnAfterUpdate;

namespace {

constinit Input::BackKeyTaker backKeyTaker = nullptr;

struct Change {
  InputControl control;
  Vec2 value;
};

struct InputState {
  std::deque<InputDevice> devices;
  InputDevice& keyboard = devices.emplace_back(NativeDevices::KeyboardLayout());
  InputDevice& mouse = devices.emplace_back(NativeDevices::MouseLayout("Mouse"));
  InputDevice& gamepad = devices.emplace_back(NativeDevices::GamepadLayout());
  InputDevice& virtualMouse = devices.emplace_back(NativeDevices::MouseLayout("VirtualMouse"));
  const InputControl escape = keyboard.Find("escape"), east = gamepad.Find("buttonEast");

  std::vector<Change> waiting, running;
  std::vector<Ref<InputActionMap>> maps;  // all enabled maps, and perhaps some that were disabled since the last update
  InputDevice* lastUsed = nullptr;
  double now = 0;
};

InputState& TheInput() {
  static InputState& state = *new InputState;
  return state;
}

// Calls `call` for each enabled map. Handlers may enable, disable and destroy maps meanwhile.
template <class Call>
void ForEnabledMaps(Call call) {
  const std::vector<Ref<InputActionMap>>& maps = TheInput().maps;
  for (size_t i = 0; i < maps.size(); ++i) {
    if (maps[i] && maps[i]->IsEnabled()) call(*maps[i]);
  }
}

bool IsTakenAsBackKey(const InputControl& control, Vec2 value) {
  const InputState& state = TheInput();
  if (!backKeyTaker || value.x == 0 || (control != state.escape && control != state.east)) return false;
  bool hasAction = false;
  ForEnabledMaps([&](const InputActionMap& map) { hasAction |= map.IsBoundTo(control); });
  bool isTaken = true;
  Log::Guard("BackKey", [&] { isTaken = backKeyTaker(hasAction); });
  return isTaken;
}

// Whether the player uses the control. Ignores the small movements of a stick at rest.
bool IsUse(const InputControl& control) {
  return control.Kind() != ControlKind::Position && control.Read().Length() >= Input::kPressPoint;
}

}  // namespace

InputDevice& Input::Keyboard() {
  return TheInput().keyboard;
}
InputDevice& Input::Mouse() {
  return TheInput().mouse;
}
InputDevice& Input::Gamepad() {
  return TheInput().gamepad;
}
InputDevice& Input::VirtualMouse() {
  return TheInput().virtualMouse;
}

InputDevice& Input::RegisterLayout(InputLayout layout) {
  InputDevice* const known = FindDevice(layout.name);
  return known ? *known : TheInput().devices.emplace_back(std::move(layout));
}

InputDevice* Input::FindDevice(std::string_view layoutName) {
  for (InputDevice& device : TheInput().devices) {
    if (device.Is(layoutName)) return &device;
  }
  return nullptr;
}

InputControl Input::FindControl(std::string_view path) {
  const size_t end = path.find(">/");
  if (!path.starts_with('<') || end == path.npos) throw std::invalid_argument(Format("'{0}' is no path", path));
  InputDevice* const device = FindDevice(path.substr(1, end - 1));
  if (!device) return {};
  const InputControl control = device->Find(path.substr(end + 2));
  if (!control) throw std::invalid_argument(Format("there is no control '{0}'", path));
  return control;
}

InputDevice* Input::LastUsed() {
  return TheInput().lastUsed;
}

double Input::Now() {
  return TheInput().now;
}

void Input::SetBackKeyTaker(BackKeyTaker taker) {
  backKeyTaker = taker;
}

void Input::Queue(const InputControl& control, Vec2 value) {
  TheInput().waiting.push_back({control, value});
}

void Input::Listen(InputActionMap& map) {
  std::vector<Ref<InputActionMap>>& maps = TheInput().maps;
  if (std::ranges::find(maps, &map, &Ref<InputActionMap>::Get) == maps.end()) maps.emplace_back(&map);
}

void Input::Apply(const InputControl& control, Vec2 value) {
  InputDevice& device = *control.Device();
  if (!device.IsAdded() || IsTakenAsBackKey(control, value)) return;
  if (!control.Store(control.Kind() == ControlKind::Delta ? control.Read() + value : value)) return;
  device.OnChanged(control);
  if (IsUse(control)) {
    TheInput().lastUsed = &device;
    OnDeviceUsed(device);
  }
  // Update the actions after each change of a button, so that they also receive a press and a release within one frame.
  if (control.Kind() == ControlKind::Button || control.Kind() == ControlKind::Axis) {
    ForEnabledMaps([](InputActionMap& map) { map.Step(&InputAction::UpdateFromButtons); });
  }
}

void Input::Update() {
  InputState& state = TheInput();
  state.now += Time::UnscaledDelta();
  std::erase_if(state.maps, [](const Ref<InputActionMap>& map) { return !map || !map->IsEnabled(); });
  for (const InputDevice& device : state.devices) {
    for (const InputControl& delta : device._deltas) delta.Store({});
  }
  state.running.clear();
  state.running.swap(state.waiting);
  for (const Change& change : state.running) Apply(change.control, change.value);
  ForEnabledMaps([](InputActionMap& map) { map.Step(&InputAction::EndUpdate); });
  OnAfterUpdate();
}

}  // namespace engine
