#include "engine/debug/Console.h"

#include <algorithm>
#include <climits>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/input/Devices.h"
#include "engine/ui/Widgets.h"

namespace engine {

Event<> Console::OnOpened, Console::OnClosed;

namespace {

struct Action {
  Ref<const Object> owner;
  std::string name;
  std::function<void()> run;
};

std::vector<Action>& LiveActions() {
  static std::vector<Action> actions;
  std::erase_if(actions, [](const Action& action) { return !action.owner; });
  return actions;
}

std::vector<ConsoleVariableBase*>& AllVariables() {
  static std::vector<ConsoleVariableBase*> variables;
  return variables;
}

// Blocks the pointer for the screens behind the console, and closes it with the back key.
class ConsoleCover : public Component, public BackHandler {
 public:
  bool OnBack() override {
    Console::Close();
    return true;
  }
};

bool isOpen = false;
Ref<SceneObject> cover;

SceneObject& MakeCover() {
  SceneObject& object = widgets::AddCanvas("Console", INT_MAX).Owner();
  SceneObject::KeepAcrossScenes(object);
  object.AddComponent<ConsoleCover>();
  widgets::AddImage(object, "Cover", Shape::Plain, {0, 0, 0, 0}).Rectangle().Fill();
  return object;
}

template <class T>
bool ReadNumber(std::string_view text, T& value) {
  const std::optional<T> number = ParseNumber<T>(text);
  value = number.value_or(value);
  return number.has_value();
}

}  // namespace

void Console::AddAction(const Object* owner, std::string name, std::function<void()> run) {
  auto& actions = LiveActions();
  const auto known = std::ranges::find(actions, name, &Action::name);
  Action action{owner, std::move(name), std::move(run)};
  if (known == actions.end()) {
    actions.push_back(std::move(action));
  } else {
    *known = std::move(action);
  }
}

bool Console::Run(std::string_view text) {
  const std::string_view typed = Trim(text);
  const auto& actions = LiveActions();
  if (const auto action = std::ranges::find(actions, typed, &Action::name); action != actions.end()) {
    const auto run = action->run;  // copied, because the action may add and replace actions
    run();
    return true;
  }
  const size_t sign = typed.find('=');
  const auto& variables = AllVariables();
  const auto variable = std::ranges::find(variables, Trim(typed.substr(0, sign)), &ConsoleVariableBase::Name);
  if (sign == std::string_view::npos || variable == variables.end()) {
    std::string known;
    for (const Action& action : actions) known += (known.empty() ? "" : ", ") + action.name;
    for (const ConsoleVariableBase* other : variables) known += (known.empty() ? "" : ", ") + other->Name() + " = ...";
    Log::Error("[Console] There is no action '{0}', only: {1}", typed, known);
    return false;
  }
  if ((*variable)->SetText(Trim(typed.substr(sign + 1)))) return true;
  Log::Error("[Console] '{0}' does not fit", typed);
  return false;
}

std::vector<std::string> Console::Actions() {
  std::vector<std::string> names;
  for (const Action& action : LiveActions()) names.push_back(action.name);
  return names;
}

const std::vector<ConsoleVariableBase*>& Console::Variables() {
  return AllVariables();
}

void Console::Open() {
  if (std::exchange(isOpen, true)) return;
  cover = &MakeCover();
  Pointer::SetFocus(nullptr);
  Devices::StartText();
  OnOpened();
}
void Console::Close() {
  if (!std::exchange(isOpen, false)) return;
  SceneObject::Destroy(cover.Get());
  Devices::StopText();
  OnClosed();
}
bool Console::IsOpen() {
  return isOpen;
}

ConsoleVariableBase::ConsoleVariableBase(std::string name) : _name(std::move(name)) {
  AllVariables().push_back(this);
}
ConsoleVariableBase::~ConsoleVariableBase() {
  std::erase(AllVariables(), this);
}

bool ConsoleVariableBase::Parse(std::string_view text, bool& value) {
  value = text == "True" || text == "true" || text == "1";
  return value || text == "False" || text == "false" || text == "0";
}
bool ConsoleVariableBase::Parse(std::string_view text, int& value) {
  return ReadNumber(text, value);
}
bool ConsoleVariableBase::Parse(std::string_view text, float& value) {
  return ReadNumber(text, value);
}
bool ConsoleVariableBase::Parse(std::string_view text, std::string& value) {
  value = text;
  return true;
}

}  // namespace engine
