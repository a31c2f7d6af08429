#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class InputDevice;

// How a control lies in its device's state record. A button is a byte, an axis a float, the others are two floats with
// y up. A delta adds up what is written to it, and begins each frame at zero.
enum class ControlKind : uint8_t { Button, Axis, Stick, Position, Delta };

// One control of one device, found once by its path. An empty one reads as zero, and nothing can be written to it.
class InputControl {
 public:
  InputControl() = default;
  InputControl(InputDevice& device, ControlKind kind, size_t offset, int8_t side = 0);

  explicit operator bool() const { return _device != nullptr; }
  bool operator==(const InputControl&) const = default;
  InputDevice* Device() const { return _device; }
  ControlKind Kind() const { return _kind; }

  Vec2 Read() const;  // a button or an axis is its x
  // From the next input update on, in the order of the calls.
  void Write(Vec2 value) const;
  void Write(float value) const { Write(Vec2{value, 0}); }

 private:
  friend class Input;
  bool Store(Vec2 value) const;  // whether anything changed

  InputDevice* _device = nullptr;  // devices last as long as the program
  ControlKind _kind = ControlKind::Button;
  int8_t _side = 0;  // 1, -1: it is the half of an axis that points this way
  uint16_t _offset = 0;
};

// What a kind of device consists of. Names match in any letter case.
struct InputLayout {
  struct Control {
    std::string name;
    ControlKind kind;
    size_t offset;  // in the state record
  };
  std::string name, displayName;
  std::string format;  // four letters that name the state record
  size_t stateSize = 0;
  std::vector<Control> controls;
};

// The one device of a layout. It is there while somebody has added it; while it is not, its controls read as zero.
class InputDevice {
 public:
  explicit InputDevice(InputLayout layout);
  InputDevice(const InputDevice&) = delete;

  const InputLayout& Layout() const { return _layout; }
  bool Is(std::string_view layoutName) const;
  // "FireButton", "dpad/up"; "MoveStick/up" (down, left, right) is how far two axes point that way.
  InputControl Find(std::string_view path);

  // Every Add wants a Remove; the last one takes the device away.
  void Add();
  void Remove();
  bool IsAdded() const { return _users > 0; }
  // All controls return to rest, in the next input update.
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
