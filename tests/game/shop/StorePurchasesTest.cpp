// Tests purchases in the bank and in the store with the real back end.

#include <gmock/gmock.h>

#include "engine/device/LocalServices.h"
#include "game/core/config/Configuration.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/items/Duration.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "tests/TestFolder.h"
#include "tests/game/Support.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr int kShopDay = 86'400;

// A player in the menu, with the development store.
struct Shopping : LocalBackendTest {
  Shopping() {
    backend.hasTestStore = true;
    BaseData::Instance().OnBaseDataInited.Add(this, [this] { OpenStore(); });
    ShopCostHelper::OnConfirmationWanted.RemoveAll();
    ShopCostHelper::OnConfirmationWanted.Add(this, [](const auto&, const Callback<bool>& answer) { answer(true); });
  }

  void OpenStore() {
    if (store) return;
    DevelopmentStore::Open();
    store = dynamic_cast<LocalStore*>(&Store::Get());
    store->SaveIn(folder / "store.db");
    store->dialog = {};
  }

  // Waits until all servers have replied.
  static void Settle() {
    FrameLoop::Run(0.5f);
    EXPECT_TRUE(
        FrameLoop::RunUntil([] { return Ajax::Complete() && ConnectionManager::GMNetworkManager().IsSettled(); }));
    FrameLoop::Run(0.5f);
  }

  StorePurchaseEnd Buy(const std::string& product) {
    std::optional<StorePurchaseEnd> end;
    EXPECT_TRUE(InAppPurchasesManager::Instance().Purchase(product, {this, [&](StorePurchaseEnd how) { end = how; }}));
    EXPECT_FALSE(InAppPurchasesManager::Instance().Purchase(product, {})) << "a second click does nothing";
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return end.has_value(); }));
    Settle();
    return end.value_or(StorePurchaseEnd::Failed);
  }

  size_t OpenOrders() const {
    size_t count = 0;
    store->QueryPurchases({kNoOwner, [&](const Outcome&, const auto& purchases) { count = purchases.size(); }});
    TaskQueue::RunPosted();
    return count;
  }

  void ExpectSameAccount(const char* when) {
    const auto& info = player->info;
    const int server[ShopCost::kCurrencies] = {info.vcur, info.rcur, info.pcur, info.scur, info.bcur,
                                               info.gcur, info.tcur, info.acur, info.dcur, info.fcur};
    for (int i = 0; i < ShopCost::kCurrencies; ++i) {
      const auto currency = static_cast<ShopCost::Currency>(i);
      EXPECT_EQ(LocalUser::Balance(currency), server[i]) << when << ": " << EnumText(currency);
    }
    const auto premium = static_cast<double>(info.pE - Time::UtcMilliseconds() / 1000);
    EXPECT_NEAR(std::max(LocalUser::PremiumData().RentTotalSecLeft(), 0.f), std::max(premium, 0.), 5) << when;
    EXPECT_EQ(BankManager::Instance().BoughtSetPacksIDs(), player->setPacks) << when;
    const auto count = [](const auto&... lists) { return (lists.size() + ...); };
    const JSON_InventoryData& held = player->inventory;
    EXPECT_EQ(Inventory::Instance().Owned<CCItem>().size(),
              count(held.we, held.wep, held.wr, held.gr, held.bo, held.ks, held.cd, held.lg, held.md))
        << when;
  }

  // Restarts the game, which then loads the account from the servers.
  void Restart() {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, "test");
    FrameLoop::Run(0.1f);
    EXPECT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    Settle();
  }

  TestFolder folder;
  LocalStore* store = nullptr;
  backend::Account* player = nullptr;
};

}  // namespace

TEST_F(Shopping, WhoLacksGoldBuysSomeAndComesBack) {
  player = &StartGame();
  player->info.lvl = 5;
  player->info.rcur = 0;
  LocalUser::RequestRefreshLite();
  Settle();
  BankManager& bank = BankManager::Instance();
  std::string sentTo;
  ShopCostHelper::OnShowAppropriateShopTab.RemoveAll();
  ShopCostHelper::OnShowAppropriateShopTab.Add(this,
                                               [&](const CurrencyInfo& info) { sentTo += EnumText(info.currency); });
  BankPremium& day = *bank.Premiums[0];
  bank.BuyPremium(day);
  EXPECT_EQ(sentTo, "RCur");

  store->buying = StoreCode::UserCanceled;
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Cancelled);
  EXPECT_EQ(LocalUser::RCur(), 0);
  store->buying = StoreCode::Ok;
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Bought);
  EXPECT_EQ(LocalUser::RCur(), 100);

  bank.BuyPremium(day);
  bank.BuyPremium(day);
  Settle();
  EXPECT_EQ(LocalUser::RCur(), 60) << "a second click does nothing";
  EXPECT_TRUE(LocalUser::HavePremium());
  ExpectSameAccount("after premium");
  EXPECT_EQ(OpenOrders(), 0u);
}

