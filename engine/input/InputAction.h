#pragma once

#include "engine/input/InputBinding.h"

// This folder reads keys, mice, sticks and fingers, and turns them into actions by bindings.

namespace engine {

// Something that the player can do, by any of its bindings. It lives in a map, and is silent while that is disabled.
class InputAction : public Object {
 public:
  // A button goes through its phases as InputBinding::Interaction says: it starts with the first binding that is
  // pressed, performs once, and is canceled with the last. One that is held already when the map is enabled waits for
  // the next press. A value starts when it leaves zero, performs in each frame in which it changes, and is canceled at
  // zero.
  enum class Type : uint8_t { Button, Value };

  InputAction(std::string name, Type type, std::vector<InputBinding> bindings);

  const std::string& Name() const { return _name; }
  Type GetType() const { return _type; }
  const std::vector<InputBinding>& Bindings() const { return _bindings; }
  // Replaces the processors of the first binding with this label, if there is one: "ScaleVector2(x=2,y=2),...".
  // std::invalid_argument, and no change, for a text that cannot be read.
  void OverrideProcessors(std::string_view bindingName, std::string_view processors);

  // The value of the binding that is moved furthest; an axis is its x. Zero while disabled.
  Vec2 ReadValue() const;
  bool IsInProgress() const { return _isStarted; }

  Event<> Started, Performed, Canceled;

 private:
  friend class Input;
  friend class InputActionMap;

  // Where one binding stands. Spent: its press counts for nothing more, and it waits for the release.
  struct Progress {
    enum { Waiting, Timing, Held, Spent } stage = Waiting;
    double since = 0;
  };

  void Enable();
  void Disable();
  void TakeOver(InputAction& from);
  void FollowButtons();
  void EndUpdate();

  void Press(size_t binding);
  void Release(size_t binding);
  void CheckTime(size_t binding);
  void FollowValue();
  bool IsAnyBindingActive() const;
  // Each raises its event if that is due.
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
