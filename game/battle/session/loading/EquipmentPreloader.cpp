/*
 * Lists the work needed to load the equipment that fighters can carry or wear. LoadingSteps loads
 * nothing itself: it walks through the shop's catalogue and returns small functions, so the caller
 * decides when each piece is loaded. Each step copies the names it needs and stays usable after
 * the walk. The steps either read assets through the loader of their group or, for shirts and
 * pants, prepare a fighter's model.
 */
#include "game/battle/session/loading/EquipmentPreloader.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/core/types/TeamUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/items/Wear.h"

using namespace engine;

namespace {

// The result of Load is dropped, because only the loading itself matters here. A group without a
// loader is skipped silently.
template <class T>
void ReadAsset(AssetGroupType group, const std::string& path) {
  if (const IAssetLoader* const loader = AssetManager::Instance().GetLoader(group)) loader->Load<T>(path);
}

// Loads the four assets of a weapon in one step. The prefab's path lacks the "Weapons/" prefix of
// the others: for a model "A" it is "thirdlook/A", while sounds, effects and animations use
// "Weapons/thirdlook/A".
void ReadWeapon(const std::string& model) {
  ReadAsset<SceneObject>(AssetGroupType::WeaponPrefab, "thirdlook/" + model);
  const std::string path = "Weapons/thirdlook/" + model;
  ReadAsset<AudioAssetData>(AssetGroupType::SoundAssets, path);
  ReadAsset<WeaponEffectAssetData>(AssetGroupType::EffectAssets, path);
  ReadAsset<AnimatorController>(AssetGroupType::AnimatorsAssets, path);
}

}  // namespace

// The catalogue must be filled before this call. With an empty one, only the step for
// "ClusterExplosive_Child" would remain.
std::vector<std::function<void()>> EquipmentPreloader::LoadingSteps() {
  std::vector<std::function<void()>> steps;
  const auto addTemplate = [&](AssetGroupType group, const std::string& name) {
    steps.emplace_back([=] { ReadAsset<SceneObject>(group, "thirdlook/" + name); });
  };
  const ShopManager& shop = ShopManager::Instance();
  for (const auto& weapon : shop.Weapons) steps.emplace_back([model = weapon->ModelName] { ReadWeapon(model); });
  for (const auto& part : shop.WeaponParts) {
    if (part->PartType != WeaponPartType::SKIN) addTemplate(AssetGroupType::WeaponPartPrefab, part->SystemName);
  }
  for (const auto& booster : shop.Boosters) addTemplate(AssetGroupType::BoosterPrefab, booster->ModelName());
  for (const auto& killstreak : shop.KillStreaks) {
    if (!killstreak->IsWeaponKillstreak()) addTemplate(AssetGroupType::KillstreakPrefab, killstreak->SystemName);
  }
  const auto addUnit = [&](const std::string& name) {
    steps.emplace_back([=] { ReadAsset<SceneObject>(AssetGroupType::BattleUnitPrefab, name); });
  };
  // Each grenade needs two steps, because its model and its battle unit belong to different asset
  // groups.
  for (const auto& grenade : shop.Grenades) {
    addTemplate(AssetGroupType::GrenadePrefab, grenade->SystemName);
    addUnit("Grenades/" + grenade->SystemName);
  }
  addUnit("ClusterExplosive_Child");
  for (const CCWearType type : {CCWearType::Hats, CCWearType::Masks, CCWearType::Backpacks, CCWearType::Others}) {
    for (const Wear* wear : shop.GetWearsListByType(type)) {
      addTemplate(AssetGroupType::WearPrefab, Format("{0}/{1}", type, wear->SystemName));
    }
  }
  // Gloves are painted onto the body, so each combination of skin and gloves is a separate model.
  for (const CCWearType type : {CCWearType::Shirts, CCWearType::Pants}) {
    for (const Wear* skin : shop.GetWearsListByType(type)) {
      // With 10 shirts and 4 pairs of gloves this adds 40 steps. Without gloves it adds none, not
      // even for the bare shirt.
      for (const Wear* gloves : shop.GetWearsListByType(CCWearType::Gloves)) {
        steps.emplace_back([name = skin->SystemName, paints = gloves->SystemName, team = Utils::GetTeamByWear(type)] {
          PrepareFighterModel(name, paints, team);
        });
      }
    }
  }
  return steps;
}
