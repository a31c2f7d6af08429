/*
 * Puts the models of ammunition, boosters and kill streaks into their containers. Each
 * Instantiate3DModel determines a name, returns the present model if it already has that name, and
 * otherwise calls Clean, loads the new model and passes it to Present with the name. The
 * ammunition viewer uses its parameter, while the other two read _currentCCItem, which must be set
 * before the call. If loading fails they return null, and the previous model has already been
 * cleaned away.
 */
#include "game/ui/menu/viewer/ItemView3DContainers.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

// --- AmmoView3DContainer

ENGINE_DESCRIBE(AmmoView3DContainer) {
  is.Base<View3DContainer>();
}

// Searches a small table, in which several weapon types share a name. A type without a row is
// logged and gets the pistol rounds, so the caller receives a usable name in every case.
std::string_view AmmoView3DContainer::GetDefaultSystemNameByWeaponType(WeaponType type) {
  using enum WeaponType;
  constexpr std::pair<WeaponType, std::string_view> kNames[] = {{HAND_GUN, "PistolDefault"},
                                                                {SUB_MACHINE_GUN, "PistolDefault"},
                                                                {MACHINE_GUN, "RifleDefault"},
                                                                {GATLING_GUN, "RifleDefault"},
                                                                {SNIPER_RIFLE, "RifleDefault"},
                                                                {SHOT_GUN, "ShotgunDefault"},
                                                                {ROCKET_LAUNCHER, "grndrocketDefault"},
                                                                {GRENADE_LAUNCHER, "cGrenadeDefault"}};
  const auto row = std::ranges::find(kNames, type, [](const auto& each) { return each.first; });
  if (row != std::end(kNames)) return row->second;
  Log::Error("[AmmoView3DContainer.GetDefaultSystemNameByWeaponType] Unhandled type {0}", type);
  return "PistolDefault";
}

SceneObject* AmmoView3DContainer::Instantiate3DModel(CCItem* item) {
  if (!item) return View3DContainer::Instantiate3DModel(item);
  const auto* const weapon = dynamic_cast<Weapon*>(item);
  // A weapon is represented by its default rounds, any other item by its own system name. A
  // machine gun and a sniper rifle both give "RifleDefault", so IsCurrent compares equal names
  // when the player changes from one to the other.
  const std::string name(weapon ? GetDefaultSystemNameByWeaponType(weapon->WeaponType) : item->SystemName);
  if (IsCurrent(name)) return CurrentModel();
  Clean();
  const Ref<SceneObject> model = PersonModelLoader::LoadWeaponPart(name).object;
  if (!model) return nullptr;
  model->SetParent(_container.Get(), false);
  return Present(*model, name);
}

// --- BoosterView3DContainer

ENGINE_DESCRIBE(BoosterView3DContainer) {
  is.Base<ModelWithCollider3DContainer>();
}

SceneObject* BoosterView3DContainer::Instantiate3DModel(CCItem*) {
  // The cast gives null both without an item and for an item of another class, so both cases end
  // in the error below.
  const auto* const booster = dynamic_cast<Booster*>(_currentCCItem.Get());
  if (!booster) {
    Log::Error("[BoosterView3DContainer.Instantiate3DModel(CCItem)] _currentBoosterModel is null");
    return nullptr;
  }
  if (IsCurrent(booster->SystemName)) return CurrentModel();
  Clean();
  // The model has to be a child of the positioning container, because the inherited Clean destroys
  // the children of that object.
  SceneObject* const model = PersonModelLoader::LoadBoosterMenu(booster->ModelName(), &PositioningContainer(), true);
  if (model) return Present(*model, booster->SystemName);
  ExceptionAnalytic::Instance().AddException(
      "[BoosterView3DContainer.Instantiate3DModel(...)] Cant find booster model resource at {0}",
      booster->ResourceMenuModelPath());
  return nullptr;
}

// --- KillStreakView3DContainer

ENGINE_DESCRIBE(KillStreakView3DContainer) {
  is.Base<ModelWithCollider3DContainer>();
}

SceneObject* KillStreakView3DContainer::Instantiate3DModel(CCItem*) {
  const auto* const killStreak = dynamic_cast<KillStreak*>(_currentCCItem.Get());
  if (!killStreak) {
    Log::Error("[KillStreakView3DContainer.Instantiate3DModel(CCItem)] _currentKillStreakModel is null");
    return nullptr;
  }
  if (IsCurrent(killStreak->SystemName)) return CurrentModel();
  Clean();
  const std::string path = killStreak->ResourceMenuModelPath();
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::KillstreakPrefab);
  if (const SceneObject* const prefab = loader.Load<SceneObject>(path)) {
    // The loaded prefab is const and remains unchanged; only the clone is placed, turned and later
    // destroyed.
    SceneObject& model = SceneObject::Clone(*prefab, &PositioningContainer());
    model.SetLocalRotation({});
    return Present(model, killStreak->SystemName);
  }
  ExceptionAnalytic::Instance().AddException(
      "[KillStreakView3DContainer.Instantiate3DModel(...)] Cant find killstreak model resource at {0}", path);
  return nullptr;
}
