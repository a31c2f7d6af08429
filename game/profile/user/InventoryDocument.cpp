// Reads the web server's list of the player's items.

#include <algorithm>
#include <stdexcept>

#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

namespace {

// Calls `take` with each record and its item. Items that the catalogue lacks are logged, with the ids of the item and
// the player.
template <class T>
void ForEachKnown(const auto& records, const ItemList<T>& catalogue, const char* unknown, const auto& take) {
  // An unknown id costs only its own record; the loop goes on with the next one.
  for (const auto& record : records) {
    if (T* const item = FindItem(catalogue, record.id)) {
      take(record, *item);
    } else {
      ExceptionAnalytic::Instance().AddException(unknown, record.id, LocalUser::UserID());
    }
  }
}

// Marks items that the player has already upgraded as not owned, because the server still lists them.
void DisablePassedLevels(auto& chains) {
  for (auto& [id, chain] : chains) ShopManager::Instance().UpgradesManager.DisablePassedUpgradeItems(chain);
}

}  // namespace

void Inventory::Init(const JSON_Inventory& response) {
  // Load leaves expired weapons out of the owned items, but the selected kit may still refer to
  // them, so their slots are passed on to the kit. Without a selected kit there is nothing to
  // replace. Refresh ignores the returned list.
  const std::vector<Weapon*> expired = Load(response);
  UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit) return;
  for (const Weapon* weapon : expired) kit->WeaponSlot.TryToEquipPrevWpn(weapon->Slot);
}

void Inventory::Refresh(const JSON_Inventory& response) {
  // The items are catalogue objects and keep their state between lists. They have to be reset
  // before Load clears _items, because afterwards an item missing from the new list could no
  // longer be found here.
  for (CCItem* item : Owned<CCItem>()) item->IsBuyed = false;
  // A grenade with a count of 3 that is missing from the new list would otherwise keep its 3.
  for (IConsumableCCItem* item : Owned<IConsumableCCItem>()) item->Count = 0;
  // Delays of killstreak upgrades that are still running are cached again in FillKillstreaks.
  ShopManager::Instance().UpgradesManager.ForgetDelays();
  for (Weapon* weapon : Weapons()) {
    // Ends the old rental, also for weapons that the new list lacks. For those still rented,
    // FillWeapons sets the new end and Own adds the timer again.
    DurationManager::Instance().Remove(weapon);
    weapon->RentIsOver();
  }
  Load(response);
}

std::vector<Weapon*> Inventory::Load(const JSON_Inventory& response) {
  // Stays false until the whole list was read, and also if the response is refused below. _chests
  // is not cleared here, because FillChests updates the existing objects.
  _initialized = false;
  _items.clear();
  _blueprints.clear();
  Subscribe();
  if (!response.result) throw std::runtime_error("[Inventory] OnLoading response is null or result is false");

  // Synchronise the clock first, because the ends of the rentals below are server times.
  if (response.st != 0) UnixTime::SetTimeDifferenceWithPHP(response.st);
  const JSON_InventoryData& data = response.data;
  FillChests(data);
  // Runs before FillWeapons, so that the parts are already owned when the fitted parts of each
  // weapon are parsed.
  FillWearsAndParts(data);
  std::vector<Weapon*> expired = FillWeapons(data);
  FillConsumables(data);
  FillKillstreaks(data);
  FillBlueprints(data);  // last, because handlers of the blueprints' events check what the player owns
  for (const auto& card : data.cd) AddCard(card.id, false);
  for (const auto& logo : data.lg) AddLogo(logo.id, false);
  for (const auto& medal : data.md) AddMedal(medal.id, false);

  // Set before OnLoad, so that its handlers find Initialized() true.
  _initialized = true;
  OnLoad();
  return expired;
}

void Inventory::FillBlueprints(const JSON_InventoryData& data) {
  auto& catalogue = ShopManager::Instance().Blueprint;
  for (const JSON_InventoryBlueprint& record : data.bp) {
    const auto found = catalogue.find(record.id);
    if (found == catalogue.end()) {
      ExceptionAnalytic::Instance().AddException(
          "[Inventory] There is no blueprint with id={0} in ShopManager.Instance.Blueprint UserID:{1}", record.id,
          LocalUser::UserID());
      continue;
    }
    _blueprints.emplace_back(&found->second);
    // The record holds the total, so it replaces the count, whereas AddBlueprint adds to it.
    found->second.SetCurrentCount(record.cnt);
  }
  // Blueprints keep their counts from an earlier list. One that had 4 copies and is missing now is
  // set to 0; those already at 0 are left alone.
  for (auto& [id, blueprint] : catalogue) {
    if (blueprint.CurrentCount() != 0 && std::ranges::find(_blueprints, &blueprint) == _blueprints.end())
      blueprint.SetCurrentCount(0);
  }
}

