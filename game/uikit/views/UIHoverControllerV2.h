#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

namespace engine {
class UiRect;
}

// A small panel that explains something (template "Kit/Hover").
class UIHover : public engine::Component {
 public:
  void Enable();
  void Disable();
  // Returns false if it is already in this state. A panel below a hidden parent counts as hidden.
  bool SetState(bool state);
  static void Describe(engine::ClassBuilder<UIHover>& is);

 protected:
  virtual void OnHoverEnabled() {}
  virtual void OnHoverDisabled() {}
};

// Opens a hover panel. The next click anywhere or the back key closes it.
class UIHoverControllerV2 : public engine::Component, public engine::BackHandler {
 public:
  void ShowHover() { ShowHoverFor(_hover->Owner()); }
  virtual void OnSomeObjectClicked(engine::SceneObject& go) { &go == &Owner() ? ShowHoverFor(go) : HideHover(go); }

  bool OnBack() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<UIHoverControllerV2>& is);

 protected:
  // `go` is the object that was clicked.
  virtual void ShowHoverFor(engine::SceneObject& go);
  virtual void HideHover(engine::SceneObject&) { _hover->Disable(); }
  // Shows the panel centred above `item`. If there is too little space in `within`, moves it down or left, over the
  // item.
  void ShowHoverAbove(engine::SceneObject& item, const engine::UiRect& within);

  engine::Ref<UIHover> _hover;

 private:
  void OnLeftClick();

  bool _pressed = false;  // true while the next click closes it
};
