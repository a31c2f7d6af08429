#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

class BaseDraggableItemWithBoundsV2;
namespace engine {
class CanvasGroup;
class Slider;
class UiRect;
}  // namespace engine

// Moves a control that is partly or entirely outside of the screen to its edge. A layout that was made for a wider
// screen can have such controls.
void KeepOnScreen(engine::UiRect& control);

// Receives the press and drag events of the controls in the layout editor. Keeps controls apart that must not overlap.
class IDraggableItemWithBoundsEventsListenerV2 {
 public:
  virtual ~IDraggableItemWithBoundsEventsListenerV2() = default;
  virtual void OnPress(BaseDraggableItemWithBoundsV2& item, bool isPressed) = 0;
  virtual void OnDrag(BaseDraggableItemWithBoundsV2& item) = 0;
  virtual void OnDragEnd(BaseDraggableItemWithBoundsV2& item) = 0;
};

// Widgets of the layout editor that are shared by all items, and used by the selected one.
struct LayoutEditorTools {
  engine::Ref<engine::Slider> slider, alphaSlider;  // for the size, and for the opacity
  engine::Ref<engine::SceneObject> hightLight, slidersPanel;
};

// A control that the player can move, scale and fade. Layouts refer to it by the name of its object. Positions are
// relative to the anchor at an edge of the screen, so that a layout fits screens of any aspect ratio.
class BaseDraggableItemWithBoundsV2 : public engine::Component {
 public:
  bool interactable = true;
  // The item whose position this one follows. May be null.
  BaseDraggableItemWithBoundsV2* FollowedItem() const { return _followedItem.Get(); }
  engine::CanvasGroup& CanvasGroup() const;

  engine::Vec3 Position() const;  // as the player has chosen it, even if FitToScreen shows the control elsewhere
  void SetPositionAndScale(const engine::Vec3& position, const engine::Vec3& scale, float alpha);
  // Shows the control at its position, or at the edge of the screen while that is outside.
  void FitToScreen();
  const engine::Bounds& Bounds() const { return _cachedBounds; }
  void UpdateBoundsCache() { _cachedBounds = CalculateBounds(); }

  // --- For the layout editor
  void Init(IDraggableItemWithBoundsEventsListenerV2& listener);
  virtual void AddCollider(const LayoutEditorTools& tools) = 0;  // makes the item draggable
  bool CanStayInIntersections() const { return _canStayInIntersections; }
  const engine::Vec3& InitScale() const { return _initScale; }
  // Ignored if the item is not interactable.
  void SetScaleMultiplayer(float multiplier);  // relative to the scale at Init
  void RestoreStartPosition();

  static void Describe(engine::ClassBuilder<BaseDraggableItemWithBoundsV2>& is);

 protected:
  virtual engine::Bounds CalculateBounds() const = 0;

  engine::Ref<IDraggableItemWithBoundsEventsListenerV2> _listener;
  engine::Vec3 _startPosition;  // at the start of the last drag

 private:
  // Makes a control that is often hidden in a battle visible in the layout editor.
  bool _forceChangeStateToActive = false;
  bool _canStayInIntersections = false;
  engine::Ref<BaseDraggableItemWithBoundsV2> _followedItem;
  engine::Bounds _cachedBounds;
  engine::Vec2 _chosenPosition, _shownPosition;  // differ while it is shown at the edge
  engine::Vec3 _initScale{1, 1, 1};
};

// A control of the HUD. Its bounds are empty, because the player may let controls overlap.
class DraggableItemWithWidgetBoundsV2 : public BaseDraggableItemWithBoundsV2 {
 public:
  void AddCollider(const LayoutEditorTools& tools) override;
  static void Describe(engine::ClassBuilder<DraggableItemWithWidgetBoundsV2>& is);

 private:
  engine::Bounds CalculateBounds() const override { return {}; }
};
