#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

// This folder has the testers' tools on top of the game: the console with its window, and text overlays.

namespace engine {

class ConsoleVariableBase;

// The testers' console, which shows the log, runs actions and changes variables.
class Console {
 public:
  // Actions are removed when their owner is destroyed. A new action replaces an earlier one with the same name.
  static void AddAction(const Object* owner, std::string name, std::function<void()> run);
  // Runs a line as if a tester had typed it: "Toggle FPSDisplay" runs the action, "Fog = true" sets the variable.
  // Returns false and logs the reason if the name is unknown or the value is invalid.
  static bool Run(std::string_view text);
  static std::vector<std::string> Actions();
  static const std::vector<ConsoleVariableBase*>& Variables();

  static void Open();
  static void Close();
  static bool IsOpen();
  static Event<> OnOpened, OnClosed;
};

// The part of a variable that does not depend on its type.
class ConsoleVariableBase : public Object {
 public:
  const std::string& Name() const { return _name; }
  virtual std::string Text() const = 0;
  virtual bool SetText(std::string_view text) = 0;  // returns false and changes nothing if the value is invalid

 protected:
  explicit ConsoleVariableBase(std::string name);
  ~ConsoleVariableBase() override;

  static bool Parse(std::string_view text, bool& value);
  static bool Parse(std::string_view text, int& value);
  static bool Parse(std::string_view text, float& value);
  static bool Parse(std::string_view text, std::string& value);

 private:
  std::string _name;
};

// A value that testers may change while the game runs: a bool, int, float or string. It is listed in the console while
// it exists.
//
//   ConsoleVariable<bool> showLines("ShowLines", false);
template <class T>
class ConsoleVariable final : public ConsoleVariableBase {
 public:
  ConsoleVariable(std::string name, T value) : ConsoleVariableBase(std::move(name)), _value(std::move(value)) {}

  const T& Get() const { return _value; }
  void Set(T value) {
    if (value == _value) return;
    _value = std::move(value);
    OnChanged(_value);
  }
  Event<const T&> OnChanged;

  std::string Text() const override { return ToText(_value); }
  bool SetText(std::string_view text) override {
    T value{};
    if (!Parse(text, value)) return false;
    Set(std::move(value));
    return true;
  }

 private:
  T _value;
};

}  // namespace engine
