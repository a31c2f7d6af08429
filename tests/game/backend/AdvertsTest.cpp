#include "engine/device/LocalServices.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Deployment.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSManager.h"
#include "game/platform/ADSSetting.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;

namespace {

struct PaidAdverts : LocalBackendTest {
  // Sends every kind of request that an advert can pay for, `times` times each. Returns how many were accepted.
  int CountPaidRequests(int times) {
    const std::pair<UrlType, const char*> kRequests[] = {
        {UrlType::QUEST_CHANGE_URL, "&ind=1&ads=3&adsT=iS"},   {UrlType::ADS_BATLLE_X2, "&ads=6&adsT=iS"},
        {UrlType::ADS_ADD_DAILY_QUEST_PROGRESS, "&adsT=iS"},   {UrlType::CHEST_VIDEO_OPEN_URL, "&cT=1&ads=1&adsT=iS"},
        {UrlType::IAP_PROMO_OPEN_URL, "&cT=14&ads=8&adsT=iS"}, {UrlType::ADS_FREE_PVPCUR, "&ads=10&adsT=iS"}};
    int paid = 0;
    for (const auto& [url, query] : kRequests) {
      for (int i = 0; i < times; ++i) paid += Ask(WebUrls::GetUrl(url, query))["result"].Bool();
    }
    return paid;
  }
};

}  // namespace

TEST_F(PaidAdverts, PayOnlyWhereTheServerIsForTests) {
  backend::Account& player = StartGame();
  player.reward = gamelogic::MainStat{.VCur = 50};
  backend.hasTestStore = false;
  EXPECT_EQ(CountPaidRequests(1), 0);
  EXPECT_EQ(player.adverts.iS, 0);
  backend.hasTestStore = true;
  EXPECT_EQ(CountPaidRequests(1), 6);
}

TEST_F(PaidAdverts, PayNothingWhenTheyAreSkipped) {
  LocalAdverts& network = RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  const backend::Account& player = StartGame();
  DailyQuestsManager& quests = DailyQuestsManager::Instance();
  for (const auto& [end, paid] : {std::pair{AdvertEnd::Skipped, 0}, {AdvertEnd::Failed, 0}, {AdvertEnd::Finished, 2}}) {
    network.end = end;
    // The client also counts skipped adverts. Setting the time of the next reset to 0 clears its counters.
    ADSSetting::AdsTimeout = 0;
    for (const auto show : {&DailyQuestsManager::ChangeQuest, &DailyQuestsManager::SendAddQuestProgress}) {
      ASSERT_TRUE(FrameLoop::RunUntil([] { return ADSManager::HaveAds(ADSType::T15); }));
      (quests.*show)();
      FrameLoop::Run(1);
    }
    EXPECT_EQ(player.adverts.iS, paid);
  }
}

TEST_F(PaidAdverts, ThoseOfThePreviousAccountDoNotCount) {
  StartGame();
  const int nextReset = static_cast<int>(Time::UtcMilliseconds() / 1000) + 3600;
  ADSSetting::UpdatePlayerSetting({.t = nextReset, .t5 = 6});
  // The server sends no counts, as for any account that has watched no adverts.
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  FrameLoop::Run(0.1f);
  ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
  EXPECT_EQ(ADSSetting::CountPlace(ADSType::FreeGold), 0);
}

TEST_F(PaidAdverts, PayUpToTheLimitsOfTheirPlaceAndInAll) {
  using backend::AdvertPlace;
  backend::Account& player = SignIn();
  const auto take = [&](AdvertPlace where, int times) {
    int paid = 0;
    for (int i = 0; i < times; ++i) paid += backend::TakeAdvert(player, where);
    return paid;
  };
  EXPECT_EQ(take(AdvertPlace::None, 1), 0);
  EXPECT_EQ(take(AdvertPlace::BattleReward, 5), 2);
  EXPECT_EQ(take(AdvertPlace::Promotion, 5), 1);
  LocalUser::RequestRefreshLite();
  ASSERT_TRUE(FrameLoop::RunUntil([] { return ADSSetting::CountIronSource == 3; }));
  EXPECT_EQ(ADSSetting::CountPlace(ADSType::BattleRewardX2), 2);

  int all = 3;
  for (const AdvertPlace where : {AdvertPlace::VideoChest, AdvertPlace::VideoSupplyChest, AdvertPlace::FreeGold,
                                  AdvertPlace::Upgrade, AdvertPlace::ChangeQuest, AdvertPlace::T10, AdvertPlace::T11}) {
    all += take(where, 10);
  }
  EXPECT_EQ(all, 30);
  Time::AdvanceReal(player.adverts.t - Time::UtcMilliseconds() / 1000 + 1);
  EXPECT_EQ(take(AdvertPlace::Promotion, 5), 1);
}
