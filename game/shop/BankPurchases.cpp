// The bank's purchases for the game's money.

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/BankRecords.h"
#include "game/shop/BankManager.h"
#include "game/shop/LangBankPackManager.h"

using namespace engine;

void BankManager::AddPackMoney(const JSON_Mon& money) {
  LocalUser::SetVCur(LocalUser::VCur() + money.vcur);
  LocalUser::SetRCur(LocalUser::RCur() + money.rcur);
  LocalUser::SetPVPCur(LocalUser::PVPCur() + money.pcur);
}

void BankManager::ApplyBankSetPack(BankSetPack& pack) {
  std::vector<Reward> contents;
  for (const BankSetPack::BankSetItem& item : pack.Items) {
    if (item.Reward) contents.push_back(*item.Reward);
  }
  Rewards::Grant(contents, RewardSource::BankPack);
  RaiseBoughtEvents(pack);
}

void BankManager::RaiseBoughtEvents(BankSetPack& pack) {
  OnSetPackBuyed(pack);
  OnBuyPackRequestDone(pack, true);
}

void BankManager::BuyPack(BankSetPack& pack) {
  if (IsPackBuyied(pack)) {
    Log::Error("[ShopManager] isHavePack. Pack={0}", pack);
    return OnBuyPackRequestDone(pack, false);
  }
  const auto onReply = [this, &pack](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) return OnBuyPackRequestDone(pack, false);
    const auto record = reply.As<JSON_BankSetPack>();
    if (record.d && record.d->mon) AddPackMoney(*record.d->mon);
    ApplyBankSetPack(pack);
    Analytic::BuyBankPackage(pack.ItemID);
  };
  const std::string name = LangBankPackManager::Instance().GetLocBankPack(pack.ItemID);
  Purchase{.url = WebUrls::GetUrl(UrlType::BUY_BANK_PACKAGE_URL, "&id={0}", pack.ItemID),
           .operation = &GMNetworkManager::BuyBankPackage,
           .price = pack.ShopCost.value_or(ShopCost()),
           .name = name.empty() ? pack.BankPackNameTerm : ToUpper(name),
           .isNameTerm = name.empty()}
      .Start({&pack, onReply});
}

void BankManager::BuyPremium(BankPremium& premium) {
  if (!premium.Cost) return;
  const auto onReply = [this, &premium](const Purchase::Reply& reply) {
    constexpr int kSecondsPerMinute = 60;
    if (reply.IsAccepted()) {
      LocalUser::ExtendPremium(premium.DurationInMinutes * kSecondsPerMinute);
      Analytic::BuyPremium(premium.ItemID, ShopCost::SelectedDuration);
    }
    OnBuyPremiumRequestDone(premium, reply.IsAccepted());
  };
  Purchase{.url = WebUrls::GetUrl(UrlType::BUY_BANK_PREMIUM_URL, "&id={0}", premium.ItemID),
           .price = *premium.Cost,
           .name = premium.BankPackNameTerm}
      .Start({&premium, onReply});
}

void BankManager::BuyShopMoneyItem(BankCurExchangePack& pack) {
  const auto onReply = [this, &pack](const Purchase::Reply& reply) {
    if (reply.IsAccepted()) {
      LocalUser::GaveShopCost(pack.RewardCost);
      Analytic::BuyCurrency(pack.ItemID, pack.ShopCost,
                            static_cast<int>(ShopCostHelper::GetSelectedShopPrice(pack.RewardCost)));
    }
    OnBuyMoneyItemRequestDone(pack.RewardCost, reply.IsAccepted());
  };
  Purchase{.url = WebUrls::GetUrl(UrlType::BUY_BANK_MONEY_URL, "&id={0}", pack.ItemID),
           .price = pack.ShopCost,
           .name = pack.BankPackNameTerm}
      .Start({&pack, onReply});
}

void BankManager::ExcahngeMoney(BankCurExchangePack& pack, int count) {
  const auto times = static_cast<uint32_t>(std::max(count, 0));
  const std::optional<ShopCost> price = ShopCostHelper::Multiply(pack.ShopCost, times);
  const std::optional<ShopCost> reward = ShopCostHelper::Multiply(pack.RewardCost, times);
  const auto onReply = [this, &pack, count, price, reward](const Purchase::Reply& reply) {
    if (reply.IsAccepted()) {
      LocalUser::GaveShopCost(pack.RewardCost, count);
      Analytic::BuyCurrency(pack.ItemID, *price, static_cast<int>(ShopCostHelper::GetSelectedShopPrice(*reward)));
    }
    OnExcahngeMoneyRequestDone(pack, reply.IsAccepted());
  };
  Purchase{.url = WebUrls::GetUrl(UrlType::BUY_BANK_MONEY_URL, "&id={0}&cnt={1}", pack.ItemID, count), .price = *price}
      .Start({&pack, onReply});
}
