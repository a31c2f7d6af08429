#include "game/ui/settings/editor/HUDConstructorV2.h"

#include "engine/input/Devices.h"
#include "engine/input/OnScreenControl.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"
#include "game/ui/battle/widgets/controls/TouchDoubleTapController.h"
#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"

using namespace engine;

namespace {

constexpr const char* MOVE_JOYSTICK_PATH = "LeftSideAnchor/Offset/MoveJoystick";
constexpr const char* JUMP_BUTTON_PATH = "RightSideAnchor/Offset/JumpBtn";

// Deletes everything except the draggable controls and their parents.
void DeleteWhatCannotBeMoved(SceneObject& object) {
  if (object.GetComponent<BaseDraggableItemWithBoundsV2>()) return;
  if (!object.GetComponentInChildren<BaseDraggableItemWithBoundsV2>(true)) return SceneObject::DestroyNow(&object);
  for (int i = object.ChildCount() - 1; i >= 0; --i) DeleteWhatCannotBeMoved(object.Child(i));
}

template <class T>
void DeleteAllComponents(SceneObject& hud) {
  for (T* component : hud.GetComponentsInChildren<T>(true)) SceneObject::DestroyNow(component);
}

void HideControl(SceneObject& hud, std::string_view path) {
  if (SceneObject* const control = Templates::FindPart(hud, path)) control->SetActive(false);
}

void Strip(SceneObject& hud) {
  DeleteWhatCannotBeMoved(hud);
  DeleteAllComponents<BaseHUDObjectV2>(hud);
  DeleteAllComponents<Button>(hud);
  DeleteAllComponents<OnScreenControl>(hud);
  DeleteAllComponents<TouchDoubleTapController>(hud);
  if (OptionsManager::UseFloatingJoy()) HideControl(hud, MOVE_JOYSTICK_PATH);
  if (OptionsManager::EnableDoubleTapJump() && Devices::HasTouchScreen()) HideControl(hud, JUMP_BUTTON_PATH);
}

// Touching edges count as an overlap.
bool Overlap(const Bounds& a, const Bounds& b) {
  const Vec3 way = a.center - b.center, reach = a.extents + b.extents;
  return std::abs(way.x) <= reach.x && std::abs(way.y) <= reach.y && std::abs(way.z) <= reach.z;
}

}  // namespace

HUDConstructorV2::HUDConstructorV2(HUDLayoutConstructorPopupV2& popup, float maxScaleMultiplayer,
                                   const LayoutEditorTools& tools)
    : _constructorPopup(&popup), _maxScaleMultiplayer(maxScaleMultiplayer), _tools(tools) {}

void HUDConstructorV2::Init(const SceneObject& hudTemplate, SceneObject& hudContainer, int layoutIndex) {
  // The copy must be inactive until it is stripped. Otherwise its widgets would look for a battle, and its buttons
  // would affect the running one.
  hudContainer.SetActive(false);
  SceneObject& hud = SceneObject::Clone(hudTemplate, &hudContainer);
  Strip(hud);
  hudContainer.SetActive(true);

  _hudLayout.emplace(hud);
  for (Item* item : hud.GetComponentsInChildren<Item>(true)) {
    item->Init(*this);
    item->AddCollider(_tools);
    _draggableItems.emplace_back(item);
  }
  Restore(layoutIndex);
  const auto fit = [this](auto&&...) {
    _hudLayout->FitToDevice();
    Clean();
  };
  Devices::OnDevicesChanged.Add(this, fit);
  Renderer::OnResized.Add(this, fit);
}

void HUDConstructorV2::Clean() {
  _constructorPopup->HideScaleSlider();
  _selectedItem = nullptr;
  _tools.hightLight->SetActive(false);
}

void HUDConstructorV2::Restore(int layoutIndex) {
  _hudLayout->RestoreOrDefault(layoutIndex);
  Clean();
}

void HUDConstructorV2::RestoreDefault() {
  _hudLayout->RestoreDefault();
  Clean();
}

// --- Items with bounds

void HUDConstructorV2::OnPress(Item& item, bool isPressed) {
  if (isPressed) _selectedItem = &item;
  ShowScaleSliderFor(item);
}

void HUDConstructorV2::OnDrag(Item& item) {
  _selectedItem = &item;
  _constructorPopup->HideScaleSlider();
}

void HUDConstructorV2::OnDragEnd(Item& item) {
  if (!_selectedItem || GetIntersections(item).empty()) return;
  _selectedItem->RestoreStartPosition();
  _selectedItem->UpdateBoundsCache();
}

std::vector<HUDConstructorV2::Item*> HUDConstructorV2::GetIntersections(const Item& item) const {
  std::vector<Item*> covered;
  if (item.CanStayInIntersections()) return covered;
  for (const Ref<Item>& other : _draggableItems) {
    if (other != &item && other->Owner().IsActiveSelf() && Overlap(other->Bounds(), item.Bounds()))
      covered.push_back(other.Get());
  }
  return covered;
}

void HUDConstructorV2::ShowScaleSliderFor(const Item& item) {
  if (!item.interactable) return _constructorPopup->HideScaleSlider();
  _constructorPopup->ShowScaleSlider(GetCurrentScaleValueForItem(item),
                                     {this, &HUDConstructorV2::OnScaleSliderProgressChanged});
}

float HUDConstructorV2::GetCurrentScaleValueForItem(const Item& item) const {
  return item.Owner().LocalScale().x / item.InitScale().x / _maxScaleMultiplayer;
}

void HUDConstructorV2::OnScaleSliderProgressChanged(float progress) {
  if (!_selectedItem) return;
  const float before = GetCurrentScaleValueForItem(*_selectedItem);
  _selectedItem->SetScaleMultiplayer(_maxScaleMultiplayer * progress);
  if (GetIntersections(*_selectedItem).empty()) return;
  _selectedItem->SetScaleMultiplayer(_maxScaleMultiplayer * before);
  ShowScaleSliderFor(*_selectedItem);
}