TEST_F(Shopping, EveryKindOfOfferGivesTheSameHereAndThere) {
  player = &StartGame();
  player->info.lvl = 6;
  player->info.rcur = 2000;
  LocalUser::RequestRefreshAll({});
  Settle();
  BankManager& bank = BankManager::Instance();
  for (const auto& item : bank.BankIAPItems()) {
    EXPECT_EQ(Buy(item->SystemName), StorePurchaseEnd::Bought) << item->SystemName;
    ExpectSameAccount(item->SystemName.c_str());
  }
  bank.BuyPack(*FindItem(bank.AllSetPacks, 1));
  Settle();
  ExpectSameAccount("a pack");
  bank.BuyPack(*FindItem(bank.AllSetPacks, 7));
  Settle();
  ExpectSameAccount("the pack that follows it");
  bank.BuyShopMoneyItem(*bank.CurExchangePacks[0]);
  bank.ExcahngeMoney(*bank.GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::GCur), 3);
  Settle();
  ExpectSameAccount("exchanges");
  EXPECT_THAT(player->setPacks, ElementsAre(6, 1, 7));
  Restart();
  ExpectSameAccount("a restart");
}

// After each step of a purchase, the reply gets lost, or the game or the servers stop.
TEST_F(Shopping, GoldThatIsPaidForArrivesOnce) {
  player = &StartGame();
  const int before = player->info.rcur;
  // The web server has granted the goods, and its reply gets lost.
  backend.faults.truncateReplies.Set(1);
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Delayed);
  EXPECT_EQ(player->info.rcur, before + 100);
  EXPECT_EQ(OpenOrders(), 1u);
  Time::AdvanceReal(70);
  FrameLoop::Run(2);
  Settle();
  ExpectSameAccount("the next look at the store");
  EXPECT_EQ(OpenOrders(), 0u);

  // The game ends before the request reaches the web server.
  Ajax::CancelAll();
  ASSERT_TRUE(store->Buy("gold1", {}));
  TaskQueue::RunPosted();
  Ajax::CancelAll();
  EXPECT_EQ(OpenOrders(), 1u);
  store = nullptr;
  DevelopmentStore::Close();  // so that the restart reads the store's file again, like a new process
  Restart();
  EXPECT_EQ(player->info.rcur, before + 200);
  ExpectSameAccount("a start with an open order");
  EXPECT_EQ(OpenOrders(), 0u);

  // The game ends after the web server's check of the purchase, and before the confirmation reaches the store.
  Configuration::RejectInAppPurchasesConfirmationForDebug = true;
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Bought);
  EXPECT_EQ(OpenOrders(), 1u);
  Configuration::RejectInAppPurchasesConfirmationForDebug = false;
  Restart();
  EXPECT_EQ(player->info.rcur, before + 300);
  ExpectSameAccount("a start with an order that is granted");
  EXPECT_EQ(OpenOrders(), 0u);
}

TEST_F(Shopping, WhatIsAskedForFiveTimesIsPaidOnce) {
  player = &StartGame();
  player->info.rcur = 1000;
  const UrlType kinds[] = {UrlType::BUY_BANK_PREMIUM_URL, UrlType::BUY_BANK_MONEY_URL};
  for (const UrlType kind : kinds) {
    const int before = player->info.rcur;
    const std::string address = WebUrls::GetUrl(kind, "&id=1&rid={0}", kind);
    const std::string reply = Ask(address).Write();
    const int after = player->info.rcur;
    EXPECT_LT(after, before);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Ask(address).Write(), reply);
    EXPECT_EQ(player->info.rcur, after);
    Ask(WebUrls::GetUrl(kind, "&id=1&rid=another{0}", kind));
    EXPECT_EQ(player->info.rcur, after - (before - after));
  }
  EXPECT_FALSE(Ask(WebUrls::GetUrl(UrlType::BUY_BANK_MONEY_URL, "&id=1&cnt=1001&rid=1"))["result"].Bool());
  EXPECT_FALSE(Ask(WebUrls::GetUrl(UrlType::BUY_BANK_MONEY_URL, "&id=4&rid=2"))["result"].Bool()) << "off";
  backend.hasTestStore = false;
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Failed);
  EXPECT_EQ(OpenOrders(), 1u);
}

TEST_F(Shopping, ASilentStoreHoldsNobodyForever) {
  player = &StartGame();
  Settle();
  store->dialog = {kNoOwner, [](const StoreProduct&, const Callback<bool>&) {}};
  std::optional<StorePurchaseEnd> end;
  InAppPurchasesManager::Instance().Purchase("gold1", {this, [&](StorePurchaseEnd how) { end = how; }});
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return end.has_value(); }, 301));
  EXPECT_EQ(end, StorePurchaseEnd::Delayed);
  ExpectSameAccount("afterwards");
}

