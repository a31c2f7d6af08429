/*
 * Turns catalogue records into upgrade chains, and answers which item of a chain the player has
 * reached. Loading makes a level from a record, links the source item to it through Upgrade, and
 * stores the chain id in the item's UpgradeID. The queries take an item or a chain id, go through
 * FindChain, and rely on chains not being empty. The chains own the levels; the list of running
 * delays only refers to them and is filled in step with DurationManager. The items must exist
 * before loading, because the links are made from the lists passed in.
 */
#include "game/profile/catalogue/ShopUpgradesManager.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/CatalogueRecords.h"

using namespace engine;

namespace {

// Returns a copy of the record that has the item ids in `sid` and `rid`. Records of weapons and wears have them in
// `w_id` and `rw_id` instead.
template <class Record>
JSON_BaseUpgrade WithItemIDs(const Record& record) {
  // Copies only the JSON_BaseUpgrade part, so that one loader can handle all three record types.
  JSON_BaseUpgrade level = record;
  if constexpr (requires { record.w_id; }) {
    // An id of zero does not override, so the `sid` or `rid` of the base part stays.
    if (record.w_id != 0) level.sid = record.w_id;
    if (record.rw_id != 0) level.rid = record.rw_id;
  }
  return level;
}

// Adds a level of rank 0 to the start of the chain. It represents the purchase of the basic item. This makes every item
// of the chain the reward of a level.
template <class Level>
void AddFirstLevel(UpgradeChain& chain) {
  // The chain must already have a level, because its front supplies the chain id and the basic
  // item. If the first level leads from A to B, the added level has no source and rewards A.
  const BaseUpgrade& first = *chain.Levels().front();
  JSON_BaseUpgrade purchase;
  purchase.u_id = first.UpgradeID;
  purchase.rid = first.SourceShopItemID;
  purchase.ena = true;
  chain.Add(std::make_unique<Level>(purchase, nullptr, first.SourceShopItem.Get()));
}

template <class Level>
void Load(ShopUpgradesManager::Chains& chains, const auto& records, const auto& items, std::string_view noSource) {
  for (const auto& record : records) {
    const JSON_BaseUpgrade json = WithItemIDs(record);
    // The first record of a rank wins. `find` is used because `[]` would leave an empty chain
    // behind if the record were then ignored.
    if (const auto chain = chains.find(json.u_id); chain != chains.end() && chain->second.Find(json.lvl)) continue;
    IUpgradableCCItem* source = FindItem(items, json.sid);
    if (!source) {
      ExceptionAnalytic::Instance().AddException(noSource, json.sid);
      continue;
    }
    // The source item points to the level that starts from it.
    source->Upgrade = &chains[json.u_id].Add(std::make_unique<Level>(json, source, FindItem(items, json.rid)));
    source->UpgradeID = json.u_id;
  }
  for (auto& [id, chain] : chains) {
    if (!chain.Find(0)) AddFirstLevel<Level>(chain);
    // The loop above gives the chain id only to source items. Without this line, GetUpgradeRank
    // could not find the chain of the top item.
    if (const auto& top = chain.Levels().back()->RewardShopItem) top->UpgradeID = id;
  }
}

}  // namespace

void ShopUpgradesManager::LoadWeaponsUpgrades(const std::vector<JSON_WeaponUpgrade>& records,
                                              const ItemList<Weapon>& weapons) {
  Load<WeaponUpgrade>(WeaponUpgrades, records, weapons,
                      "[ShopUpgradesManager.LoadWeaponsUpgrades(...)] Cant find weapon in shop! WeaponID={0}");
}

void ShopUpgradesManager::LoadWearsUpgrades(const std::vector<JSON_WearUpgrade>& records, const ItemList<Wear>& wears) {
  Load<WearUpgrade>(WearUpgrades, records, wears,
                    "[ShopUpgradesManager.LoadWearsUpgrades(...)] Cant find wear in shop! WearID={0}");
}

void ShopUpgradesManager::LoadKillStreakUpgrades(const std::vector<JSON_KillStreakUpgrade>& records,
                                                 const ItemList<KillStreak>& killStreaks) {
  Load<KillStreakUpgrade>(
      KillStreakUpgrades, records, killStreaks,
      "[ShopUpgradesManager.LoadKillStreakUpgrades(...)] Cant find killstreak in shop! KillstreakID={0}");
}

void ShopUpgradesManager::Clean() {
  // Cleared first, because its entries refer to levels that the chains own.
  _activeDelayedUpgrades.clear();
  WeaponUpgrades.clear();
  WearUpgrades.clear();
  KillStreakUpgrades.clear();
}

