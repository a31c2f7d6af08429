#include "game/uikit/UpgradesNotificationsManager.h"

#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace UpgradesNotificationsManager {

namespace {

Items marked;
int16_t knownLevel = 0;
Subscriptions levelSubscriptions;

template <class Item>
void MarkNewUpgrades(const std::vector<Item*>& owned, const std::map<int, UpgradeChain>& chains) {
  const Items items(owned.begin(), owned.end());
  for (const auto& item : CollectNewAvailableUpgrades(items, chains)) marked.push_back(item);
}

bool CanBuyNextLevel(const IUpgradableCCItem& item) {
  if (!item.CanBeUpgradedToNextLevel()) return false;
  // The player has already paid for an upgrade that takes time. The item will be replaced when it is complete.
  if (item.Upgrade->IsInProgress() || item.Upgrade->IsDelayPassed()) return false;
  const BaseUpgrade* const bought = item.Upgrade->GetLastBuyedLevel();
  const BaseUpgrade* const next = bought ? bought->NextLevel() : nullptr;
  return next && next->Cost && ShopUpgradesManager::HasBlueprintsFor(*next) &&
         ShopCostHelper::CanBuyCheck(*next->Cost, ShopCostHelper::NotEnoughMoneyBehaviourType::None);
}

// Whether it is armour that no kit uses. Upgrades are only announced for armour in use.
bool IsUnusedArmour(const Ref<IUpgradableCCItem>& item) {
  const auto* const wear = dynamic_cast<const Wear*>(item.Get());
  return wear && wear->WearType == CCWearType::Others && !wear->IsUsedByLocalUser();
}

void OnLevelChanged() {
  if (LocalUser::Level() == std::exchange(knownLevel, LocalUser::Level())) return;
  marked.clear();
  const Inventory& owned = Inventory::Instance();
  const ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  MarkNewUpgrades(owned.Wears(), upgrades.WearUpgrades);
  std::erase_if(marked, &IsUnusedArmour);
  MarkNewUpgrades(owned.Weapons(), upgrades.WeaponUpgrades);
  MarkNewUpgrades(owned.Killstreaks(), upgrades.KillStreakUpgrades);
}

}  // namespace

void Init() {
  if (levelSubscriptions.IsActive()) return;
  knownLevel = LocalUser::Level();
  LocalUser::OnLevelChangedEvent.Add(levelSubscriptions, &OnLevelChanged);
}

void Clean() {
  levelSubscriptions.End();
  marked.clear();
}

void CollectAvaliableUpgToBuy() {
  for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) {
    for (const int slot : {WeaponSlot::Main, WeaponSlot::Sidearm, WeaponSlot::Third}) {
      AddAvaliableUpg(marked, kit->WeaponSlot.GetSlotItemModel(slot));
    }
    for (Wear* const wear : kit->View.Wears()) AddAvaliableUpg(marked, wear);
    for (const int slot : {KillStreakSlot::First, KillStreakSlot::Second}) {
      AddAvaliableUpg(marked, kit->KillStreakSlot.GetSlotItemModel(slot));
    }
  }
}

bool ExistUpgrade(const CCItem& item) {
  return std::ranges::any_of(marked, [&](const auto& each) { return each.Get() == &item && CanBuyNextLevel(*each); });
}

void RemoveInspectedUpgrade(const CCItem& item) {
  std::erase_if(marked, [&](const auto& each) { return !each || each.Get() == &item; });
}

std::vector<const CCItem*> GetUpgradeItems() {
  std::vector<const CCItem*> items;
  for (const auto& each : marked) {
    if (each && CanBuyNextLevel(*each)) items.push_back(each.Get());
  }
  return items;
}

int GetCountUpgrade(CCItemType type, const std::function<bool(const CCItem&)>& isSuitableFunc) {
  return static_cast<int>(std::ranges::count_if(
      GetUpgradeItems(), [&](const CCItem* item) { return item->ItemType() == type && isSuitableFunc(*item); }));
}

void AddAvaliableUpg(Items& invItems, IUpgradableCCItem* upgItem) {
  if (upgItem && std::ranges::find(invItems, upgItem) == invItems.end() && CanBuyNextLevel(*upgItem)) {
    invItems.emplace_back(upgItem);
  }
}

Items CollectNewAvailableUpgrades(const Items& invItems, const std::map<int, UpgradeChain>& shopUpgDict) {
  const auto hasJustOpened = [](const std::unique_ptr<BaseUpgrade>& level) {
    return level->NeedLvl == LocalUser::Level() && level->IsEnabled && !level->IsAnyUpLevelAlreadyBought() &&
           !level->IsInProgress();
  };
  Items found;
  for (const auto& item : invItems) {
    const auto chain = item ? shopUpgDict.find(item->UpgradeID) : shopUpgDict.end();
    if (chain == shopUpgDict.end()) continue;
    const auto level = std::ranges::find_if(chain->second.Levels(), hasJustOpened);
    if (level == chain->second.Levels().end()) continue;
    (*level)->IsNewlyAvailable = true;
    found.push_back(item);
  }
  return found;
}

}  // namespace UpgradesNotificationsManager
