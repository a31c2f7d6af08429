#include "engine/input/InputActionAsset.h"

#include <map>
#include <span>

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/model/Script.h"
#include "engine/storage/Resources.h"

namespace engine {

InputActionMap::InputActionMap(std::string name, std::vector<InputAction> actions)
    : _name(std::move(name)), _actions(std::move(actions)) {}

InputAction& InputActionMap::Action(std::string_view name) {
  const auto action = std::ranges::find(_actions, name, &InputAction::Name);
  if (action == _actions.end()) throw std::out_of_range(Format("The map {0} has no action {1}", _name, name));
  return *action;
}

bool InputActionMap::IsBoundTo(const InputControl& control) const {
  for (const InputAction& action : _actions) {
    for (const InputBinding& binding : action.Bindings()) {
      if (std::ranges::count(binding.parts, control, &InputBinding::Part::control) > 0) return true;
    }
  }
  return false;
}

void InputActionMap::Enable() {
  if (std::exchange(_isEnabled, true)) return;
  for (InputAction& action : _actions) action.Enable();
  Input::Listen(*this);
}

void InputActionMap::Disable() {
  if (!std::exchange(_isEnabled, false)) return;
  // A handler may enable the map again or destroy it, which ends the loop.
  const Ref<InputActionMap> self = this;
  for (size_t i = 0; self && !_isEnabled && i < _actions.size(); ++i) _actions[i].Disable();
}

void InputActionMap::TakeOver(InputActionMap& from) {
  if (&from == this) return Enable();
  Enable();
  for (InputAction& action : _actions) {
    const auto before = std::ranges::find(from._actions, action.Name(), &InputAction::Name);
    if (before != from._actions.end()) action.TakeOver(*before);
  }
  from.Disable();
}

void InputActionMap::Step(void (InputAction::*step)()) {
  const Ref<InputActionMap> self = this;
  for (size_t i = 0; self && _isEnabled && i < _actions.size(); ++i) (_actions[i].*step)();
}

class InputActionAsset::Reader {
 public:
  explicit Reader(InputActionAsset& asset) : _asset(asset) {}

  void Read(const Script::Line& line) {
    if (line.words.size() < 2) Refuse("a name is missing after '{0}'", line.words[0]);
    if (!line.block.empty()) Refuse("a comma is missing after '{0}'", line.words.back());
    const std::string &kind = line.words[0], &name = line.words[1];
    const Words rest = Words(line.words).subspan(2);
    if (kind == "scheme") return ReadScheme(name, rest);
    if (kind == "group") return ReadGroup(name, rest);
    if (kind == "button") return ReadSet(name, InputAction::Type::Button, rest);
    if (kind == "value") return ReadSet(name, InputAction::Type::Value, rest);
    if (kind == "map") return ReadMap(name, rest);
    Refuse("no line begins with '{0}'", kind);
  }

 private:
  using Words = std::span<const std::string>;
  struct Set {
    InputAction::Type type;
    std::vector<InputBinding> bindings;
  };

  [[noreturn]] static void Refuse(std::string_view why, std::string_view word) {
    throw std::invalid_argument(Format(why, word));
  }
  static std::string LayoutOf(const std::string& path) { return path.substr(1, path.find('>') - 1); }

  void ReadScheme(const std::string& name, Words devices) {
    ControlScheme& scheme = _asset._schemes.emplace_back(ControlScheme{name});
    for (const std::string& device : devices) scheme.layouts.push_back(LayoutOf(device));
    ReadGroup(name, devices);
  }

  void ReadGroup(const std::string& name, Words devices) {
    for (const std::string& device : devices) _groups[LayoutOf(device)] = name;
  }

  void ReadSet(const std::string& name, InputAction::Type type, Words words) {
    Set set{type};
    while (!words.empty()) {
      const size_t length = std::ranges::find(words, ",") - words.begin();
      if (length == 1 && !words[0].starts_with('<')) {
        std::ranges::copy(SetOf(words[0]).bindings, std::back_inserter(set.bindings));
      } else {
        set.bindings.push_back(ReadBinding(words.first(length)));
      }
      words = words.subspan(std::min(length + 1, words.size()));
    }
    if (!_sets.emplace(name, std::move(set)).second) Refuse("'{0}' stands twice", name);
  }

  InputBinding ReadBinding(Words words) {
    InputBinding binding;
    for (const std::string& word : words) {
      if (word.starts_with('<')) {
        AddParts(binding, word);
      } else if (word.ends_with(':')) {
        binding.name = word.substr(0, word.size() - 1);
        std::ranges::replace(binding.name, '_', ' ');
      } else if (word.starts_with("in(")) {
        binding.group = word.substr(3, word.size() - 4);
      } else if (!binding.SetComposite(word) && !binding.SetInteraction(word) && !binding.AddProcessor(word)) {
        Refuse("'{0}' means nothing in a binding", word);
      }
    }
    if (binding.parts.size() != binding.WantedParts()) Refuse("{0} controls are needed", ToText(binding.WantedParts()));
    return binding;
  }

  void AddParts(InputBinding& binding, const std::string& path) {
    if (path.ends_with("/*")) {
      for (const char* side : {"up", "down", "left", "right"})
        AddParts(binding, path.substr(0, path.size() - 1) + side);
      return;
    }
    binding.parts.push_back({path, Input::FindControl(path)});
    binding.group = _groups[LayoutOf(path)];
  }

  void ReadMap(const std::string& name, Words words) {
    std::vector<InputAction> actions;
    for (const std::string& word : words) {
      if (word == ",") continue;
      const size_t equals = word.find('=');
      const Set& set = SetOf(equals == word.npos ? word : word.substr(equals + 1));
      actions.emplace_back(word.substr(0, equals), set.type, set.bindings);
    }
    _asset._maps.emplace_back(name, std::move(actions));
  }

  const Set& SetOf(const std::string& name) const {
    const auto set = _sets.find(name);
    if (set == _sets.end()) Refuse("no button or value '{0}' stands above", name);
    return set->second;
  }

  InputActionAsset& _asset;
  std::map<std::string, Set> _sets;
  std::map<std::string, std::string> _groups;  // control scheme by device layout
};

namespace {

std::string TextOf(std::string_view name) {
  std::string text;
  if (!Resources::ReadText(Format("Input/{0}", name), text)) throw ScriptError(Format("There is no Input/{0}", name));
  return text;
}

}  // namespace

InputActionAsset::InputActionAsset(std::string_view name) : InputActionAsset(TextOf(name), name) {}

InputActionAsset::InputActionAsset(std::string_view text, std::string_view name) {
  Reader reader(*this);
  const Script script(text);
  for (const Script::Line& line : script.Lines()) {
    try {
      reader.Read(line);
    } catch (const std::invalid_argument& error) {
      throw ScriptError(Format("Input/{0}, line {1}: {2}", name, line.number, error.what()));
    }
  }
}

InputActionMap& InputActionAsset::Map(std::string_view name) {
  const auto map = std::ranges::find(_maps, name, &InputActionMap::Name);
  if (map == _maps.end()) throw std::out_of_range(Format("There is no action map {0}", name));
  return *map;
}

}  // namespace engine
