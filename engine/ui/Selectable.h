#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// The tints of a control's picture; parts above 1 make it lighter. The alpha counts for all that lies on it too.
struct StateColors {
  Color normal{1, 1, 1, 1}, hovered{1.2f, 1.2f, 1.2f, 1}, pressed{0.75f, 0.75f, 0.75f, 1}, focused{1, 1, 1, 1};
  Color disabled{0.6f, 0.6f, 0.65f, 0.45f};
  bool operator==(const StateColors&) const = default;
  static void Describe(ClassBuilder<StateColors>& is);
};

// What all controls share: they can be switched off, show how they stand to the pointer, and take the keyboard.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  // Whether the player may use it. See also IsUsable.
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool interactable) { _isInteractable = interactable; }
  // Also awake, and in no locked CanvasGroup.
  bool IsUsable() const;
  bool IsFocused() const { return Pointer::Focused() == this; }

  // --- for keys and gamepads: see FocusNavigation
  bool TakesFocus() const { return _takesFocus; }
  void SetTakesFocus(bool takes) { _takesFocus = takes; }
  // The focus begins here.
  bool IsDefault() const { return _isDefault; }
  void SetDefault(bool isDefault) { _isDefault = isDefault; }
  // An arrow while it has the focus. True: it has a use for it, and the focus stays.
  virtual bool OnStep([[maybe_unused]] Vec2 direction) { return false; }

  // The picture that is tinted; by default the one on its own object.
  Graphic* Target() const { return _target ? _target.Get() : GetComponent<Graphic>(); }
  void SetTarget(Graphic* target) { _target = target; }
  const StateColors& Colors() const { return _colors; }
  void SetColors(const StateColors& colors) { _colors = colors; }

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

 private:
  friend class CanvasWalk;
  friend class Pointer;
  // Moves the tint on towards the state's. Returns the alpha for all that lies on the control.
  float Show(bool isUsable);

  bool _isInteractable = true, _takesFocus = true, _isDefault = false;
  bool _isHovered = false, _isPressed = false;
  bool _isShown = false;  // the first tint comes at once, the next ones fade in
  Color _tint;
  Ref<Graphic> _target;
  StateColors _colors;
};

}  // namespace engine
