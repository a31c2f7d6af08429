#pragma once

#include <string>
#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

// A method that a template binds to a control, by its name in the class description.
struct MethodBinding {
  Ref<Component> target;
  std::string method;
  std::string argument;  // if the method takes one: a number, a text, true, or the name of an enum value

  void Call() const;
  static void Describe(ClassBuilder<MethodBinding>& is);
};

//   _battleBtn->OnClick.Add(this, &Lobby::OnBattleBtnClicked);
class Button : public Selectable, public ClickHandler {
 public:
  Event<> OnClick;
  // Bindings of the template. They are called before OnClick, and OnClick.RemoveAll does not remove them.
  std::vector<MethodBinding> Bindings;

  // `call` is "OnBuyBtnClicked", or "ShowTab 2" with an argument. The button calls this described method on the nearest
  // component that has it, from its own object upwards, so a reusable part can call the screen that contains it.
  void SetCall(std::string_view call) { _call = call; }

  // The sound played on a click. Empty: none.
  const std::string& Sound() const { return _sound; }
  void SetSound(std::string_view sound) { _sound = sound; }
  // Does the same as a click by the player. Ignored while the button is not usable.
  void Click();

  void OnPointerClick(const PointerEvent& event) override;
  static void Describe(ClassBuilder<Button>& is);

 private:
  void CallUpwards() const;

  std::string _sound = "click", _call;
};

}  // namespace engine
