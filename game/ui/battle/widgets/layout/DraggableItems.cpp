#include "game/ui/battle/widgets/layout/DraggableItems.h"

#include "engine/ui/Widgets.h"
#include "game/ui/battle/widgets/layout/LumenGUIDragAndDropElement.h"

using namespace engine;
using DraggableItem = BaseDraggableItemWithBoundsV2;

ENGINE_DESCRIBE(BaseDraggableItemWithBoundsV2) {
  is.Fields<&DraggableItem::interactable, &DraggableItem::_followedItem, &DraggableItem::_forceChangeStateToActive,
            &DraggableItem::_canStayInIntersections>();
}
ENGINE_DESCRIBE(DraggableItemWithWidgetBoundsV2) {
  is.Base<BaseDraggableItemWithBoundsV2>();
}

void KeepOnScreen(UiRect& control) {
  const Canvas* const canvas = control.RootCanvas();
  if (!canvas) return;
  const Rect own = control.ScreenRect();
  const Vec2 corner{own.x, own.y}, room = canvas->Rectangle().ScreenRect().Size() - own.Size();
  // A control that is larger than the screen must cover it completely.
  const auto within = [](float value, float limit) {
    return Clamp(value, std::min(limit, 0.0f), std::max(limit, 0.0f));
  };
  const Vec2 way = Vec2{within(corner.x, room.x), within(corner.y, room.y)} - corner;
  if (way != Vec2{}) control.Owner().SetPosition(control.Owner().Position() + Vec3{way.x, way.y, 0});
}

CanvasGroup& DraggableItem::CanvasGroup() const {
  auto* const group = GetComponent<engine::CanvasGroup>();
  return group ? *group : Owner().AddComponent<engine::CanvasGroup>();
}

Vec3 DraggableItem::Position() const {
  constexpr float kSame = 0.1f;
  const Vec2 shown = UiRect::Of(Owner()).AnchoredPosition();
  const Vec2 position = Distance(shown, _shownPosition) < kSame ? _chosenPosition : shown;
  return {position.x, position.y, 0};
}

void DraggableItem::FitToScreen() {
  UiRect& rectangle = UiRect::Of(Owner());
  const Vec3 position = Position();
  rectangle.SetAnchoredPosition({position.x, position.y});
  KeepOnScreen(rectangle);
  _chosenPosition = {position.x, position.y};
  _shownPosition = rectangle.AnchoredPosition();
}

void DraggableItem::SetPositionAndScale(const Vec3& position, const Vec3& scale, float alpha) {
  _chosenPosition = _shownPosition = {position.x, position.y};
  UiRect::Of(Owner()).SetAnchoredPosition(_shownPosition);
  Owner().SetLocalScale(scale);
  CanvasGroup().SetAlpha(alpha);
  UpdateBoundsCache();
}

void DraggableItem::Init(IDraggableItemWithBoundsEventsListenerV2& listener) {
  _listener = &listener;
  if (_forceChangeStateToActive) Owner().SetActive(true);
  _initScale = Owner().LocalScale();
  _startPosition = Position();
  UpdateBoundsCache();
}

void DraggableItem::SetScaleMultiplayer(float multiplier) {
  if (!interactable) return;
  Owner().SetLocalScale(_initScale * multiplier);
  UpdateBoundsCache();
}

void DraggableItem::RestoreStartPosition() {
  if (interactable) UiRect::Of(Owner()).SetAnchoredPosition({_startPosition.x, _startPosition.y});
}

void DraggableItemWithWidgetBoundsV2::AddCollider(const LayoutEditorTools& tools) {
  // Hidden, because it would cover the item that it follows.
  if (FollowedItem()) return Owner().SetActive(false);
  CanvasGroup().SetBlocksPointer(true);
  Image& outline = widgets::AddImage(Owner(), "Outline", Shape::Frame, {0.8f, 0.8f, 0.8f, 0.35f});
  outline.Rectangle().Fill();
  auto& element = Owner().AddComponent<LumenGUIDragAndDropElement>();
  element.SetTarget(&outline);
  element.Init(tools);
}
