/*
 * Runs what a click sets off: the sound, then `_call`, then the template's bindings and last
 * OnClick. Calls by name end in MethodBinding::Call, which looks the method up in the target's
 * class description and converts the argument text to the type that the method takes. Called code
 * may destroy the button, so Click holds a Ref to it and checks that before going on.
 */
#include "engine/ui/Button.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/ui/Theme.h"

namespace engine {

ENGINE_DESCRIBE(MethodBinding) {
  is.Fields<&MethodBinding::target, &MethodBinding::method, &MethodBinding::argument>();
}

void MethodBinding::Call() const {
  if (!target) return;
  const ClassInfo& targetClass = target->Class();
  const MethodInfo* const found = targetClass.FindMethod(method);
  if (!found) return Log::Error("[Button] {0} has no method {1}", targetClass.Name(), method);
  void* const instance = targetClass.Instance(*target);
  const TypeInfo* const type = found->Argument();
  if (!type || argument.empty()) return found->Call(instance);
  if (type->kind == TypeKind::String) return found->Call(instance, &argument);
  if (type->kind > TypeKind::Enum) return Log::Error("[Button] {0} takes no value that fits a button", method);
  alignas(int64_t) char value[sizeof(int64_t)] = {};
  try {
    // An enum name such as Fit is not JSON text by itself, so it is wrapped as a value; 2 or true
    // is parsed.
    ReadJson(type->kind == TypeKind::Enum ? Json(argument) : Json::Parse(argument), *type, value);
  } catch (const JsonError&) {
    return Log::Error("[Button] {0}.{1} does not take \"{2}\"", targetClass.Name(), method, argument);
  }
  found->Call(instance, value);
}

ENGINE_DESCRIBE(Button) {
  is.Base<Selectable>();
  is.Field("bindings", &Button::Bindings);
  is.Fields<&Button::_sound, &Button::_call>();
}

void Button::OnPointerClick(const PointerEvent&) {
  Click();
}

void Button::CallUpwards() const {
  // "ShowTab 2" splits at 7 into "ShowTab" and "2". Without a blank, both minimums give the size,
  // and the argument is empty.
  const size_t blank = std::min(_call.find(' '), _call.size());
  MethodBinding binding{nullptr, _call.substr(0, blank), _call.substr(std::min(blank + 1, _call.size()))};
  for (const SceneObject* object = &Owner(); object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      if (!component->Class().FindMethod(binding.method)) continue;
      binding.target = component.get();
      return binding.Call();
    }
  }
  Log::Error("[Button] Nothing above {0} has a method {1}", Owner().Name(), binding.method);
}

void Button::Click() {
  if (!IsUsable()) return;
  if (!_sound.empty()) Theme::OnSound(_sound, *this);
  const Ref<Button> self = this;
  if (!_call.empty()) CallUpwards();
  if (!self) return;
  // Loops over a copy, because a called method may change Bindings or destroy the button.
  for (const MethodBinding& binding : std::vector(Bindings)) binding.Call();
  if (self) OnClick();
}

}  // namespace engine
