#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

class BaseDraggableItemWithBoundsV2;
namespace engine {
class CanvasGroup;
class Slider;
}  // namespace engine

// Hears from kinds of items that claim room, and keeps them off each other.
class IDraggableItemWithBoundsEventsListenerV2 {
 public:
  virtual ~IDraggableItemWithBoundsEventsListenerV2() = default;
  virtual void OnPress(BaseDraggableItemWithBoundsV2& item, bool isPressed) = 0;
  virtual void OnDrag(BaseDraggableItemWithBoundsV2& item) = 0;
  virtual void OnDragEnd(BaseDraggableItemWithBoundsV2& item) = 0;
};

// What the layout's editor lends to the item that is picked.
struct LayoutEditorTools {
  engine::Ref<engine::Slider> slider, alphaSlider;  // for the size, and for the opacity
  engine::Ref<engine::SceneObject> hightLight, slidersPanel;
};

// A control that the player may move, size and fade. Its object's name is its name in a layout. Its place counts from
// its anchor, at an edge of the screen, so that a stored one holds for a screen of any shape.
class BaseDraggableItemWithBoundsV2 : public engine::Component {
 public:
  bool interactable = true;
  BaseDraggableItemWithBoundsV2* FollowedItem() const { return _followedItem.Get(); }  // whose place it takes
  engine::CanvasGroup& CanvasGroup() const;

  engine::Vec3 Position() const;
  void SetPositionAndScale(const engine::Vec3& position, const engine::Vec3& scale, float alpha);
  const engine::Bounds& Bounds() const { return _cachedBounds; }
  void UpdateBoundsCache() { _cachedBounds = CalculateBounds(); }

  // --- In the editor
  void Init(IDraggableItemWithBoundsEventsListenerV2& listener);
  virtual void AddCollider(const LayoutEditorTools& tools) = 0;  // from now on it takes the pointer
  bool CanStayInIntersections() const { return _canStayInIntersections; }
  const engine::Vec3& InitScale() const { return _initScale; }
  // Only while it is interactable.
  void SetScaleMultiplayer(float multiplier);  // of the scale that Init found
  void RestoreStartPosition();

  static void Describe(engine::ClassBuilder<BaseDraggableItemWithBoundsV2>& is);

 protected:
  virtual engine::Bounds CalculateBounds() const = 0;

  engine::Ref<IDraggableItemWithBoundsEventsListenerV2> _listener;
  engine::Vec3 _startPosition;  // where the last drag began

 private:
  bool _forceChangeStateToActive = false;  // for one that a battle shows only now and then
  bool _canStayInIntersections = false;
  engine::Ref<BaseDraggableItemWithBoundsV2> _followedItem;
  engine::Bounds _cachedBounds;
  engine::Vec3 _initScale{1, 1, 1};
};

// The kind on the display's controls. It claims no room, so controls may lie over each other.
class DraggableItemWithWidgetBoundsV2 : public BaseDraggableItemWithBoundsV2 {
 public:
  void AddCollider(const LayoutEditorTools& tools) override;
  static void Describe(engine::ClassBuilder<DraggableItemWithWidgetBoundsV2>& is);

 private:
  engine::Bounds CalculateBounds() const override { return {}; }
};
