#include "game/battle/units/placing/MapWeaponController.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"

using namespace engine;

void MapWeaponController::PlaceBattleUnit(const std::string& placerPrefabName, const SceneObject& initiator,
                                          const NavMeshSurfacesController& navMeshSurfacesCtrl,
                                          OnEndPlace onEndPlaceBattleUnitHandler) {
  CancelPlacement();
  const IAssetLoader& previews = *AssetManager::Instance().GetLoader(AssetGroupType::KillstreakPrefab);
  const SceneObject* const prefab = previews.Load<SceneObject>("firstlook/" + placerPrefabName);
  SceneObject* const preview = prefab ? &SceneObject::Clone(*prefab) : nullptr;
  _currentFirstLookPlacer = preview ? preview->GetComponent<BaseBattleUnitPlacer>() : nullptr;
  if (!_currentFirstLookPlacer) {
    Log::Error("[MapWeaponController.PlaceBattleUnit] Can't find placer '{0}'!", placerPrefabName);
    if (preview) SceneObject::Destroy(preview);
    return onEndPlaceBattleUnitHandler(nullptr);
  }
  preview->SetActive(true);
  _onEndPlaceBattleUnitHandler = std::move(onEndPlaceBattleUnitHandler);
  _currentFirstLookPlacer->Init(initiator, navMeshSurfacesCtrl);
}

bool MapWeaponController::CanPlaceBattleUnit() const {
  return _currentFirstLookPlacer && _currentFirstLookPlacer->PoseToPlace();
}

bool MapWeaponController::TryPlaceBattleUnit() {
  if (!CanPlaceBattleUnit()) return false;
  const GroundPose pose = *_currentFirstLookPlacer->PoseToPlace();
  EndPlaceBattleUnit(&pose);
  return true;
}

void MapWeaponController::CancelPlacement() {
  if (IsPlaceInProgress()) EndPlaceBattleUnit(nullptr);
}

void MapWeaponController::EndPlaceBattleUnit(const GroundPose* pose) {
  SceneObject::Destroy(&std::exchange(_currentFirstLookPlacer, nullptr)->Owner());
  std::exchange(_onEndPlaceBattleUnitHandler, nullptr)(pose);
}
