#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class CanvasGroup;
class Image;
}  // namespace engine

// A control that the player may move, size and fade. Its object's name is its name in a layout, and its parent is a
// point at an edge of the screen, so that a stored place holds for a screen of any shape.
class BaseDraggableItemWithBoundsV2 : public engine::Component {
 public:
  bool interactable = true;
  BaseDraggableItemWithBoundsV2* FollowedItem() const { return _followedItem.Get(); }  // whose place it takes
  engine::CanvasGroup& CanvasGroup() const;

  void SetPositionAndScale(const engine::Vec3& position, const engine::Vec3& scale, float alpha);
  const engine::Bounds& Bounds() const { return _cachedBounds; }
  void UpdateBoundsCache() { _cachedBounds = CalculateBounds(); }

  static void Describe(engine::ClassBuilder<BaseDraggableItemWithBoundsV2>& is);

 protected:
  virtual engine::Bounds CalculateBounds() const = 0;

 private:
  engine::Ref<BaseDraggableItemWithBoundsV2> _followedItem;
  engine::Bounds _cachedBounds;
};

// The kind on the display's controls. It claims no room, so controls may lie over each other.
class DraggableItemWithWidgetBoundsV2 : public BaseDraggableItemWithBoundsV2 {
 public:
  static void Describe(engine::ClassBuilder<DraggableItemWithWidgetBoundsV2>& is);

 private:
  engine::Bounds CalculateBounds() const override { return {}; }
};
