// Console commands for buying in the bank and in the store.

#include "engine/base/Log.h"
#include "game/debug/ProfileConsole.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

void ShowBank() {
  BankManager& bank = BankManager::Instance();
  std::string text = "The bank offers";
  for (const BankSetPack* pack : bank.GetAvailableBankSetPack()) {
    text += Format("\npack {0} ({1}) {2}", pack->ItemID, pack->SystemName,
                   pack->IAP        ? pack->IAP->SystemName
                   : pack->ShopCost ? pack->ShopCost->ToString()
                                    : "");
  }
  const InAppPurchasesManager& store = InAppPurchasesManager::Instance();
  for (const auto& item : bank.BankIAPItems()) {
    const CommonProductDetails* const details = store.IsInitialized() ? store.GetProduct(item->SystemName) : nullptr;
    text += Format("\nproduct {0} {1}", item->SystemName, details ? details->FormattedPrice : "");
  }
  Log::Info("[ProfileConsole] {0}", text);
}

template <class T>
T* FindOffer(const BankManager::List<T>& offers, int id) {
  T* const offer = FindItem(offers, id);
  if (!offer) Log::Error("[ProfileConsole] The bank has no such offer: {0}", id);
  return offer;
}

}  // namespace

void ProfileConsole::AddBank() {
  Console::AddAction(this, "Show bank", &ShowBank);
  Console::AddAction(this, "Inspect packs",
                     [] { PopupManagerV2::Instance().ShowPopup(PopupType::BankSetsInfoPopup_DEV); });
  const auto add = [this](const char* name, auto list, auto buy) {
    Console::AddAction(this, name, [this, list, buy] {
      BankManager& bank = BankManager::Instance();
      if (auto* const offer = FindOffer(bank.*list, _item.Get())) buy(bank, *offer);
    });
  };
  add("Buy pack", &BankManager::AllSetPacks, [](BankManager& bank, BankSetPack& pack) { bank.BuyPack(pack); });
  add("Force pack", &BankManager::AllSetPacks,
      [](BankManager& bank, BankSetPack& pack) { bank.ForceAddBankSetDebug(pack); });
  add("Buy premium", &BankManager::Premiums, [](BankManager& bank, BankPremium& days) { bank.BuyPremium(days); });
  add("Buy currency", &BankManager::CurExchangePacks,
      [](BankManager& bank, BankCurExchangePack& pack) { bank.BuyShopMoneyItem(pack); });
  add("Exchange currency", &BankManager::ExchangeRatePacks,
      [this](BankManager& bank, BankCurExchangePack& pack) { bank.ExcahngeMoney(pack, _count.Get()); });

  Console::AddAction(this, "Buy product", [this] {
    InAppPurchasesManager::Instance().Purchase(
        _product.Get(), {this, [](StorePurchaseEnd end) { Log::Info("[ProfileConsole] The purchase: {0}", end); }});
  });
  Console::AddAction(this, "Take subscription", [this] {
    SubscriptionsManager::Instance().TakeSubscriptionRewards(_product.Get(), [](bool isTaken) {
      Log::Info("[ProfileConsole] {0}", isTaken ? "Its rewards are taken" : "It pays nothing now");
    });
  });
}
