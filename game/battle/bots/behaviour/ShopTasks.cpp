// How bots spend their money.
#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

// Any weapon that he can pay. Without a shop, without money, or outside of its hours it fails.
struct BuyInGameShopWeaponAction : BaseAction {
  Status OnProcess(float) override {
    auto* const owner = dynamic_cast<IInGameShopOwner*>(&Context().GameMode());
    if (!owner) return Status::Failure;
    std::vector<const InGameShop::InGameShopItemData*> weapons;
    for (const auto& [type, items] : owner->Shop().GetInGameShopByTeam(Body().Team())) {
      if (type == InGameShop::ItemType::EQUIPMENT) continue;
      for (const auto& item : items) {
        if (owner->Shop().MayBuy(Body(), item) == battle::CS_ModeActionResult::OK) weapons.push_back(&item);
      }
    }
    if (weapons.empty()) return Status::Failure;
    const auto& item = *weapons[Random::Range(0, static_cast<int>(weapons.size()))];
    return owner->Shop().SendBuyGameModeShopItemRequest(Body(), item.Group, item.Index) ? Status::Success
                                                                                        : Status::Failure;
  }
  static void Describe(ClassBuilder<BuyInGameShopWeaponAction>& is);
};
ENGINE_DESCRIBE(BuyInGameShopWeaponAction) {}
