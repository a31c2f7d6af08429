// How grenades and boosters are bought.

#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"

using namespace engine;

namespace {

// Holds what differs between buying grenades and boosters. `done` is a reference, so the copy of
// this struct in the reply's callback still raises the original event.
template <class Item>
struct ConsumableTrade {
  UrlType url;
  SignedChange::Operation operation;
  Event<Item&, bool>& done;
  void (*report)(int id, int count, const ShopCost& cost);
};

// Returns false without raising `done` if the item has no price or the player cannot pay.
// Otherwise the result is that of sending the request.
template <class Item>
bool BuyPackOf(Item& item, DurationType dt, const ConsumableTrade<Item>& trade) {
  if (!item.ShopCost) return false;
  const ShopCost price = ShopCostHelper::GetConsumablePrice(*item.ShopCost);
  if (!ShopCostHelper::CanBuyCheck(price, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab))
    return false;
  const auto onReply = [&item, dt, trade, price](const SignedChange::Reply& reply) {
    if (!reply.IsAccepted()) {
      // The popup needs the text of an answer. Without an answer there is no popup, but `done`
      // still reports the failure.
      if (reply.IsAnswered()) ShopManager::ShowRequestErrorPopup(reply.text);
      return trade.done(item, false);
    }
    // The duration type stands for the size of the pack here: the type with the value 1 adds 10
    // pieces.
    item.ChangeCount(BoostersHelper::GetBoosterOfferCount(dt), true);
    LocalUser::SubShopCost(price.VCost, price.RCost);
    trade.report(item.ItemID, item.Count, price);
    trade.done(item, true);
    // Comes after the event, and leaves an item alone that is already in use.
    if (!item.IsUsedByLocalUser()) item.EquipToLocalUser(true);
  };
  return SignedChange{WebUrls::GetUrl(trade.url, "&id={0}&d={1}", item.ItemID, static_cast<int>(dt)), trade.operation}
      .Send({&item, onReply});
}

}  // namespace

bool ShopManager::BuyGrenade(Grenade& grenade, DurationType dt) {
  return BuyPackOf(
      grenade, dt,
      {UrlType::BUY_GRENADE_URL, &GMNetworkManager::BuyGrenade, OnBuyGrenadeRequestDone, &Analytic::BuyGrenades});
}

bool ShopManager::BuyBooster(Booster& booster, DurationType dt) {
  return BuyPackOf(
      booster, dt,
      {UrlType::BUY_BOOSTER_URL, &GMNetworkManager::BuyBooster, OnBuyBoosterRequestDone, &Analytic::BuyBoosters});
}
