#pragma once

#include <map>
#include <vector>

#include "game/profile/items/BaseUpgrade.h"

// Which of the player's items can be made better, for the menu's badges.
namespace UpgradesNotificationsManager {

using Items = std::vector<engine::Ref<IUpgradableCCItem>>;

// Lists the item, once, if the player can pay for its next level now.
void AddAvaliableUpg(Items& invItems, IUpgradableCCItem* upgItem);
// Those for which the player's new level has opened an upgrade; that upgrade is marked as newly available.
Items CollectNewAvailableUpgrades(const Items& invItems, const std::map<int, UpgradeChain>& shopUpgDict);

}  // namespace UpgradesNotificationsManager