TEST_F(Shopping, ASlowRequestOfTheGameLeavesTheWaitForAPaymentAlone) {
  player = &StartGame();
  // The player leaves the store's dialog open.
  store->dialog = {this, [](const StoreProduct&, const Callback<bool>&) {}};
  std::optional<StorePurchaseEnd> end;
  ASSERT_TRUE(InAppPurchasesManager::Instance().Purchase("gold1", {this, [&](StorePurchaseEnd how) { end = how; }}));
  FrameLoop::Run(1);
  backend.faults.loseReplies.Set(1);
  EXPECT_TRUE((Purchase{.url = "http://127.0.0.1/x?a=1", .isQuiet = true}.Start({})));
  FrameLoop::Run(1);
  EXPECT_TRUE(Purchase::IsAnyPending());
  EXPECT_FALSE(end);
}

TEST_F(Shopping, ASubscriptionPaysEachDay) {
  player = &StartGame();
  player->info.rcur = player->info.vcur = 0;
  LocalUser::RequestRefreshLite();
  Settle();
  auto& subscriptions = SubscriptionsManager::Instance();
  EXPECT_TRUE(subscriptions.IsSyncingWithInAppFinished);
  EXPECT_EQ(Buy("sub30"), StorePurchaseEnd::Bought);
  EXPECT_TRUE(subscriptions.HasBasic() && !subscriptions.HasPremium());
  const auto take = [&] {
    std::optional<bool> isTaken;
    subscriptions.TakeSubscriptionRewards("sub30", {this, [&](bool taken) { isTaken = taken; }});
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return isTaken.has_value(); }));
    Settle();
    return isTaken.value_or(false);
  };
  const auto wait = [](int seconds) {
    Time::AdvanceReal(seconds);
    FrameLoop::Run(1);
    Settle();
  };
  int marks = 1;  // 1 while the lobby shows a badge for an unclaimed reward
  subscriptions.OnSubscriptionUpdatedEvent.Add(
      this, [&](const UserSubscription&) { marks = subscriptions.HasAnyUntakeSubscriptionReward() ? 1 : 0; });
  EXPECT_TRUE(take());
  EXPECT_EQ(marks, 0);
  EXPECT_FALSE(take()) << "once a day";
  wait(kShopDay + 3);
  EXPECT_TRUE(subscriptions.HasAnyUntakeSubscriptionReward());
  EXPECT_TRUE(take());
  EXPECT_EQ(LocalUser::RCur(), 30);
  EXPECT_EQ(LocalUser::VCur(), 600);
  ExpectSameAccount("two days");
  wait(30 * kShopDay);
  EXPECT_FALSE(subscriptions.HasBasic());
  EXPECT_FALSE(take());
}

TEST_F(Shopping, WhoComesEachDayGetsAllThatASubscriptionPays) {
  player = &StartGame();
  player->info.rcur = 0;
  Buy("sub30");
  constexpr int kHour = 3600;
  for (int day = 0; day < 30; ++day) {
    SubscriptionsManager::Instance().TakeSubscriptionRewards("sub30", {});
    Settle();
    // The player comes alternately 3 hours later and 2 hours earlier than the day before.
    Time::AdvanceReal(kShopDay + (day % 2 == 0 ? 3 : -2) * kHour);
    FrameLoop::Run(1);
  }
  EXPECT_EQ(player->info.rcur, 30 * 15);
}

TEST_F(Shopping, TheStoreIsAskedAtTheEndOfEachSubscription) {
  player = &StartGame();
  Buy("sub30");
  Buy("sub90");
  constexpr int kHour = 3600;
  const auto now = static_cast<int>(Time::UtcMilliseconds() / 1000);
  player->subscriptions[0].eD = now + kHour;
  player->subscriptions[1].eD = now + 10 * kHour;
  Restart();
  const auto isAskedAfter = [](int seconds) {
    LoggedLines log;
    Time::AdvanceReal(seconds);
    FrameLoop::Run(1);
    return std::ranges::any_of(log.Take(LogLevel::Log),
                               [](const std::string& line) { return line.find("Received purchases") != line.npos; });
  };
  EXPECT_FALSE(isAskedAfter(kHour - 60));
  EXPECT_TRUE(isAskedAfter(180));
  EXPECT_FALSE(isAskedAfter(8 * kHour));
  EXPECT_TRUE(isAskedAfter(kHour));
}