// Updates the player's chests. Known chests stay the same objects, because timers refer to them.
void Inventory::FillChests(const JSON_InventoryData& data) {
  const auto recordOf = [&](ChestType type) {
    return std::ranges::find(data.ch, static_cast<uint32_t>(type), &JSON_InventoryChest::cT);
  };
  std::erase_if(_chests,
                [&](const auto& chest) { return !chest->ShopChest || recordOf(chest->Type) == data.ch.end(); });
  // Holds the chests that no record has claimed yet. If two records have the same type and one
  // such chest is known, the first record updates it and the second goes to AddChest, which finds
  // the chest and raises its count.
  std::vector<InventoryChest*> known;
  for (const auto& chest : _chests) known.push_back(chest.get());
  for (const JSON_InventoryChest& record : data.ch) {
    const auto found = std::ranges::find(known, static_cast<ChestType>(record.cT), &InventoryChest::Type);
    if (found == known.end()) {
      AddChest(record);
      continue;
    }
    InventoryChest& chest = **found;
    known.erase(found);
    // The chest is out of the manager while its count and opening time change, and goes back in
    // with the new values.
    DurationManager::Instance().Remove(&chest);
    chest.Count = record.cnt;
    chest.Unlock(record.opTime);
    DurationManager::Instance().Add(&chest);
  }
}

void Inventory::FillWearsAndParts(const JSON_InventoryData& data) {
  ShopManager& shop = ShopManager::Instance();
  const auto own = [this](const auto&, CCItem& item) { Own(item, false); };
  ForEachKnown(data.wr, shop.Wears, "[Inventory] There is no wear with id={0} in ShopManager.Instance.Wears UserID:{1}",
               own);
  // Has to follow the loop above, because Own sets IsBuyed for each listed wear, including the
  // lower levels that are reset here.
  DisablePassedLevels(shop.UpgradesManager.WearUpgrades);
  ForEachKnown(data.wep, shop.WeaponParts,
               "[Inventory] There is no weapon part with id={0} in ShopManager.Instance.WeaponParts UserID:{1}", own);
}

std::vector<Weapon*> Inventory::FillWeapons(const JSON_InventoryData& data) {
  ShopManager& shop = ShopManager::Instance();
  std::vector<Weapon*> expired;
  const auto take = [&](const JSON_InventoryWeapon& record, Weapon& weapon) {
    // A weapon counts as rented only if u_id is 0 and it has an end. For any other u_id, eD is
    // ignored and the weapon is simply owned.
    const bool isRented = record.u_id == 0 && record.eD > 0;
    if (isRented) weapon.UpdateRentDuration(Duration::Until(record.eD));
    // At server time 1000, a rental with eD 900 has expired and is not owned, while one with eD
    // 1000 still is. With eD 0 the weapon is not rented, and is owned without an end.
    if (isRented && record.eD < UnixTime::CurrentPHPTime()) {
      expired.push_back(&weapon);
    } else {
      Own(weapon, false);
    }
    // Done for expired weapons as well, outside the branches above.
    weapon.PartSlot().Parse(record);
  };
  ForEachKnown(data.we, shop.Weapons,
               "[Inventory] There is no weapon with id={0} in ShopManager.Instance.Weapons UserID:{1}", take);
  DisablePassedLevels(shop.UpgradesManager.WeaponUpgrades);
  return expired;
}

void Inventory::FillConsumables(const JSON_InventoryData& data) {
  ShopManager& shop = ShopManager::Instance();
  const auto take = [this](const auto& record, IConsumableCCItem& item) {
    // Replaces the count. A record with a count of 0 still makes the item owned, so it appears in
    // Grenades() or Boosters() as used up.
    item.Count = record.cnt;
    Own(item, false);
  };
  ForEachKnown(data.gr, shop.Grenades,
               "[Inventory.FillGrenadeList(...)] Exception! Cant find grenade with id={0} in shop!", take);
  ForEachKnown(data.bo, shop.Boosters,
               "[Inventory.FillBoostersList(...)] Exception! Cant find booster with id={0} in shop!", take);
}

void Inventory::FillKillstreaks(const JSON_InventoryData& data) {
  ShopManager& shop = ShopManager::Instance();
  const auto take = [&](const JSON_InventoryKillStreak& record, KillStreak& killStreak) {
    Own(killStreak, false);
    // The killstreak is owned by now in any case; returning here or below only leaves out the
    // delay of its upgrade.
    if (record.u_id == 0 || record.u_eD <= 0) return;
    if (!killStreak.Upgrade) {
      return Log::Error("[Inventory.FillKillstreaksList] KillStreak upgrade is null! KillstreakID={0}, UpgID={1}",
                        killStreak.ItemID, killStreak.UpgradeID);
    }
    // The delay has to be updated before IsInProgress is asked, so that the answer rests on this
    // record and not on an earlier one.
    killStreak.Upgrade->UpdateUpgradeDelayDuration(Duration::Until(record.u_eD));
    if (killStreak.Upgrade->IsInProgress()) shop.UpgradesManager.CacheActiveDelayedUpgrade(*killStreak.Upgrade);
  };
  ForEachKnown(data.ks, shop.KillStreaks,
               "[Inventory.FillKillstreaksList(...)] Exception! Cant find killstreak with id={0} in shop!", take);
  DisablePassedLevels(shop.UpgradesManager.KillStreakUpgrades);
}
