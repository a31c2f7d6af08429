#include "game/ui/battle/widgets/layout/DraggableItems.h"

#include "engine/ui/Canvas.h"

using namespace engine;

ENGINE_DESCRIBE(BaseDraggableItemWithBoundsV2) {
  is.Fields<&BaseDraggableItemWithBoundsV2::interactable, &BaseDraggableItemWithBoundsV2::_followedItem>();
}
ENGINE_DESCRIBE(DraggableItemWithWidgetBoundsV2) {
  is.Base<BaseDraggableItemWithBoundsV2>();
}

CanvasGroup& BaseDraggableItemWithBoundsV2::CanvasGroup() const {
  auto* const group = GetComponent<engine::CanvasGroup>();
  return group ? *group : Owner().AddComponent<engine::CanvasGroup>();
}

void BaseDraggableItemWithBoundsV2::SetPositionAndScale(const Vec3& position, const Vec3& scale, float alpha) {
  Owner().SetLocalPosition(position);
  Owner().SetLocalScale(scale);
  CanvasGroup().SetAlpha(alpha);
  UpdateBoundsCache();
}
