#pragma once

#include <deque>

#include "engine/input/InputAction.h"

namespace engine {

// Actions that are enabled and disabled together. Disabling them does not remove the handlers of their events.
class InputActionMap : public Object {
 public:
  InputActionMap(std::string name, std::vector<InputAction> actions);

  const std::string& Name() const { return _name; }
  std::vector<InputAction>& Actions() { return _actions; }
  InputAction& Action(std::string_view name);  // throws std::out_of_range if there is none; store the result
  bool IsBoundTo(const InputControl& control) const;

  bool IsEnabled() const { return _isEnabled; }
  void Enable();
  void Disable();  // cancels the actions that are in progress
  // Enables this map and disables `from`. An action that both have continues while its button is held.
  void TakeOver(InputActionMap& from);

 private:
  friend class Input;
  void Step(void (InputAction::*step)());

  std::string _name;
  std::vector<InputAction> _actions;
  bool _isEnabled = false;
};

// A way to play, such as keyboard and mouse, with the devices that it needs.
struct ControlScheme {
  std::string name;
  std::vector<std::string> layouts;
};

// Action maps, read from a text in assets/Input/, where README.md describes the format. Each instance has its own maps.
// They start disabled.
class InputActionAsset {
 public:
  // Throws ScriptError with the line number if the text is invalid.
  InputActionAsset(std::string_view text, std::string_view name);
  explicit InputActionAsset(std::string_view name);
  InputActionAsset(const InputActionAsset&) = delete;

  std::deque<InputActionMap>& Maps() { return _maps; }
  InputActionMap& Map(std::string_view name);  // throws std::out_of_range if there is none
  const std::vector<ControlScheme>& Schemes() const { return _schemes; }

 private:
  class Reader;

  std::deque<InputActionMap> _maps;
  std::vector<ControlScheme> _schemes;
};

}  // namespace engine
