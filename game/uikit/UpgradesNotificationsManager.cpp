#include "game/uikit/UpgradesNotificationsManager.h"

#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"

namespace UpgradesNotificationsManager {

void AddAvaliableUpg(Items& invItems, IUpgradableCCItem* upgItem) {
  if (!upgItem || std::ranges::find(invItems, upgItem) != invItems.end() || !upgItem->CanBeUpgradedToNextLevel())
    return;
  const BaseUpgrade* const bought = upgItem->Upgrade ? upgItem->Upgrade->GetLastBuyedLevel() : nullptr;
  const BaseUpgrade* const next = bought ? bought->NextLevel() : nullptr;
  if (next && next->Cost &&
      ShopCostHelper::CanBuyCheck(*next->Cost, ShopCostHelper::NotEnoughMoneyBehaviourType::None)) {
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
