#pragma once

#include <string>
#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

// A method that a template binds to a control, by its name in the class description.
struct MethodBinding {
  Ref<Component> target;
  std::string method;
  std::string argument;  // if the method takes one: a number, a text, true, or the name of an enumeration's value

  void Call() const;
  static void Describe(ClassBuilder<MethodBinding>& is);
};

//   _battleBtn->OnClick.Add(this, &Lobby::OnBattleBtnClicked);
class Button : public Selectable, public ClickHandler {
 public:
  Event<> OnClick;
  // What a template bound to it; these are called first, and OnClick.RemoveAll leaves them.
  std::vector<MethodBinding> Bindings;

  // "OnBuyBtnClicked", or with an argument "ShowTab 2": a described method of the nearest component, from its own
  // object up, that has it. So a piece's button reaches whatever screen it is put into.
  void SetCall(std::string_view call) { _call = call; }

  // Heard on a click; empty: none.
  const std::string& Sound() const { return _sound; }
  void SetSound(std::string_view sound) { _sound = sound; }
  // As if the player had clicked; nothing while it is not usable.
  void Click();

  void OnPointerClick(const PointerEvent& event) override;
  static void Describe(ClassBuilder<Button>& is);

 private:
  void CallUpwards() const;

  std::string _sound = "click", _call;
};

}  // namespace engine
