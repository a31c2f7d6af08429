/*
 * Finds the viewer for an item and has it build the item's model. The item's kind is mapped to a
 * viewer type, the type to the first matching entry of the container list, and that viewer then
 * receives the item. The caller enables the returned viewer to make the model visible. All viewers
 * share one camera, whose field of view follows the screen's shape, and all are disposed when the
 * scene changes.
 */
#include "game/ui/menu/viewer/Viewer3DController.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/items/CCItem.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/uikit/motion/ItemRarityFogTextureV2.h"

using namespace engine;

namespace {

// Set in OnCreate, so the controller created last is the one that Instance returns.
Ref<Viewer3DController> instance;

// Kinds without a row count as having no viewer. The fighter isn't an item and is reached through
// Character instead.
constexpr std::pair<CCItemType, ContainedItemType> kViewers[] = {
    {CCItemType::WEAPON, ContainedItemType::Weapon},
    {CCItemType::GRENADE, ContainedItemType::Grenade},
    {CCItemType::BOOSTER, ContainedItemType::Boosters},
    {CCItemType::KILLSTREAK, ContainedItemType::KillStreak},
    {CCItemType::WEAR, ContainedItemType::Wear},
    {CCItemType::WEAPON_PART, ContainedItemType::WeaponPartBullets}};

}  // namespace

ENGINE_DESCRIBE(Viewer3DController) {
  is.Fields<&Viewer3DController::_containers, &Viewer3DController::_camera, &Viewer3DController::_haze>();
}

Viewer3DController* Viewer3DController::Instance() {
  return instance.Get();
}

void Viewer3DController::OnCreate() {
  instance = this;
  for (const Ref<View3DContainer>& container : _containers) {
    container->InitContainer(_camera.Get());
    // The lookup returns the first viewer of a type, so a different result means that an earlier
    // one has the same type. The later one is still initialised and disposed, but can't be found
    // by type.
    if (GetContainer(container->ItemType()) == container.Get()) continue;
    Log::Error("[Viewer3DController] _containersBindDict already have key {0}", container->ItemType());
  }
  // Must be stored before the first FitCamera, which overwrites the camera's value. Each resize
  // starts from this original, so changes don't add up.
  _fieldOfView = _camera->fieldOfView;
  FitCamera(Renderer::Width(), Renderer::Height());
  Renderer::OnResized.Add(this, &Viewer3DController::FitCamera);
  CustomSceneManager::OnSceneChange.Add(this, [this](const std::string&) { Dispose(); });
}

// Widens the view on screens that are narrower than 16:9, so that the models still fit between the panels.
void Viewer3DController::FitCamera(int width, int height) {
  // How much taller the view must be than at 16:9, and at least 1. A screen of 1200 by 900 gives
  // 1.33, one of 1920 by 1080 gives 1.
  const float taller = std::max(1.0f, 16.0f / 9 * static_cast<float>(height) / static_cast<float>(width));
  // The size of the view grows with the tangent of half the angle, so the factor applies to the
  // tangent and not to the angle. With a factor of 1.33, 60 degrees become about 75, which keeps
  // the visible width.
  _camera->fieldOfView = 2 * std::atan(std::tan(_fieldOfView * kDegToRad / 2) * taller) / kDegToRad;
}

View3DContainer* Viewer3DController::operator[](ContainedItemType type) const {
  View3DContainer* const container = GetContainer(type);
  if (!container) Log::Error("[Viewer3DController] There is no container with type {0} in _containersBindDict.", type);
  return container;
}

View3DContainer* Viewer3DController::GetContainer(ContainedItemType type) const {
  const auto found = std::ranges::find(_containers, type, [](const auto& each) { return each->ItemType(); });
  return found != _containers.end() ? found->Get() : nullptr;
}

CharacterView3DContainer* Viewer3DController::Character() const {
  // Null if there is no such viewer, which is also logged, or if it has another class.
  return dynamic_cast<CharacterView3DContainer*>((*this)[ContainedItemType::Character]);
}

bool Viewer3DController::IsAnyItemShown() const {
  return std::ranges::any_of(_containers, [](const Ref<View3DContainer>& container) {
    return container->IsShown() && container->ItemType() != ContainedItemType::Character;
  });
}

bool Viewer3DController::IsAnyBeingExamined() const {
  return std::ranges::any_of(_containers, [](const auto& container) { return container->IsBeingExamined(); });
}

ContainedItemType Viewer3DController::ViewerTypeOf(const CCItem& item) {
  const auto row = std::ranges::find(kViewers, item.ItemType(), [](const auto& each) { return each.first; });
  return row != std::end(kViewers) ? row->second : ContainedItemType::None;
}

View3DContainer* Viewer3DController::PrepareViewer(CCItem& item, ContainedItemType type) const {
  // None is sorted out before the lookup, so an item without a viewer type is not logged as an
  // error, but a type missing from the scene is.
  View3DContainer* const viewer = type != ContainedItemType::None ? (*this)[type] : nullptr;
  if (!viewer) return nullptr;
  viewer->InitDataModel(&item);
  if (viewer->Instantiate3DModel(&item)) return viewer;
  // Removes objects that were created before loading failed, such as the one from InstantiateWear.
  viewer->Clean();
  return nullptr;
}

void Viewer3DController::Dispose() {
  // The base viewer does nothing here, so what is released depends on the derived ones. The
  // viewers stay in the list.
  for (const Ref<View3DContainer>& container : _containers) container->Dispose();
}
