#include "backend/Faults.h"
#include "engine/device/LocalServices.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/utils/UtilsText.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

class ChestsTest : public MenuTest {
 protected:
  static void ClickIn(std::string_view part) {
    Click(*Ref(Templates::FindPart(Windows().ActiveWindow()->Owner(), part)));
  }
  static int ShownDrops() {
    return std::ssize(Ref(Templates::FindPart(Windows().ActiveWindow()->Owner(), "Drops"))
                          ->GetComponentsInChildren<ItemCardView>(false));
  }
  bool IsOpened() {
    return FrameLoop::RunUntil([] { return Active() == WindowType::ChestOpening; }, 10);
  }
};

}  // namespace

TEST_F(ChestsTest, AChestIsBoughtOpenedAndFollowedByAnother) {
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  FrameLoop::Step();
  const int before = LocalUser::VCur();
  ClickIn("Usual/Price");
  ASSERT_TRUE(IsOpened());
  AwaitFade();
  EXPECT_GT(ShownDrops(), 0);
  EXPECT_EQ(LocalUser::VCur(), player.info.vcur);
  EXPECT_NE(LocalUser::VCur(), before);

  // A click reveals everything, and only then the buttons and the player's money appear.
  EXPECT_FALSE(Part("ChestOpening/Buttons").IsActive());
  EXPECT_FALSE(Part("Head").IsActive());
  ClickIn("Skip");
  EXPECT_TRUE(Part("ChestOpening/Buttons").IsActive());
  EXPECT_EQ(TextOf("Head/Credits/Label"), Utils::GetMoneyFormattedStr(LocalUser::VCur()));
  EXPECT_EQ(TextOf("Head/Way/Title"), "Supply crate");
  Settle();
  ClickIn("Buttons/Again");
  EXPECT_TRUE(FrameLoop::RunUntil([] { return !Part("ChestOpening/Buttons").IsActive(); }, 10));
}

TEST_F(ChestsTest, ItsCardShowsTheMoneyAndLeadsToMore) {
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  ClickIn("Usual/Info");
  const auto part = [](std::string_view path) { return Ref(Templates::FindPart(Popup()->Owner(), path)); };
  LocalUser::SetVCur(LocalUser::VCur() + 500);
  FrameLoop::Run(2);
  EXPECT_EQ(part("Credits/Label")->GetComponent<Text>()->GetText(), Utils::GetMoneyFormattedStr(LocalUser::VCur()));
  Click(*part("Credits/More"));
  AwaitFade();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Active(), WindowType::Shop);
}

TEST_F(ChestsTest, SuppliesAreFreeAndThenTakeTheirTime) {
  Start();
  Click("Supply");
  ASSERT_TRUE(IsOpened());
  AwaitFade();
  ClickIn("Skip");
  EXPECT_FALSE(Part("Head").IsActive());
  ClickIn("Buttons/Label");
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::Lobby);
  EXPECT_TRUE(Part("Supply/Wait").IsActive());
  Click("Supply");
  FrameLoop::Run(2);
  EXPECT_EQ(Active(), WindowType::Lobby);
}

TEST_F(ChestsTest, OneIsOfferedForAnAdvertThatLoadsWhileTheMarketIsOpen) {
  LocalAdverts& network = RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  network.hasAdverts = false;
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  FrameLoop::Step();
  EXPECT_FALSE(Part("Usual/Video").IsActive());
  network.hasAdverts = true;
  // HaveAds loads the next advert half a minute after the last attempt.
  EXPECT_TRUE(FrameLoop::RunUntil(
      [] { return ADSManager::HaveAds(ADSType::VideoChest) && Part("Usual/Video").IsActive(); }, 60));
}

TEST_F(ChestsTest, WhatIsInsideIsShownWhereverHeHasGoneMeanwhile) {
  Start();
  backend.faults.roundTripSeconds.Set(1);
  Click("Supply");
  Windows().ShowInstantly(WindowType::BlackMarket);
  ASSERT_TRUE(IsOpened());
  AwaitFade();
  // The first press of the back key reveals everything, the second one leaves.
  Windows().OnBack();
  EXPECT_TRUE(Part("ChestOpening/Buttons").IsActive());
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::ChestOpening);
  Windows().OnBack();
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::BlackMarket);
}

TEST_F(ChestsTest, OneThatIsBoughtAsThePlayerLeavesIsShown) {
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  ChestOpeningWindowV2::Open(ChestType::COMMON, {});
  AwaitFade();
  ClickIn("Skip");
  backend.faults.webDelaySeconds.Set(0.1f);
  ClickIn("Buttons/Again");
  ClickIn("Buttons/Label");
  FrameLoop::Run(2);
  EXPECT_EQ(Active(), WindowType::ChestOpening);
  EXPECT_GT(ShownDrops(), 0);
  EXPECT_EQ(Windows().PeekPrevWindow()->Type(), WindowType::BlackMarket);
}

