#pragma once

#include <functional>
#include <map>
#include <vector>

#include "game/profile/items/BaseUpgrade.h"

// The player's items that have just become better to be had, for the menu's badges: those in his kits whose next level
// he can pay, and those for which a new level of his has opened one. Each counts until he has looked at it.
namespace UpgradesNotificationsManager {

using Items = std::vector<engine::Ref<IUpgradableCCItem>>;

void Init();   // from now on it follows the player's level
void Clean();  // at a restart

void CollectAvaliableUpgToBuy();
bool ExistUpgrade(const CCItem& item);
void RemoveInspectedUpgrade(const CCItem& item);
int GetCountUpgrade(CCItemType type, const std::function<bool(const CCItem&)>& isSuitableFunc);

// Lists the item, once, if the player can pay for its next level now.
void AddAvaliableUpg(Items& invItems, IUpgradableCCItem* upgItem);
// The items for which the player's new level has opened an upgrade; that upgrade is marked as newly available.
Items CollectNewAvailableUpgrades(const Items& invItems, const std::map<int, UpgradeChain>& shopUpgDict);

}  // namespace UpgradesNotificationsManager
