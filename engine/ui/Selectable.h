#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// The tints of a control's graphic by state. Components above 1 make it lighter. The alpha also applies to everything
// on the control.
struct StateColors {
  Color normal{1, 1, 1, 1}, hovered{1.2f, 1.2f, 1.2f, 1}, pressed{0.75f, 0.75f, 0.75f, 1}, focused{1, 1, 1, 1};
  Color disabled{0.6f, 0.6f, 0.65f, 0.45f};
  bool operator==(const StateColors&) const = default;
  static void Describe(ClassBuilder<StateColors>& is);
};

// Base class of all controls. They can be disabled, show whether they are hovered or pressed, and take the keyboard
// focus.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  // The control's own setting. See also IsUsable.
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool interactable) { _isInteractable = interactable; }
  // Interactable, active, and not in a CanvasGroup that disables input.
  bool IsUsable() const;
  bool IsFocused() const { return Pointer::Focused() == this; }

  // --- for keys and gamepads: see FocusNavigation
  bool TakesFocus() const { return _takesFocus; }
  void SetTakesFocus(bool takes) { _takesFocus = takes; }
  // Whether the control is the main action of its screen, which gets the focus first.
  bool IsDefault() const { return _isDefault; }
  void SetDefault(bool isDefault) { _isDefault = isDefault; }
  // Called for an arrow key while the control has the focus. Returns true if the control has used it; otherwise the
  // focus moves.
  virtual bool OnStep([[maybe_unused]] Vec2 direction) { return false; }

  // The graphic that is tinted. By default, the one on its own object.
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
  // Called when the control gets or loses the keyboard focus.
  virtual void OnFocusChanged([[maybe_unused]] bool isFocused) {}

 private:
  friend class CanvasWalk;
  friend class Pointer;
  // Fades the tint towards that of the current state. Returns the alpha for everything on the control.
  float Show(bool isUsable);

  bool _isInteractable = true, _takesFocus = true, _isDefault = false;
  bool _isHovered = false, _isPressed = false;
  bool _isShown = false;  // false until the first tint has been set, which does not fade
  Color _tint;
  Ref<Graphic> _target;
  StateColors _colors;
};

}  // namespace engine
