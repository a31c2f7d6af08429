/*
 * Opens profiles and the windows around them, and checks what remains when replies fail, come late
 * or meet a change of window. The simulated backend supplies other accounts and delays or denies
 * requests, while the tests move between windows and read the result from the screen or from the
 * local user. Two tests share the step that selects a medal and differ in how the medals window is
 * left.
 */
#include <numeric>

#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/items/Medal.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/profile/BattleRewardsWindowV2.h"
#include "game/ui/menu/profile/MedalsWindowV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

constexpr int kMedal = 11;

class ProfileTest : public MenuTest {
 protected:
  // Selects kMedal in the medals window, which stays open.
  static void ChooseMedal() {
    PlayerInfoWindowV2::Open(LocalUser::UserID());
    AwaitFade();
    Part<ProfileInfoPanelV2>("PlayerInfo/Content").OnChangeMedalsBtnClicked();
    AwaitFade();
    // If no visible item has this id, nothing is clicked, and only the caller's expectations fail.
    for (MedalScrollViewItemV2* item : Part("Medals").GetComponentsInChildren<MedalScrollViewItemV2>(false)) {
      if (item->ItemModel()->ItemID == kMedal) Click(item->Owner());
    }
  }
};

}  // namespace

TEST_F(ProfileTest, AMissingProfileIsReportedOnceAndThePlayerReturns) {
  Start();
  const int other = backend.accounts.Create("Gull").Id();
  backend.faults.webDelaySeconds.Set(1);
  // With 1, each request is denied, not just some of them.
  backend.faults.denyEveryNth.Set(1);
  for (void (*open)(int) : {&PlayerInfoWindowV2::Open, &BattleRewardsWindowV2::Open}) {
    open(other);
    ASSERT_TRUE(FrameLoop::RunUntil(&Popup, 30));
    // Leaves time for a second report, which would raise the count of popups to 2.
    FrameLoop::Run(5);
    EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
    EXPECT_EQ(Active(), WindowType::Lobby);
    // The next round waits for a popup, so this one has to be gone or the wait would end at once.
    Popup()->Destroy();
    AwaitFade();
  }
}

TEST_F(ProfileTest, APlayerWhoIsLeavingAMissingProfileGoesOnToTheNextWindow) {
  Start();
  const int other = backend.accounts.Create("Gull").Id();
  backend.faults.webDelaySeconds.Set(1);
  backend.faults.denyEveryNth.Set(1);
  PlayerInfoWindowV2::Open(other);
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Active() == WindowType::PlayerInfo; }));
  // The reply takes 1 second, so after 0.8 seconds it is still on its way.
  FrameLoop::Run(0.8f);
  Windows().Show(WindowType::NewsWindow);  // the reply arrives while this window fades in
  FrameLoop::Run(3);
  EXPECT_EQ(Active(), WindowType::NewsWindow);
  EXPECT_FALSE(Popup());
}

// The visits are own profile, news, Gull, news. The first escape leads to Gull, the second to the
// news and the third to the own profile. Both profiles use the same window, so the type alone
// would not tell whom to show.
TEST_F(ProfileTest, TheWayBackLeadsToTheProfileThatWasOpenBefore) {
  Start();
  const int gull = backend.accounts.Create("Gull").Id();
  const auto shown = [this] {
    AwaitFade();
    Settle();
    return TextOf("PlayerInfo/Name");
  };
  PlayerInfoWindowV2::Open(LocalUser::UserID());
  EXPECT_EQ(shown(), LocalUser::Name());
  Windows().Show(WindowType::NewsWindow);
  AwaitFade();
  PlayerInfoWindowV2::Open(gull);
  EXPECT_EQ(shown(), "Gull");
  Windows().Show(WindowType::NewsWindow);
  AwaitFade();
  Press("escape");
  EXPECT_EQ(shown(), "Gull");
  Press("escape");
  AwaitFade();
  Press("escape");
  EXPECT_EQ(shown(), LocalUser::Name());
}

TEST_F(ProfileTest, EachWeaponIsFoundUnderOneOfTheTypes) {
  for (const int id : {110, 140, 160, 180, 200, 210, 220, 310, 410, 420}) {
    player.weaponStatistics[id] = {{"wid", id}, {"k", 1}};
  }
  Start();
  PlayerInfoWindowV2::Open(LocalUser::UserID());
  AwaitFade();
  Settle();
  Click(Part("PlayerInfo/Tabs").Child(1));
  std::vector<int> counts;
  for (SceneObject& tab : Part("PlayerInfo/Weapons/Types").Children()) {
    Click(tab);
    counts.push_back(std::ssize(Part("PlayerInfo/Weapons/List").GetComponentsInChildren<ProfileWpnInfoItemViewV2>()));
  }
  // The first tab lists all weapons. The size is read from the map because it may hold more than
  // the ten added above.
  EXPECT_EQ(counts.front(), player.weaponStatistics.size());
  // The other tabs together must list as many: with ten weapons, their counts add up to 10.
  EXPECT_EQ(std::accumulate(counts.begin() + 1, counts.end(), 0), counts.front());
}

TEST_F(ProfileTest, ShowsTheMedalThatWasChosenWhenItsWindowCloses) {
  Start();
  ChooseMedal();
  Press("escape");
  AwaitFade();
  EXPECT_EQ(LocalUser::MedalSlot()[MedalSlotType::First]->ItemID, kMedal);
  EXPECT_EQ(Part<Image>("PlayerInfo/Medal").GetSprite(), MedalsList::Instance().GetMedal(kMedal, {})->Ico().Sprite());
}

TEST_F(ProfileTest, KeepsTheMedalThatWasChosenAsTheSquadsLeaderStartsABattle) {
  Start();
  ChooseMedal();
  // The medals window is still open here, so the choice has to be kept without the player closing
  // it.
  CustomSceneManager::LoadScene(SceneNames::LoadingBattle);
  const Medal* const shown = LocalUser::MedalSlot()[MedalSlotType::First];
  ASSERT_TRUE(shown);
  EXPECT_EQ(shown->ItemID, kMedal);
}
