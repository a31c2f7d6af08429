#pragma once

#include "engine/base/Enum.h"
#include "engine/input/InputDevice.h"

namespace engine {

class InputActionMap;

ENGINE_ENUM(DeviceChange, uint8_t, Added, Removed);

// The devices as actions see them. Once a frame, before anything else, it takes in what they did, one change after the
// other, and lets the enabled action maps answer.
class Input {
 public:
  static constexpr float kPressPoint = 0.5f;  // of a control's range

  // The standard devices; NativeDevices.cpp has the names of their controls. Fingers do not move this mouse.
  static InputDevice& Keyboard();
  static InputDevice& Mouse();
  static InputDevice& Gamepad();
  // For a gamepad that plays the mouse: screens follow it as they follow the real one.
  static InputDevice& VirtualMouse();

  // A device of the game's own, which is not yet added. It must be known before an asset that names it is read. May be
  // called before main.
  static InputDevice& RegisterLayout(InputLayout layout);
  static InputDevice* FindDevice(std::string_view layoutName);
  // "<Gamepad>/leftStick/up". Empty for a layout that nobody has registered; std::invalid_argument for any other
  // mistake.
  static InputControl FindControl(std::string_view path);

  static double Now();  // unscaled seconds, as of the last update

  static Event<InputDevice&, DeviceChange> OnDeviceChange;
  static Event<InputDevice&> OnDeviceUsed;  // the player pressed or clearly moved something on it
  static InputDevice* LastUsed();           // null before the first use
  static Event<> OnAfterUpdate;

  // The back key (escape, the gamepad's east button) is offered to the screens first, with whether an enabled action
  // is bound to it. No action hears of a press that they take.
  using BackKeyTaker = bool (*)(bool hasAction);
  static void SetBackKeyTaker(BackKeyTaker taker);

  static void Update();  // Devices calls it

 private:
  friend class InputActionMap;
  friend class InputControl;
  static void Queue(const InputControl& control, Vec2 value);
  static void Apply(const InputControl& control, Vec2 value);
  static void Listen(InputActionMap& map);
};

}  // namespace engine
