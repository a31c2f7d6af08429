#pragma once

#include "engine/input/Devices.h"
#include "engine/input/InputDevice.h"

namespace engine {

// The layouts of the standard devices, and the functions with which Devices writes the system's events into them. Keys,
// buttons and axes are identified by the system's numbers.
class NativeDevices {
 public:
  static InputLayout KeyboardLayout();
  static InputLayout MouseLayout(const char* name);
  static InputLayout GamepadLayout();
  // Returns the label on the player's keyboard of a key that is named by its position on a US keyboard. For 'w' this is
  // 'W', but 'Z' on a French one. Without a window, all keyboards count as American.
  static char LabelOf(char key);
  // The reverse: the name of the key that types a lower-case letter. For 'w' this is "Z" on a French keyboard. If the
  // keyboard has another alphabet, returns the letter itself.
  static std::string KeyWithLabel(char letter);

  static void Key(int scancode, bool isDown);
  static void MouseMotion(Vec2 position, Vec2 delta);
  static void MouseWheel(Vec2 delta);
  static void MouseKey(MouseButton button, bool isDown);
  static void GamepadKey(int button, bool isDown);
  static void GamepadAxis(int changed, const float* axes);
};

}  // namespace engine