TEST_F(Shopping, APackAndAMoneyBoxHaveTheirDays) {
  player = &StartGame();
  const auto reachLevel = [&](int level) {
    player->info.lvl = static_cast<int16_t>(level);
    LocalUser::RequestRefreshLite();
    Settle();
  };
  BankManager& bank = BankManager::Instance();
  const auto isPromoted = [&] {
    constexpr int kPromotion = 6;
    const auto packs = bank.GetAvailableBankSetPack(BankSetPack::PackType::TriggerTemporary);
    return std::ranges::count(packs, kPromotion, &BankSetPack::ItemID) > 0;
  };
  reachLevel(7);
  EXPECT_FALSE(isPromoted());
  reachLevel(6);
  EXPECT_TRUE(isPromoted());
  Time::AdvanceReal(kShopDay + 2);
  reachLevel(7);
  EXPECT_FALSE(isPromoted());
  reachLevel(10);
  EXPECT_TRUE(isPromoted());
  // The reply gets lost. The game still announces the goods, and does not offer the pack again.
  std::string told;
  bank.OnBuyPackRequestDone.Add(this, [&](BankSetPack& pack, bool isBought) {
    told += Format("{0} {1} {2};", pack.ItemID, isBought, bank.IsOnOffer(pack));
  });
  backend.faults.loseReplies.Set(1);
  EXPECT_EQ(Buy("promotion"), StorePurchaseEnd::Bought);
  EXPECT_EQ(told, "6 True False;");
  EXPECT_FALSE(isPromoted());
  ExpectSameAccount("the promotion");

  // The money box is half full.
  player->info.tcur = 150;
  const int before = player->info.rcur;
  reachLevel(10);
  const auto box = [&] { return bank.PigInfo.CurrentInfo()->CurrentPigPack()->SystemName; };
  EXPECT_EQ(box(), "moneybox_1");
  EXPECT_EQ(Buy("moneybox_1"), StorePurchaseEnd::Bought);
  EXPECT_EQ(player->info.rcur, before + 75);
  EXPECT_EQ(box(), "moneybox_2");
  player->info.tcur = 100;
  reachLevel(10);
  Time::AdvanceReal(3 * kShopDay + 2);
  bank.PigInfo.CheckCurrentPigPack();
  Settle();
  EXPECT_EQ(box(), "moneybox_1");
  EXPECT_EQ(player->info.tcur, 0);
  reachLevel(10);
  ExpectSameAccount("an empty box");

  // Deletes what this computer has stored about the last money box, as if the player used another one.
  for (const char* mark : {"LAST_PIG_NAME_USER_ID={0}", "LAST_PIG_TIME_USER_ID={0}", "RUNNING_PIG_USER_ID={0}"})
    Preferences::Delete(Format(mark, player->Id()));
  player->info.tcur = 200;
  reachLevel(10);
  bank.PigInfo.CheckCurrentPigPack();
  Settle();
  EXPECT_EQ(box(), "moneybox_1");
  EXPECT_EQ(player->info.tcur, 200);
  ExpectSameAccount("a box that another computer has filled");
}

TEST_F(Shopping, AMoneyBoxThatRunsOutTakesOnlyWhatThisComputerHasSeenInIt) {
  player = &StartGame();
  for (const bool isFromElsewhere : {false, true}) {
    player->info.tcur = 100;
    LocalUser::RequestRefreshLite();
    Settle();
    if (isFromElsewhere) player->info.tcur = 120;
    Time::AdvanceReal(3 * kShopDay + 2);
    Restart();
    Settle();
    EXPECT_EQ(player->info.tcur, isFromElsewhere ? 120 : 0);
  }
}

TEST_F(Shopping, WhatTheStoreHoldsUnpaidIsNotWaitedFor) {
  player = &StartGame();
  store->isPaymentDelayed = true;
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Delayed);
  const double before = Time::Now();
  EXPECT_EQ(Buy("gold1"), StorePurchaseEnd::Delayed);
  EXPECT_LT(Time::Now(), before + 5);
}

TEST_F(Shopping, AMoneyBoxIsNotEmptiedBeforeItsOrderIsSettled) {
  player = &StartGame();
  player->info.tcur = 300;
  LocalUser::RequestRefreshLite();
  Settle();
  const int before = player->info.rcur;
  store->isPaymentDelayed = true;
  EXPECT_EQ(Buy("moneybox_1"), StorePurchaseEnd::Delayed);
  Time::AdvanceReal(3 * kShopDay + 2);
  BankManager::Instance().PigInfo.CheckCurrentPigPack();
  Settle();
  EXPECT_EQ(player->info.tcur, 300);
  Time::AdvanceReal(3 * kShopDay + 2);
  Restart();
  store->ReceivePayments();
  Settle();
  EXPECT_EQ(player->info.rcur, before + 150);
  ExpectSameAccount("a money box that was paid for late");
}
