#include "game/ui/menu/quests/ClaimedReward.h"

#include <algorithm>

#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/Reward.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/uikit/PopupManagerV2.h"

void ShowClaimedReward(const Reward& reward, bool isOfCircularEvent) {
  if (reward.kind != Reward::Kind::Chest) {
    PopupManagerV2& popups = PopupManagerV2::Instance();
    BuyedItemRewardPopup* const popup = isOfCircularEvent
                                            ? popups.Show<GameEventCircularRewardPopup>()
                                            : static_cast<BuyedItemRewardPopup*>(popups.Show<GameEventRewardPopup>());
    if (popup) popup->Fill(reward);
    return;
  }
  const ChestType type = reward.Chest();
  const auto& chests = Inventory::Instance().Chests();
  const auto chest = std::ranges::find_if(chests, [type](const auto& each) { return each->Type == type; });
  if (chest == chests.end()) return;
  const auto onOpened = [type](const ChestResult* result) {
    if (result) ChestOpeningWindowV2::Open(type, *result);
  };
  ShopChestsManager::Instance().OpenChest(**chest, {&LocalUser::Session(), onOpened});
}