// Returns null for a kind without chains and for an unknown id. A lookup does not create a chain.
const UpgradeChain* ShopUpgradesManager::FindChain(CCItemType kind, int upgID) const {
  const Chains* chains = kind == CCItemType::WEAPON       ? &WeaponUpgrades
                         : kind == CCItemType::WEAR       ? &WearUpgrades
                         : kind == CCItemType::KILLSTREAK ? &KillStreakUpgrades
                                                          : nullptr;
  return chains && chains->contains(upgID) ? &chains->at(upgID) : nullptr;
}

BaseUpgrade* ShopUpgradesManager::GetUpgrade(CCItemType kind, int upgID, int rank) const {
  const UpgradeChain* chain = FindChain(kind, upgID);
  return chain ? chain->Find(rank) : nullptr;
}

BaseUpgrade* ShopUpgradesManager::GetLastUpgradeLevel(CCItemType kind, int upgID) const {
  const UpgradeChain* chain = FindChain(kind, upgID);
  return chain ? chain->Levels().back().get() : nullptr;
}

int ShopUpgradesManager::GetUpgradeRank(const IUpgradableCCItem& item) const {
  // Upgrade is the level that leads on from the item, so its rank is the item's position. With
  // level 1 from A to B and level 2 from B to C, B gives 2. C has no further level, so it gets the
  // last rank plus one, which is 3.
  if (item.Upgrade) return item.Upgrade->Rank;
  const BaseUpgrade* last = item.UpgradeID > 0 ? GetLastUpgradeLevel(item.ItemType(), item.UpgradeID) : nullptr;
  return last ? last->Rank + 1 : -1;
}

IUpgradableCCItem* ShopUpgradesManager::OwnedOfChain(const IUpgradableCCItem& item) const {
  const BaseUpgrade* const last = GetLastUpgradeLevel(item.ItemType(), item.UpgradeID);
  const BaseUpgrade* const reached = last ? last->GetLastBuyedLevel() : nullptr;
  return reached ? reached->RewardShopItem.Get() : nullptr;
}

bool ShopUpgradesManager::HasItemOrUpgrade(const CCItem& item) const {
  // The cast gives null for an item that cannot be upgraded. For such an item only IsBuyed counts.
  const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
  return item.IsBuyed || (upgradable && OwnedOfChain(*upgradable));
}

void ShopUpgradesManager::DisablePassedUpgradeItems(const UpgradeChain& chain) {
  const BaseUpgrade* reached = chain.Levels().empty() ? nullptr : chain.Levels().front()->GetLastBuyedLevel();
  if (!reached) return;
  for (const auto& level : chain.Levels()) {
    // The reached item and those above it keep their flag. If level 2 of the levels 0 to 3 is
    // reached, the items of levels 0 and 1 are cleared.
    if (level.get() == reached) return;
    if (level->RewardShopItem) {
      level->RewardShopItem->IsBuyed = false;
    } else {
      Log::Error("[ShopUpgradesManager] No NextShopItem. ItemID={0}, Type={1}", level->SourceShopItemID,
                 level->TypeName());
    }
  }
}

bool ShopUpgradesManager::CacheActiveDelayedUpgrade(BaseUpgrade& upg) {
  Log::Info("[CacheActiveDelayedUpgrade] upg={0}", upg);
  // DurationManager is asked first, so that a refused upgrade does not enter the cache.
  if (!DurationManager::Instance().Add(&upg)) return false;
  _activeDelayedUpgrades.emplace_back(&upg);
  return true;
}

bool ShopUpgradesManager::RemoveActiveDelayedUpgradeFromCache(const BaseUpgrade& upg) {
  Log::Info("[RemoveActiveDelayedUpgradeFromCache] upg={0}", upg);
  DurationManager::Instance().Remove(&upg);
  // Compares chain ids, so another level of the same chain also removes the entry. The result is
  // true if at least one entry was erased.
  return std::erase_if(_activeDelayedUpgrades, [&](const auto& active) { return active->UpgradeID == upg.UpgradeID; });
}

void ShopUpgradesManager::ForgetDelays() {
  _activeDelayedUpgrades.clear();
  // Goes through all killstreak levels, not only the cached ones, so that no old duration remains
  // on a level.
  for (const auto& [id, chain] : KillStreakUpgrades) {
    for (const auto& level : chain.Levels()) {
      DurationManager::Instance().Remove(level.get());
      level->UpdateUpgradeDelayDuration({});
    }
  }
}

BaseUpgrade* ShopUpgradesManager::CurrentActiveDelayedUpgrade() const {
  // `back` needs a list that is not empty. The entry added last counts as the current one.
  return HasActiveDelayedUpgrade() ? _activeDelayedUpgrades.back().Get() : nullptr;
}
