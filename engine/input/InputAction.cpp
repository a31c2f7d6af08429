#include "engine/input/InputAction.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/model/Script.h"

namespace engine {

namespace {

using Interaction = InputBinding::Interaction;

constexpr double kTimeEpsilon = 1e-4;  // seconds; tolerance for rounding errors

// How far the button is pressed, whether or not its modifier is held.
float Pressure(const InputBinding& binding) {
  const bool hasModifier = binding.composite == InputBinding::Composite::WithModifier;
  return (hasModifier ? binding.parts[1].control.Read() : binding.Read()).Length();
}

}  // namespace

InputAction::InputAction(std::string name, Type type, std::vector<InputBinding> bindings)
    : _name(std::move(name)), _type(type), _bindings(std::move(bindings)), _progress(_bindings.size()) {}

void InputAction::OverrideProcessors(std::string_view bindingName, std::string_view processors) {
  const auto binding = std::ranges::find(_bindings, bindingName, &InputBinding::name);
  if (binding == _bindings.end()) return;
  InputBinding read;
  const Script text(processors);
  for (const Script::Line& line : text.Lines()) {
    for (const std::string& word : line.words) {
      if (word != "," && !read.AddProcessor(word)) throw std::invalid_argument(Format("'{0}' is no processor", word));
    }
  }
  binding->processors = std::move(read.processors);
}

Vec2 InputAction::ReadValue() const {
  Vec2 furthest;
  if (!_isEnabled) return furthest;
  for (const InputBinding& binding : _bindings) {
    const Vec2 value = binding.Read();
    if (value.SqrLength() > furthest.SqrLength()) furthest = value;
  }
  return furthest;
}

void InputAction::Enable() {
  _isEnabled = true;
  for (size_t i = 0; i < _bindings.size(); ++i) {
    _progress[i].stage = Pressure(_bindings[i]) >= _bindings[i].pressPoint ? Progress::Spent : Progress::Waiting;
  }
}

void InputAction::Disable() {
  _isEnabled = false;
  _lastValue = {};
  std::ranges::fill(_progress, Progress{});
  Cancel();
}

// If `from` is in progress and this action has the same controls, this action continues the press without raising
// events. Otherwise `from` is canceled when its map is disabled.
void InputAction::TakeOver(InputAction& from) {
  if (_type != Type::Button || _isStarted) return;
  for (size_t i = 0; i < _bindings.size(); ++i) {
    for (size_t j = 0; j < from._bindings.size(); ++j) {
      const Progress& held = from._progress[j];
      const bool isActive = held.stage == Progress::Timing || held.stage == Progress::Held;
      if (!isActive || !std::ranges::equal(_bindings[i].parts, from._bindings[j].parts, {},
                                           &InputBinding::Part::control, &InputBinding::Part::control)) {
        continue;
      }
      _progress[i] = held;
      if (_bindings[i].interaction == Interaction::Press) _progress[i].stage = Progress::Held;
    }
  }
  if (!IsAnyBindingActive()) return;
  _isStarted = std::exchange(from._isStarted, false);
  _hasPerformed = std::exchange(from._hasPerformed, false);
}

// Starts and ends the presses of the bindings. A handler may disable the map or destroy it, so both are checked after
// each event.
void InputAction::UpdateFromButtons() {
  if (_type != Type::Button) return;
  const Ref<InputAction> self = this;
  for (size_t i = 0; self && _isEnabled && i < _bindings.size(); ++i) {
    const InputBinding& binding = _bindings[i];
    const auto stage = _progress[i].stage;
    if (stage == Progress::Waiting) {
      if (Pressure(binding) >= binding.pressPoint) Press(i);
    } else if ((stage == Progress::Spent ? Pressure(binding) : binding.Read().Length()) < binding.releasePoint) {
      Release(i);
    }
  }
}

void InputAction::EndUpdate() {
  if (_type == Type::Value) return UpdateFromValue();
  const Ref<InputAction> self = this;
  UpdateFromButtons();  // also releases the buttons of removed devices, which report no change
  for (size_t i = 0; self && i < _bindings.size(); ++i) CheckTime(i);
}

void InputAction::Press(size_t binding) {
  const bool isModifierMissing = _bindings[binding].Read() == Vec2{};
  const bool isAtOnce = _bindings[binding].interaction == Interaction::Press;
  _progress[binding] = {isModifierMissing ? Progress::Spent
                        : isAtOnce        ? Progress::Held
                                          : Progress::Timing,
                        Input::Now()};
  if (isModifierMissing) return;
  const Ref<InputAction> self = this;
  Start();
  if (self && isAtOnce) Perform();
}

void InputAction::Release(size_t binding) {
  const bool isTap = _progress[binding].stage == Progress::Timing && _bindings[binding].interaction == Interaction::Tap;
  // The button may still be down if its modifier was released first.
  const bool isStillDown = Pressure(_bindings[binding]) >= _bindings[binding].releasePoint;
  _progress[binding].stage = isStillDown ? Progress::Spent : Progress::Waiting;
  if (IsAnyBindingActive()) return;
  if (!isTap || _hasPerformed) return Cancel();
  _isStarted = false;
  Performed();
}

void InputAction::CheckTime(size_t binding) {
  Progress& progress = _progress[binding];
  if (progress.stage != Progress::Timing) return;
  const double overtime = Input::Now() - progress.since - _bindings[binding].duration;
  if (_bindings[binding].interaction == Interaction::Hold) {
    if (overtime < -kTimeEpsilon) return;
    progress.stage = Progress::Held;
    Perform();
  } else if (overtime > kTimeEpsilon) {
    progress.stage = Progress::Spent;
    if (!IsAnyBindingActive()) Cancel();
  }
}

void InputAction::UpdateFromValue() {
  const Vec2 value = ReadValue();
  if (std::exchange(_lastValue, value) == value) return;
  if (value == Vec2{}) return Cancel();
  const Ref<InputAction> self = this;
  Start();
  if (self && _isStarted) Performed();
}

bool InputAction::IsAnyBindingActive() const {
  return std::ranges::any_of(
      _progress, [](const Progress& at) { return at.stage == Progress::Timing || at.stage == Progress::Held; });
}

void InputAction::Start() {
  if (!std::exchange(_isStarted, true)) Started();
}

void InputAction::Perform() {
  if (_isStarted && !std::exchange(_hasPerformed, true)) Performed();
}

void InputAction::Cancel() {
  _hasPerformed = false;
  if (std::exchange(_isStarted, false)) Canceled();
}

}  // namespace engine
