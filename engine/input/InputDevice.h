#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class InputDevice;

// How a control is stored in the state of its device: a button as a byte, an axis as a float, and all others as two
// floats with y up. A delta is the sum of the values written to it in a frame, and restarts at zero.
enum class ControlKind : uint8_t { Button, Axis, Stick, Position, Delta };

// One control of a device. Look it up once by its path. An empty control reads as zero, and ignores writes.
class InputControl {
 public:
  InputControl() = default;
  InputControl(InputDevice& device, ControlKind kind, size_t offset, int8_t side = 0);

  explicit operator bool() const { return _device != nullptr; }
  bool operator==(const InputControl&) const = default;
  InputDevice* Device() const { return _device; }
  ControlKind Kind() const { return _kind; }

  Vec2 Read() const;  // a button or an axis only uses x
  // Takes effect in the next input update, in the order of the calls.
  void Write(Vec2 value) const;
  void Write(float value) const { Write(Vec2{value, 0}); }

 private:
  friend class Input;
  bool Store(Vec2 value) const;  // returns whether the value has changed

  InputDevice* _device = nullptr;  // devices last as long as the program
  ControlKind _kind = ControlKind::Button;
  int8_t _side = 0;  // 1 or -1: only the positive or the negative half of an axis; 0: all of it
  uint16_t _offset = 0;
};

// Defines a kind of device. Names ignore upper and lower case.
struct InputLayout {
  struct Control {
    std::string name;
    ControlKind kind;
    size_t offset;  // in the state of the device, in bytes
  };
  std::string name, displayName;
  std::string format;  // four letters that identify the format of the state
  size_t stateSize = 0;
  std::vector<Control> controls;
};

// An input device, such as the keyboard. There is only one for each layout. Its controls read as zero before Add and
// after Remove.
class InputDevice {
 public:
  explicit InputDevice(InputLayout layout);
  InputDevice(const InputDevice&) = delete;

  const InputLayout& Layout() const { return _layout; }
  bool Is(std::string_view layoutName) const;
  // Finds a control by its path, such as "FireButton" or "dpad/up". For a control with two axes, "MoveStick/up" is how
  // far it is moved in that direction. Returns an empty control if there is none.
  InputControl Find(std::string_view path);

  // Makes the device available. If several users have called Add, the device stays available until each has called
  // Remove.
  void Add();
  void Remove();
  bool IsAdded() const { return _users > 0; }
  // Sets all controls except positions to zero in the next input update.
  void Reset();

  Event<const InputControl&> OnChanged;

 private:
  friend class Input;
  friend class InputControl;

  const InputLayout _layout;
  std::vector<unsigned char> _state;
  std::vector<InputControl> _deltas;
  int _users = 0;
};

}  // namespace engine
