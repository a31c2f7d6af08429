#pragma once

#include "engine/base/Enum.h"
#include "engine/input/InputDevice.h"

namespace engine {

class InputActionMap;

ENGINE_ENUM(DeviceChange, uint8_t, Added, Removed);

// The devices as input actions see them. At the start of each frame, their changes are applied one after another, and
// the enabled action maps react to them.
class Input {
 public:
  static constexpr float kPressPoint = 0.5f;  // a control counts as pressed from this fraction of its range on

  // The standard devices. NativeDevices.cpp defines the names of their controls. Touches do not move this mouse.
  static InputDevice& Keyboard();
  static InputDevice& Mouse();
  static InputDevice& Gamepad();
  // A mouse that a gamepad controls. Screens treat it like the real one.
  static InputDevice& VirtualMouse();

  // Registers a device that the game defines. Call this before an asset that refers to the device is read; it may be
  // called before main. The device is available after InputDevice::Add.
  static InputDevice& RegisterLayout(InputLayout layout);
  static InputDevice* FindDevice(std::string_view layoutName);
  // Finds a control by its path, such as "<Gamepad>/leftStick/up". Returns an empty control if no such layout is
  // registered. Throws std::invalid_argument for any other error.
  static InputControl FindControl(std::string_view path);

  static double Now();  // unscaled seconds, updated once a frame

  static Event<InputDevice&, DeviceChange> OnDeviceChange;
  // Raised when the player has pressed or clearly moved something on the device.
  static Event<InputDevice&> OnDeviceUsed;
  static InputDevice* LastUsed();  // null before the first use
  static Event<> OnAfterUpdate;

  // The back key (escape, or the gamepad's east button) is offered to the screens first. `hasAction` says whether an
  // enabled action is bound to it. If the function returns true, no action receives the press.
  using BackKeyTaker = bool (*)(bool hasAction);
  static void SetBackKeyTaker(BackKeyTaker taker);

  static void Update();  // called by Devices in each frame

 private:
  friend class InputActionMap;
  friend class InputControl;
  static void Queue(const InputControl& control, Vec2 value);
  static void Apply(const InputControl& control, Vec2 value);
  static void Listen(InputActionMap& map);
};

}  // namespace engine
