// What the player sees when a server refuses a request.

#include "game/core/diagnostics/GameError.h"
#include "game/profile/ChangeNameManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "tests/game/profile/EquippedPlayerTest.h"

using namespace engine;
using gamelogic::MainStat;

namespace {

class Refusals : public EquippedPlayerTest {
 protected:
  static GMNetworkManager& Gm() { return ConnectionManager::GMNetworkManager(); }
  std::string PaidName(const std::string& name) {
    return Ask(WebUrls::GetUrl(UrlType::CHANGE_NAME_PAYED_URL, "&name=" + name))["gmreq"].Text();
  }
};

}  // namespace

TEST_F(Refusals, ApprovalsAreCheckedAgainAndThePurchaseIsTakenBack) {
  Start();
  std::vector<std::string> approvals;
  for (int i = 0; i < 10; ++i) approvals.push_back(PaidName(Format("Name{0}", i)));
  for (int i = 0; i < 10; ++i) {
    LocalUser::SubShopCost(0, 150);
    LocalUser::SetName(Format("Name{0}", i));
    EXPECT_TRUE(Gm().SetUserName(approvals[i]));
  }
  Settle();
  EXPECT_EQ(player.info.rcur, 100);
  EXPECT_EQ(LocalUser::RCur(), 100);
  EXPECT_EQ(LocalUser::Name(), "Name5");
}

TEST_F(Refusals, WhoeverIsLateForANameLearnsItAndPaysNothing) {
  Start();
  player.info.fcn = 0;
  std::vector<std::string> errors;
  GameError::OnShow.RemoveAll();
  GameError::OnShow.Add(this, [&](const GameError& error) { errors.push_back(error.text); });
  // Another player takes the name after the web server has found it free.
  ChangeNameManager::Instance().OnCheckCallback.Add(this, [&](auto&&...) { backend.accounts.Create("Zora"); });
  const std::string before = LocalUser::Name();
  const int gold = LocalUser::RCur();
  ChangeNameManager::ChangeName("Zora", true);
  Settle();
  EXPECT_EQ(LocalUser::Name(), before);
  EXPECT_EQ(LocalUser::RCur(), gold);
  EXPECT_THAT(errors, testing::ElementsAre("ErrorsInfoDescr/USER_NAME_EXISTS"));
}

TEST_F(Refusals, ARefusedRefreshIsRepeatedSlowlyAndNotForEver) {
  Start();
  std::vector<float> times;
  Log::OnLine.Add(this, [&](const LogLine& line) {
    if (line.text.starts_with("[AjaxRequest] url:") && line.text.find("/pl/") != std::string::npos) {
      times.push_back(Time::Now());
    }
  });
  player.session.clear();
  Gm().BuyWeapon("forged");
  FrameLoop::Run(300, 0.1f);
  ASSERT_EQ(times.size(), 6u);
  EXPECT_GT(times[5] - times[4], 10 * (times[1] - times[0]));
}

TEST_F(Refusals, AListThatIsOlderThanAPurchaseDoesNotTakeItAway) {
  Start();
  backend.faults.webDelaySeconds.Set(1);
  backend.faults.dropRequests.Set(1);
  Gm().ReloadProfile();
  FrameLoop::Run(2.5f);  // the first request is lost; the second is sent after 3 s, and its reply arrives after 4 s
  constexpr int kCap = 101;
  Purchase{.url = WebUrls::GetUrl(UrlType::BUY_WEAR_URL, "&id={0}", kCap), .operation = &GMNetworkManager::BuyWear}
      .Start({this, [](const Purchase::Reply&) { Inventory::Instance().AddItem(WearOf(kCap), false); }});
  ASSERT_TRUE(FrameLoop::RunUntil([] { return WearOf(kCap)->IsBuyed; }, 1.2f));
  EXPECT_FALSE(FrameLoop::RunUntil([] { return !WearOf(kCap)->IsBuyed; }, 10));
  EXPECT_TRUE(player.Owns(CCItemType::WEAR, kCap));
}

TEST_F(Refusals, ARewardIsDoubledOnceAndNotLostOnTheWay) {
  Start();
  const int before = LocalUser::VCur();
  player.reward = MainStat{.VCur = 50};
  const auto ask = [&] { return Ask(WebUrls::GetUrl(UrlType::ADS_BATLLE_X2))["gmreq"].Text(); };
  ask();  // this approval is never used, as if the reply had been lost
  const std::string first = ask(), second = ask();
  Gm().BattleRewardX2(first);
  Gm().BattleRewardX2(second);
  Settle();
  EXPECT_EQ(LocalUser::VCur(), before + 50);
  EXPECT_EQ(ask(), "");
}

TEST_F(Refusals, AnApprovalThatNeverArrivedIsForgottenWithTheNext) {
  Start();
  const auto fillSecondKit = [&] {
    return Ask(WebUrls::GetUrl(UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=2&s1=120"))["gmreq"].Text();
  };
  Ask(WebUrls::GetUrl(UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=2"));  // never used, as if the reply had been lost
  EXPECT_NE(fillSecondKit(), "");
  EXPECT_TRUE(Gm().BuyUserKit(Ask(WebUrls::GetUrl(UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=3"))["gmreq"].Text()));
  Settle();
  EXPECT_EQ(fillSecondKit(), "");
}

TEST_F(Refusals, ACardThatIsNotOwnedIsPutBack) {
  Start();
  for (const int card : {2, 3}) {
    LocalUser::SetCardId(card, false);
    EXPECT_EQ(LocalUser::CardID(), card);
    Settle();
    EXPECT_EQ(LocalUser::CardID(), 2);
    EXPECT_EQ(player.profile.cid, 2);
  }
}

TEST_F(Refusals, ARefusalIsNoEmptyPurse) {
  Start();
  player.info.vcur = 7;
  for (int twice = 0; twice < 2; ++twice) {
    LocalUser::RequestDelayBaseInfoRefresh();
    Settle();
    EXPECT_EQ(LocalUser::VCur(), 7);
    player.session.clear();
  }
}

TEST_F(Refusals, ASecondLoginTellsTheFirstButARestartDoesNot) {
  Start();
  std::vector<GameLogicErrorType> errors;
  Gm().OnErrorEvent.Add(this, [&](GameLogicErrorType type, const std::string&) { errors.push_back(type); });
  Restart();
  EXPECT_TRUE(errors.empty());
  backend.accounts.OpenSession(player);
  FrameLoop::Run(0.1f);
  EXPECT_THAT(errors, testing::ElementsAre(GameLogicErrorType::MultijoinError));
}

TEST_F(Refusals, ASwitchedServerIsFreeAgainAfterTheNextLogin) {
  Start();
  const int usual = Gm().CurrentServerInfo->ID;
  Gm().SwitchServer();
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return Gm().Connected() && Gm().CurrentServerInfo->ID != usual; }));
  Restart();
  EXPECT_EQ(Gm().CurrentServerInfo->ID, usual);
}
