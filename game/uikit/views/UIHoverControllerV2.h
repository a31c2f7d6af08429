#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class UiRect;
}

// A small panel that explains something: "Kit/Hover".
class UIHover : public engine::Component {
 public:
  void Enable();
  void Disable();
  // False where it is seen, or unseen, already. Below a hidden parent it counts as hidden.
  bool SetState(bool state);
  static void Describe(engine::ClassBuilder<UIHover>& is);

 protected:
  virtual void OnHoverEnabled() {}
  virtual void OnHoverDisabled() {}
};

// Opens a hover; the next click, wherever, closes it.
class UIHoverControllerV2 : public engine::Component {
 public:
  void ShowHover() { ShowHoverFor(_hover->Owner()); }
  virtual void OnSomeObjectClicked(engine::SceneObject& go) { &go == &Owner() ? ShowHoverFor(go) : HideHover(go); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<UIHoverControllerV2>& is);

 protected:
  // With the object that was clicked.
  virtual void ShowHoverFor(engine::SceneObject& go);
  virtual void HideHover(engine::SceneObject&) { _hover->Disable(); }
  // Shows it above the middle of a thing in a list, or over it where only so it stays inside.
  void ShowHoverAbove(engine::SceneObject& item, const engine::UiRect& within);

  engine::Ref<UIHover> _hover;

 private:
  void OnLeftClick();

  bool _pressed = false;  // the next click closes it
};
