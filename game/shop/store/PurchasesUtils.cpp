/*
 * Carries out a purchase that the web server has accepted. ApplyIAP finds the product by its store
 * id, passes the reply's signed text to the game-logic server, adds the reply's money and then
 * grants the goods according to the product's class. RaiseBoughtEventsOf uses the same lookups but
 * just raises events. Both take the products from BankManager, so its list must be loaded first.
 */
#include "game/shop/store/PurchasesUtils.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/SceneNames.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"

using namespace engine;

namespace {

// Sends the signed text `sig` to the game-logic server. Does nothing if it is empty, because then the web server has
// changed the account by itself.
void SendToGameLogic(IAPItemType type, const std::string& sig) {
  if (sig.empty()) return;
  GMNetworkManager& gameLogic = GMNetworkManager::Instance();
  switch (type) {
    case IAPItemType::Premium:
      gameLogic.SetPremium(sig, CustomSceneManager::CurrentScene().name == SceneNames::UnloadBattle);
      return;
    case IAPItemType::BankPackage:
      gameLogic.BuyBankPackage(sig);
      return;
    case IAPItemType::BankSeason:
      gameLogic.BuyBankSeason(sig);
      return;
    case IAPItemType::Weapon:
      gameLogic.BuyWeapon(sig);
      return;
    case IAPItemType::BANK_IAP_WEAR:
      gameLogic.BuyWear(sig);
      return;
    case IAPItemType::Killstreak:
      gameLogic.BuyKillstrike(sig);
      return;
    default:
      return;
  }
}

BankSetPack& PackOf(const BankPackageIAP& product) {
  BankSetPack* const pack = FindItem(BankManager::Instance().AllSetPacks, product.PackageID);
  if (!pack) throw std::runtime_error(Format("There is no set pack {0}", product.PackageID));
  return *pack;
}

const BaseIAPItem& ProductByID(const std::string& productId) {
  const auto& items = BankManager::Instance().BankIAPItems();
  const auto found = std::ranges::find(items, productId, [](const auto& item) { return item->SystemName; });
  if (found == items.end()) throw std::runtime_error("[PurchasesUtils.ApplyIAP] Cannot found productId=" + productId);
  return **found;
}

// Tests the special classes before the reward, so the Reward of a PigIAP or a package is not
// granted here in addition. An item that fits no branch changes nothing.
void ApplyGoods(const BaseIAPItem& item) {
  if (const auto* const pig = dynamic_cast<const PigIAP*>(&item)) {
    // The payout depends on TCur, so it must be paid before the next line may set TCur to zero.
    LocalUser::GaveShopCost(pig->PayoutAt(LocalUser::TCur()));
    if (pig->ValueClean) LocalUser::SetTCur(0);
  } else if (const auto* const package = dynamic_cast<const BankPackageIAP*>(&item)) {
    BankManager::Instance().ApplyBankSetPack(PackOf(*package));
  } else if (item.Reward && item.Reward->kind == Reward::Kind::Currency) {
    // The reward is added to the present balance: 100 with a count of 50 becomes 150.
    const ShopCost::Currency currency = item.Reward->Currency();
    LocalUser::SetBalance(currency, LocalUser::Balance(currency) + item.Reward->count);
  } else if (item.Reward) {
    Rewards::Grant(*item.Reward, RewardSource::BankPack);
  }
}

}  // namespace

void PurchasesUtils::ApplyIAP(const std::string& productId, const JSON_IAP& reply) {
  Log::Info("[PurchasesUtils.ApplyIAP] productID={0}", productId);
  // Comes first because it throws for an unknown id, before anything has been sent or granted.
  const BaseIAPItem& item = ProductByID(productId);
  SendToGameLogic(item.Type, reply.gmreq);
  // Both `d` and `mon` may be missing; then just the product's own goods are granted.
  if (reply.d && reply.d->mon) BankManager::AddPackMoney(*reply.d->mon);
  ApplyGoods(item);
  Log::Info("[PurchasesUtils.ApplyIAP] Added {0}, productID={1}",
            item.Reward ? item.Reward->ToString() : ToText(item.Type), productId);
}

void PurchasesUtils::RaiseBoughtEventsOf(const std::string& productId) {
  // The cast gives null for a product that is not a package, and then nothing happens.
  const auto* const package = dynamic_cast<const BankPackageIAP*>(&ProductByID(productId));
  BankManager& bank = BankManager::Instance();
  // Skips a pack that already counts as bought, so that its events are not raised again.
  if (package && !bank.IsPackBuyied(PackOf(*package))) bank.RaiseBoughtEvents(PackOf(*package));
}
