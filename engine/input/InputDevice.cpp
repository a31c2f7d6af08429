#include "engine/input/InputDevice.h"

#include <algorithm>
#include <cctype>
#include <cstring>

#include "engine/input/Input.h"

namespace engine {

namespace {

bool IsSameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

bool HasTwoAxes(ControlKind kind) {
  return kind != ControlKind::Button && kind != ControlKind::Axis;
}

constexpr struct Side {
  std::string_view ending;
  size_t offset;
  int8_t sign;
} kSides[] = {{"/up", sizeof(float), 1}, {"/down", sizeof(float), -1}, {"/left", 0, -1}, {"/right", 0, 1}};

}  // namespace

InputControl::InputControl(InputDevice& device, ControlKind kind, size_t offset, int8_t side)
    : _device(&device), _kind(kind), _side(side), _offset(static_cast<uint16_t>(offset)) {}

Vec2 InputControl::Read() const {
  if (!_device) return {};
  const unsigned char* const place = _device->_state.data() + _offset;
  if (_kind == ControlKind::Button) return {static_cast<float>(*place), 0};
  float axes[2] = {};
  std::memcpy(axes, place, HasTwoAxes(_kind) ? sizeof axes : sizeof(float));
  return {_side != 0 ? std::max(0.0f, axes[0] * _side) : axes[0], axes[1]};
}

void InputControl::Write(Vec2 value) const {
  if (_device && _side == 0) Input::Queue(*this, value);
}

bool InputControl::Store(Vec2 value) const {
  const Vec2 before = Read();
  unsigned char* const place = _device->_state.data() + _offset;
  const float axes[] = {value.x, value.y};
  if (_kind == ControlKind::Button) {
    *place = value.x >= Input::kPressPoint;
  } else {
    std::memcpy(place, axes, HasTwoAxes(_kind) ? sizeof axes : sizeof(float));
  }
  return Read() != before;
}

InputDevice::InputDevice(InputLayout layout) : _layout(std::move(layout)), _state(_layout.stateSize) {
  for (const InputLayout::Control& control : _layout.controls) {
    if (control.kind == ControlKind::Delta) _deltas.emplace_back(*this, control.kind, control.offset);
  }
}

bool InputDevice::Is(std::string_view layoutName) const {
  return IsSameName(_layout.name, layoutName);
}

InputControl InputDevice::Find(std::string_view path) {
  for (const InputLayout::Control& control : _layout.controls) {
    if (!IsSameName(path.substr(0, control.name.size()), control.name)) continue;
    const std::string_view rest = path.substr(control.name.size());
    if (rest.empty()) return {*this, control.kind, control.offset};
    for (const Side& side : kSides) {
      if (!HasTwoAxes(control.kind) || !IsSameName(rest, side.ending)) continue;
      return {*this, ControlKind::Axis, control.offset + side.offset, side.sign};
    }
  }
  return {};
}

void InputDevice::Add() {
  if (++_users == 1) Input::OnDeviceChange(*this, DeviceChange::Added);
}

void InputDevice::Remove() {
  if (_users == 0 || --_users > 0) return;
  std::ranges::fill(_state, 0);
  Input::OnDeviceChange(*this, DeviceChange::Removed);
}

void InputDevice::Reset() {
  for (const InputLayout::Control& control : _layout.controls) {
    if (control.kind != ControlKind::Position) InputControl(*this, control.kind, control.offset).Write(Vec2{});
  }
}

}  // namespace engine
