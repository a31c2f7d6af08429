#pragma once

#include <deque>

#include "engine/input/InputAction.h"

namespace engine {

// Actions that are switched on and off together. Their handlers stay meanwhile.
class InputActionMap : public Object {
 public:
  InputActionMap(std::string name, std::vector<InputAction> actions);

  const std::string& Name() const { return _name; }
  std::vector<InputAction>& Actions() { return _actions; }
  InputAction& Action(std::string_view name);  // std::out_of_range without one; keep it rather than ask again
  bool IsBoundTo(const InputControl& control) const;

  bool IsEnabled() const { return _isEnabled; }
  void Enable();
  void Disable();  // cancels the actions that are in progress
  // Wakes in the place of another one, which rests: a button that both have goes on being held.
  void TakeOver(InputActionMap& from);

 private:
  friend class Input;
  void Step(void (InputAction::*step)());

  std::string _name;
  std::vector<InputAction> _actions;
  bool _isEnabled = false;
};

// A way to play, by the devices that it needs.
struct ControlScheme {
  std::string name;
  std::vector<std::string> layouts;
};

// Action maps, read from a text in "assets/Input/" (README.md there has the form). Each copy is its owner's alone, and
// begins with all maps disabled.
class InputActionAsset {
 public:
  // A text with a mistake is refused whole: ScriptError, with its line.
  InputActionAsset(std::string_view text, std::string_view name);
  explicit InputActionAsset(std::string_view name);
  InputActionAsset(const InputActionAsset&) = delete;

  std::deque<InputActionMap>& Maps() { return _maps; }
  InputActionMap& Map(std::string_view name);  // std::out_of_range without one
  const std::vector<ControlScheme>& Schemes() const { return _schemes; }

 private:
  class Reader;

  std::deque<InputActionMap> _maps;
  std::vector<ControlScheme> _schemes;
};

}  // namespace engine
