#include "game/platform/ADSManager.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/device/LocalServices.h"
#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSSetting.h"
#include "game/platform/ADSTestSources.h"

using namespace engine;

namespace {

class Adverts : public testing::Test {
 protected:
  Adverts() {
    Time::UseManualClock();
    Deployment::Current().advertsKey = "test";
    Configuration::AdsIronSourceCount = 10;
    Configuration::AdsPlaceFreeGold = 2;
  }
  // Returns whether the advert was accepted, not how it ended; the ending arrives during Wait and
  // is added to outcomes. A refused request adds nothing.
  bool Show(ADSType place) {
    const bool isShown =
        ADSManager::Show(place, {kNoOwner, [this](ShowResult result, const std::string& zone, const std::string& type) {
                                   outcomes += Format("{0} {1} {2};", result, zone, type);
                                 }});
    Wait();
    return isShown;
  }
  // Waits long enough to load an advert, or to watch one.
  void Wait() {
    for (int frame = 0; frame < 5; ++frame) FrameLoop::Step();
  }

  LocalAdverts& device = static_cast<LocalAdverts&>(RewardedAdverts::Install(std::make_unique<LocalAdverts>()));
  std::string outcomes;
};

}  // namespace

TEST_F(Adverts, EachPlaceHasItsOwnLimitUntilTheCountersStartAnew) {
  EXPECT_FALSE(ADSManager::HaveAds(ADSType::FreeGold));  // no advert is loaded yet
  Wait();
  EXPECT_FALSE(ADSManager::HaveAds(ADSType::None));
  EXPECT_TRUE(Show(ADSType::FreeGold));
  // A skipped advert also uses up one of the two views allowed for this place, so the third
  // request is refused.
  device.end = AdvertEnd::Skipped;
  EXPECT_TRUE(Show(ADSType::FreeGold));
  EXPECT_EQ(outcomes, "Finished 5 iS;Skipped 5 iS;");
  EXPECT_FALSE(Show(ADSType::FreeGold));
  EXPECT_TRUE(ADSManager::HaveAds(ADSType::BattleRewardX2));

  // Moves the clock exactly to the timeout, where the limit still holds; one step further the
  // counters start anew.
  Time::AdvanceReal(ADSSetting::AdsTimeout - UnixTime::CurrentPHPTime());
  EXPECT_FALSE(ADSManager::HaveAds(ADSType::FreeGold));
  Time::AdvanceReal(1);
  EXPECT_TRUE(ADSManager::HaveAds(ADSType::FreeGold));
}

TEST_F(Adverts, AnotherPlayerHasHisOwnCounts) {
  ADSManager::Initialize();
  Wait();
  // Uses up the limit whatever its size; the loop ends when Show is refused.
  while (Show(ADSType::FreeGold)) {
  }
  ADSSetting::UpdatePlayerSetting({});
  ADSManager::Initialize();
  EXPECT_TRUE(ADSManager::HaveAds(ADSType::FreeGold));
}

TEST_F(Adverts, TheEndOfOneMayStartTheNext) {
  // The answer does not matter here: asking sets the manager up, so that an advert loads during
  // the wait.
  ADSManager::HaveAds(ADSType::FreeGold);
  Wait();
  std::string rewards;
  ADSManager::Show(ADSType::FreeGold,
                   {kNoOwner, [&](auto...) {
                      rewards += "first ";
                      // The advert just shown is spent, so another must be loaded before the
                      // nested Show can succeed. That Show is accepted within the callback because
                      // the first advert has already ended.
                      device.Load("rewarded", nullptr);
                      EXPECT_TRUE(ADSManager::Show(ADSType::FreeGold, {kNoOwner, [&](auto...) { rewards += "next"; }}));
                    }});
  // This advert is refused, because only one can be shown at a time.
  EXPECT_FALSE(ADSManager::Show(ADSType::FreeGold, {kNoOwner, [&](auto...) { rewards += "refused"; }}));
  Wait();
  EXPECT_EQ(rewards, "first next");
}

TEST_F(Adverts, TheServerMaySwitchThemOff) {
  // Must come before any other use of the manager, which would create the instance.
  EXPECT_EQ(ADSManager::DebugStrng(), "[ADSManager] instance is null");
  Configuration::AdsIronSourceCount = 0;
  EXPECT_FALSE(Show(ADSType::FreeGold));
  EXPECT_EQ(outcomes, "");
}

TEST_F(Adverts, ATesterChoosesHowOneEnds) {
  // The source is replaced before the manager is first used, so that the manager is built with it.
  ADSManager::MakeSource = [] { return std::unique_ptr<ADSSource>(std::make_unique<ADSEditor>()); };
  // Static, so the lambda below can use it without a capture. Buttons 0, 1 and 2 give Finished,
  // Skipped and Failed in turn.
  static int button = 0;
  LocalQuestion::show = [](const LocalQuestion& question, const Callback<int>& answer) {
    EXPECT_EQ(question.buttons.size(), 3u);
    answer(button++);
  };
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(Show(ADSType::VideoChest));
  EXPECT_EQ(outcomes, "Finished 1 iS;Skipped 1 iS;Failed 1 iS;");
  EXPECT_FALSE(ADSHuawei().HaveAds(ADSType::VideoChest));
}

TEST_F(Adverts, NoFailureEndsThemForTheRun) {
  device.hasAdverts = false;
  ADSManager::HaveAds(ADSType::FreeGold);
  Wait();
  device.hasAdverts = true;
  // Long enough for the manager to try loading again by itself after the failure.
  FrameLoop::Run(31);
  // The exception must not leave the frame loop or keep the manager busy, or the next Show would
  // fail.
  EXPECT_TRUE(ADSManager::Show(ADSType::FreeGold, [](auto...) { throw std::runtime_error("the reward fails"); }));
  Wait();
  EXPECT_TRUE(Show(ADSType::FreeGold));
}
