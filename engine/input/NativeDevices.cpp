#include "engine/input/NativeDevices.h"

#include <SDL.h>

#include <cctype>
#include <cmath>

#include "engine/input/Input.h"

namespace engine {

namespace {

using enum ControlKind;

// The keyboard's state has a byte for each scancode, and another one for "either alt key".
constexpr size_t kAlt = SDL_NUM_SCANCODES;

struct MouseState {
  Vec2 position, delta, scroll;
  uint8_t buttons[3];
};

struct GamepadState {
  Vec2 leftStick, rightStick;
  float leftTrigger, rightTrigger;
  uint8_t buttons[SDL_CONTROLLER_BUTTON_MAX];
};

constexpr std::pair<const char*, SDL_GameControllerButton> kGamepadButtons[] = {
    {"buttonSouth", SDL_CONTROLLER_BUTTON_A},
    {"buttonEast", SDL_CONTROLLER_BUTTON_B},
    {"buttonWest", SDL_CONTROLLER_BUTTON_X},
    {"buttonNorth", SDL_CONTROLLER_BUTTON_Y},
    {"select", SDL_CONTROLLER_BUTTON_BACK},
    {"start", SDL_CONTROLLER_BUTTON_START},
    {"leftStickPress", SDL_CONTROLLER_BUTTON_LEFTSTICK},
    {"rightStickPress", SDL_CONTROLLER_BUTTON_RIGHTSTICK},
    {"leftShoulder", SDL_CONTROLLER_BUTTON_LEFTSHOULDER},
    {"rightShoulder", SDL_CONTROLLER_BUTTON_RIGHTSHOULDER},
    {"dpad/up", SDL_CONTROLLER_BUTTON_DPAD_UP},
    {"dpad/down", SDL_CONTROLLER_BUTTON_DPAD_DOWN},
    {"dpad/left", SDL_CONTROLLER_BUTTON_DPAD_LEFT},
    {"dpad/right", SDL_CONTROLLER_BUTTON_DPAD_RIGHT}};

void WriteButton(InputDevice& device, size_t offset, bool isDown) {
  InputControl(device, Button, offset).Write(isDown ? 1.0f : 0.0f);
}

}  // namespace

// Keys are named by their position on a US keyboard, like in Devices but without spaces: "leftCtrl".
InputLayout NativeDevices::KeyboardLayout() {
  InputLayout layout{"Keyboard",
                     "Keyboard",
                     "KEYS",
                     kAlt + 1,
                     {{"alt", Button, kAlt},
                      {"leftArrow", Button, SDL_SCANCODE_LEFT},
                      {"rightArrow", Button, SDL_SCANCODE_RIGHT},
                      {"upArrow", Button, SDL_SCANCODE_UP},
                      {"downArrow", Button, SDL_SCANCODE_DOWN}}};
  for (size_t key = 0; key < SDL_NUM_SCANCODES; ++key) {
    std::string name = SDL_GetScancodeName(static_cast<SDL_Scancode>(key));
    std::erase(name, ' ');
    if (!name.empty()) layout.controls.push_back({std::move(name), Button, key});
  }
  return layout;
}

// Only letters are looked up: a French keyboard types "&" with the key 1, which is also labelled 1. Keyboards with
// other alphabets also show the Latin letters.
char NativeDevices::LabelOf(char key) {
  const char name[] = {key, '\0'};
  const bool isLetter = std::isalpha(static_cast<unsigned char>(key));
  const std::string label = isLetter ? SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_GetScancodeFromName(name))) : "";
  return label.size() == 1 ? label.front() : static_cast<char>(std::toupper(static_cast<unsigned char>(key)));
}

std::string NativeDevices::KeyWithLabel(char letter) {
  const SDL_Scancode key = SDL_GetScancodeFromKey(letter);
  return key == SDL_SCANCODE_UNKNOWN ? std::string(1, letter) : SDL_GetScancodeName(key);
}

// The layout of a mouse. Its "scroll" is measured in notches.
InputLayout NativeDevices::MouseLayout(const char* name) {
  constexpr size_t kButtonsOffset = offsetof(MouseState, buttons);
  return {name,
          name,
          "MICE",
          sizeof(MouseState),
          {{"position", Position, offsetof(MouseState, position)},
           {"delta", Delta, offsetof(MouseState, delta)},
           {"scroll", Delta, offsetof(MouseState, scroll)},
           {"leftButton", Button, kButtonsOffset + static_cast<size_t>(MouseButton::Left)},
           {"rightButton", Button, kButtonsOffset + static_cast<size_t>(MouseButton::Right)},
           {"middleButton", Button, kButtonsOffset + static_cast<size_t>(MouseButton::Middle)}}};
}

InputLayout NativeDevices::GamepadLayout() {
  InputLayout layout{"Gamepad",
                     "Gamepad",
                     "PADS",
                     sizeof(GamepadState),
                     {{"leftStick", Stick, offsetof(GamepadState, leftStick)},
                      {"rightStick", Stick, offsetof(GamepadState, rightStick)},
                      {"leftTrigger", Axis, offsetof(GamepadState, leftTrigger)},
                      {"rightTrigger", Axis, offsetof(GamepadState, rightTrigger)}}};
  for (const auto& [name, button] : kGamepadButtons) {
    layout.controls.push_back({name, Button, offsetof(GamepadState, buttons) + button});
  }
  return layout;
}

void NativeDevices::Key(int scancode, bool isDown) {
  WriteButton(Input::Keyboard(), scancode, isDown);
  if (scancode != SDL_SCANCODE_LALT && scancode != SDL_SCANCODE_RALT) return;
  WriteButton(Input::Keyboard(), kAlt, isDown || Devices::IsKeyDown("left alt") || Devices::IsKeyDown("right alt"));
}

void NativeDevices::MouseMotion(Vec2 position, Vec2 delta) {
  InputControl(Input::Mouse(), Position, offsetof(MouseState, position)).Write(position);
  InputControl(Input::Mouse(), Delta, offsetof(MouseState, delta)).Write(delta);
}

// Some wheels and touchpads report small parts of a notch. A button that is bound to the wheel would ignore them, so
// they are added up to whole notches. Because of rounding, the parts of a notch may add up to slightly less than 1.
void NativeDevices::MouseWheel(Vec2 delta) {
  static Vec2 turned;
  turned += delta;
  const auto whole = [](float parts) { return std::trunc(parts + std::copysign(0.001f, parts)); };
  const Vec2 notches{whole(turned.x), whole(turned.y)};
  turned -= notches;
  if (notches != Vec2{}) InputControl(Input::Mouse(), Delta, offsetof(MouseState, scroll)).Write(notches);
}

void NativeDevices::MouseKey(MouseButton button, bool isDown) {
  WriteButton(Input::Mouse(), offsetof(MouseState, buttons) + static_cast<size_t>(button), isDown);
}

void NativeDevices::GamepadKey(int button, bool isDown) {
  WriteButton(Input::Gamepad(), offsetof(GamepadState, buttons) + button, isDown);
}

void NativeDevices::GamepadAxis(int changed, const float* axes) {
  // The gamepad's state begins with the axes in the system's order, so their numbers determine their offsets. The
  // system's y points down.
  if (changed >= SDL_CONTROLLER_AXIS_TRIGGERLEFT) {
    return InputControl(Input::Gamepad(), Axis, changed * sizeof(float)).Write(axes[changed]);
  }
  const int x = changed - changed % 2;
  InputControl(Input::Gamepad(), Stick, x * sizeof(float)).Write(Vec2{axes[x], -axes[x + 1]});
}

}  // namespace engine
