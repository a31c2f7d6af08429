/*
 * Lists the models of the local player's equipment, and the battle units, for the base class to
 * load. It walks through the kits slot by slot, and takes both the path and the pool of an item
 * from IsWholeBodyShown. That flag must therefore be set before DoLoad is called.
 */
#include "game/battle/session/loading/LocalPlayerPreloadingController.h"

#include "engine/model/Model.h"
#include "game/assets/effects/EffectDataAsset.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

// Slot numbers start at 1. Empty slots are left out, so callers need no null check.
template <class Item>
std::vector<const Item*> ItemsInSlots(const BaseSlot<Item>& slots) {
  std::vector<const Item*> items;
  for (int slot = 1; slot <= slots.SlotsCount(); ++slot) {
    if (const Item* item = slots.GetSlotItemModel(slot)) items.push_back(item);
  }
  return items;
}

}  // namespace

void LocalPlayerPreloadingController::PrepareDataToLoad() {
  // One flag picks both the folder and the pool, so a "thirdlook/" model cannot end up in a
  // first-person pool.
  const auto request = [this](AssetGroupType group, const std::string& name, GroupKey ofArms, GroupKey ofFigure) {
    Request({group, (IsWholeBodyShown ? "thirdlook/" : "firstlook/") + name, IsWholeBodyShown ? ofFigure : ofArms});
  };
  // Kits may share items. Request drops the repeats, so an item found in three kits is still
  // loaded once.
  for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) {
    if (kit->IsEmpty) continue;
    for (const Weapon* weapon : ItemsInSlots(kit->WeaponSlot)) {
      RequestFirstLookWeapon(weapon->ModelName);
      const WeaponPart* const skin = weapon->FittedParts()[WeaponPartType::SKIN];
      // This load does not go through Request, so the completion callback does not wait for it.
      if (skin) engine::Model::LoadAsync("Models/Weapons/" + weapon->ModelName, "Models/Skins/" + skin->SystemName);
    }
    for (const Grenade* grenade : ItemsInSlots(kit->GrenadeSlot)) {
      request(AssetGroupType::GrenadePrefab, grenade->SystemName, GroupKey::FirstLookGrenade,
              GroupKey::ThirdLookGrenade);
    }
    for (const KillStreak* killstreak : ItemsInSlots(kit->KillStreakSlot)) {
      if (killstreak->IsWeaponKillstreak()) continue;
      request(AssetGroupType::KillstreakPrefab, killstreak->SystemName, GroupKey::FirstLookKillstreak,
              GroupKey::ThirdLookKillstreak);
    }
    for (const Booster* booster : ItemsInSlots(kit->BoosterSlot)) {
      request(AssetGroupType::BoosterPrefab, booster->ModelName(), GroupKey::FirstLookBooster,
              GroupKey::ThirdLookBooster);
    }
  }
  PrepareBattleUnitPool();
}

// The number of copies comes from the data asset. Without the asset no units are requested, and
// the equipment still loads.
void LocalPlayerPreloadingController::PrepareBattleUnitPool() {
  const auto* const units =
      Resources::Load<BattleUnitEffectDataInfoAsset>("PoolPreloadingData/BattleUnit/DefaultPreloading");
  if (!units) return;
  for (const auto& unit : units->EffectInfos) {
    Request({AssetGroupType::BattleUnitPrefab, unit.BattleUnitName, GroupKey::BattleUnit, unit.Count});
  }
}
