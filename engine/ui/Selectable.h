#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// The tints of a control's picture. Parts above 1 make it lighter.
struct StateColors {
  Color normal{1, 1, 1, 1}, hovered{1.18f, 1.18f, 1.18f, 1}, pressed{0.78f, 0.78f, 0.78f, 1};
  Color selected{1.1f, 1.1f, 1.1f, 1}, disabled{0.55f, 0.55f, 0.6f, 0.55f};
  bool operator==(const StateColors&) const = default;
  static void Describe(ClassBuilder<StateColors>& is);
};

// What all controls share: they can be switched off, show how they stand to the pointer, and take the keyboard.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  // Whether the player may use it. A control in a locked CanvasGroup is not usable either; see IsUsable.
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool interactable);
  bool IsUsable() const;
  bool IsFocused() const { return Pointer::Focused() == this; }

  // The picture that is tinted; by default the one on its own object.
  Graphic* Target() const;
  void SetTarget(Graphic* target) { _target = target; }
  const StateColors& Colors() const { return _colors; }
  void SetColors(const StateColors& colors);

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  static void Describe(ClassBuilder<Selectable>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  // The keyboard came or went.
  virtual void OnFocusChanged([[maybe_unused]] bool isFocused) {}
  void ShowState();

 private:
  friend class Pointer;
  friend class CanvasWalk;
  bool Fade(float seconds);  // false when the tint has arrived

  bool _isInteractable = true;
  bool _isHovered = false, _isPressed = false, _isFading = false, _wasUsable = true;
  Ref<Graphic> _target;
  StateColors _colors;
};

}  // namespace engine