TEST_F(ChestsTest, OneThatOpensBehindAPopupIsRevealedOnceThatIsClosed) {
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  backend.faults.webDelaySeconds.Set(0.3f);
  ClickIn("Usual/Price");
  ClickIn("Usual/Info");
  ASSERT_TRUE(IsOpened());
  ASSERT_TRUE(Popup());
  ASSERT_EQ(Popup()->CurrentType(), PopupType::ChestInfoPopup);
  constexpr float kRevealsAll = 8;
  FrameLoop::Run(kRevealsAll);
  EXPECT_FALSE(Part("ChestOpening/Buttons").IsActive());
  Popup()->Destroy();
  FrameLoop::Run(kRevealsAll);
  EXPECT_TRUE(Part("ChestOpening/Buttons").IsActive());
}

TEST_F(ChestsTest, OneThatIsBoughtRightBeforeARestartIsShownAfterIt) {
  Start();
  Windows().ShowInstantly(WindowType::BlackMarket);
  // Short, so that the reply arrives before the restarted game loads, which cancels pending requests.
  backend.faults.webDelaySeconds.Set(0.05f);
  ClickIn("Usual/Price");
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Active() == WindowType::ChestOpening; }, 30));
  EXPECT_GT(ShownDrops(), 0);
  EXPECT_EQ(LocalUser::VCur(), player.info.vcur);
}

TEST_F(ChestsTest, TwoThatOpenTogetherAreShownOneAfterTheOther) {
  Start();
  const Reward drop{.id = static_cast<int>(ShopCost::Currency::VCur), .count = 5};
  ChestOpeningWindowV2::Open(ChestType::COMMON, {drop, drop});
  ChestOpeningWindowV2::Open(ChestType::SUPPLY, {drop});
  AwaitFade();
  for (const int drops : {2, 1}) {
    ASSERT_TRUE(FrameLoop::RunUntil([=] { return Active() == WindowType::ChestOpening && ShownDrops() == drops; }, 5));
    AwaitFade();
    ClickIn("Skip");
    ClickIn("Buttons/Label");
  }
}

TEST_F(ChestsTest, OnACoveredScreenOneIsThereBeforeItsWindowShows) {
  Start();
  GlobalUIFaderV2::Instance().SetForceValue(1);
  ChestOpeningWindowV2::Open(ChestType::COMMON, {});
  EXPECT_EQ(Active(), WindowType::ChestOpening);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(ChestsTest, ThoseThatHeWasGivenOpenOneAfterTheOther) {
  player.inventory.ch = {{.cT = static_cast<uint32_t>(ChestType::COMMON), .cnt = 2}};
  Start();
  ASSERT_TRUE(IsOpened());
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(FrameLoop::RunUntil([] { return !Part("ChestOpening/Buttons").IsActive(); }, 10));
    AwaitFade();
    ClickIn("Skip");
    ClickIn("Buttons/Label");
  }
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::Lobby);
  EXPECT_EQ(std::ranges::find(player.inventory.ch, 2u, &JSON_InventoryChest::cT)->cnt, 0u);
}

TEST_F(ChestsTest, OneThatIsRefusedIsTriedAgainWithoutAWord) {
  player.inventory.ch = {{.cT = static_cast<uint32_t>(ChestType::COMMON), .cnt = 1}};
  StartGame();
  backend.faults.denyEveryNth.Set(1);
  EXPECT_FALSE(FrameLoop::RunUntil(&Popup, 130));
  backend.faults.denyEveryNth.Set(0);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return Active() == WindowType::ChestOpening; }, 70));
}

TEST_F(ChestsTest, WhatIsInsideWaitsForWhoeverHasGoneToABattleMeanwhile) {
  Start();
  backend.faults.webDelaySeconds.Set(0.5f);
  Click("Supply");
  Click("Battle");
  FrameLoop::Run(5);
  ASSERT_FALSE(WindowsManagerV2::Instance());
  BattleServerConnectionController::Instance().LeaveRoomByUser();
  EXPECT_TRUE(IsOpened());
}

TEST_F(ChestsTest, OneThatTheSquadsLeaderInterruptsWithABattleIsShownAfterIt) {
  Start();
  const Reward drop{.id = static_cast<int>(ShopCost::Currency::VCur), .count = 5};
  ChestOpeningWindowV2::Open(ChestType::COMMON, {drop, drop});
  AwaitFade();
  ASSERT_EQ(Active(), WindowType::ChestOpening);
  RoomConnectorsFactory::FastJoinRoom(GameModeType::NONE);
  FrameLoop::Run(5);
  ASSERT_FALSE(WindowsManagerV2::Instance());
  BattleServerConnectionController::Instance().LeaveRoomByUser();
  ASSERT_TRUE(IsOpened());
  EXPECT_EQ(ShownDrops(), 2);
}
