#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

// This folder has what testers see over the game: the console with its window, and overlays of text.

namespace engine {

class ConsoleVariableBase;

// The testers' window onto the running game: it shows the log, runs actions and changes variables.
class Console {
 public:
  // The action is gone when its owner is; a later one of the same name takes its place.
  static void AddAction(const Object* owner, std::string name, std::function<void()> run);
  // What a tester could type: "Toggle FPSDisplay" runs the action, "Fog = true" sets the variable. False, with a line
  // in the log, when there is no such thing or the value does not fit.
  static bool Run(std::string_view text);
  static std::vector<std::string> Actions();
  static const std::vector<ConsoleVariableBase*>& Variables();

  static void Open();
  static void Close();
  static bool IsOpen();
  static Event<> OnOpened, OnClosed;
};

// What the console knows of a variable.
class ConsoleVariableBase : public Object {
 public:
  const std::string& Name() const { return _name; }
  virtual std::string Text() const = 0;
  virtual bool SetText(std::string_view text) = 0;  // false, and no change, when it does not fit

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

// A value that testers may change while the game runs: a bool, an int, a float or a text. It is in the console for as
// long as it lives.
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
