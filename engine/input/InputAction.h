#pragma once

#include "engine/input/InputBinding.h"

// This folder reads keys, mice, sticks and fingers, and turns them into actions by bindings.

namespace engine {

// Something that the player can do, such as jumping, and the controls that are bound to it. It belongs to a map, and
// raises no events while that is disabled.
class InputAction : public Object {
 public:
  // Button: starts when the first of its bindings is pressed, and is canceled when the last one is released. In between
  // it performs once, as defined by InputBinding::Interaction. A button that is already held when the map is enabled
  // has no effect until it is released and pressed again.
  // Value: starts when it leaves zero, performs in each frame in which it changes, and is canceled when it returns to
  // zero.
  enum class Type : uint8_t { Button, Value };

  InputAction(std::string name, Type type, std::vector<InputBinding> bindings);

  const std::string& Name() const { return _name; }
  Type GetType() const { return _type; }
  const std::vector<InputBinding>& Bindings() const { return _bindings; }
  // Replaces the processors of the first binding with this name, if there is one: "ScaleVector2(x=2,y=2),...". Throws
  // std::invalid_argument, without any change, if the text is invalid.
  void OverrideProcessors(std::string_view bindingName, std::string_view processors);

  // The largest value among the bindings; an axis is returned as x. Zero while disabled.
  Vec2 ReadValue() const;
  bool IsInProgress() const { return _isStarted; }

  Event<> Started, Performed, Canceled;

 private:
  friend class Input;
  friend class InputActionMap;

  // The state of one binding. Spent: the current press has no further effect, and must be released first.
  struct Progress {
    enum { Waiting, Timing, Held, Spent } stage = Waiting;
    double since = 0;
  };

  void Enable();
  void Disable();
  void TakeOver(InputAction& from);
  void UpdateFromButtons();
  void EndUpdate();

  void Press(size_t binding);
  void Release(size_t binding);
  void CheckTime(size_t binding);
  void UpdateFromValue();
  bool IsAnyBindingActive() const;
  // Start, Perform and Cancel raise the event Started, Performed or Canceled, at most once for each press.
  void Start();
  void Perform();
  void Cancel();

  std::string _name;
  Type _type;
  std::vector<InputBinding> _bindings;
  std::vector<Progress> _progress;
  Vec2 _lastValue;
  bool _isEnabled = false, _isStarted = false, _hasPerformed = false;
};

}  // namespace engine
