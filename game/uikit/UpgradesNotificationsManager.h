#pragma once

#include <functional>
#include <map>
#include <vector>

#include "game/profile/items/BaseUpgrade.h"

// The items that can be upgraded now, for the badges of the menu: items in the player's kits, and items for which the
// new player level has unlocked an upgrade. Each counts while the player can afford its next level, until he has looked
// at it.
namespace UpgradesNotificationsManager {

using Items = std::vector<engine::Ref<IUpgradableCCItem>>;

void Init();   // subscribes to changes of the player's level
void Clean();  // called when the game restarts

void CollectAvaliableUpgToBuy();
bool ExistUpgrade(const CCItem& item);
void RemoveInspectedUpgrade(const CCItem& item);
std::vector<const CCItem*> GetUpgradeItems();
int GetCountUpgrade(CCItemType type, const std::function<bool(const CCItem&)>& isSuitableFunc);

// Adds the item to the list if the player can afford its next level now, unless it is there already.
void AddAvaliableUpg(Items& invItems, IUpgradableCCItem* upgItem);
// Returns the items for which the player's new level has unlocked an upgrade, and marks these upgrades as newly
// available.
Items CollectNewAvailableUpgrades(const Items& invItems, const std::map<int, UpgradeChain>& shopUpgDict);

}  // namespace UpgradesNotificationsManager
