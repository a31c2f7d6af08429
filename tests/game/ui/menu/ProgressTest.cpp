/*
 * Plays through season passes, rewards, achievements and events, mostly at awkward moments: a
 * reply that comes after its window was left, a season that ends while it is on screen, or a clock
 * that runs ahead. Tests set up the player's record, start the menu, and then shift the clock or
 * slow the backend before they act. Changes to the record made before the start are what the
 * client loads, while later ones also have to be passed to the local user.
 */
#include "engine/ui/InputField.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/records/ProgressionRecords.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/ui/menu/profile/AchievementViews.h"
#include "game/ui/menu/profile/ChangeNamePopupV2.h"
#include "game/ui/menu/progress/DailyRewardPopupV2.h"
#include "game/ui/menu/progress/LevelPopups.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/ui/menu/quests/GameEventsWindow.h"
#include "game/ui/menu/quests/LobbyRound.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/popups/RewardPopupV2.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

// Season passes, rewards and events in the menu, also when a reply arrives after the player has left their window.
class ProgressTest : public MenuTest {
 protected:
  void GoTo(WindowType type) {
    Windows().Show(type);
    AwaitFade();
  }
  void GoBack() {
    Windows().ShowPrevWindow();
    AwaitFade();
  }
  // Three seconds outlast the one second that GoBack waits, so a request sent before it is still
  // unanswered when the player is back.
  void AnswerSlowly() { backend.faults.roundTripSeconds.Set(3); }
  void AwaitAnswers() {
    // New requests are answered without delay from here on, and the 4 seconds that follow are
    // enough for one already waiting its 3 seconds.
    backend.faults.roundTripSeconds.Set(0);
    FrameLoop::Run(4);
    Settle();
  }
  // Opens the purchase popup, counts its visible offers and closes it again, so that calls can be
  // compared before and after a change.
  static int CountOffers() {
    PopupManagerV2::Instance().ShowPopup(PopupType::ScurPurchasingPopup);
    const size_t count = Popup()->Owner().GetComponentsInChildren<BaseShopTabItemViewV2>(false).size();
    Popup()->Destroy();
    FrameLoop::Step();
    return static_cast<int>(count);
  }
};

}  // namespace

TEST_F(ProgressTest, ARewardOfGloryMayComeInTheLobby) {
  Start();
  // Exactly the number of trophies that the first step needs. The menu is already running, so the
  // record and the local user are both changed.
  player.info.trop = WayToGloryManager::Instance().Items().front().NeededTrophiesCount;
  LocalUser::SetTrophies(player.info.trop);
  GoTo(WindowType::WayToGlory);
  AnswerSlowly();
  Part("Steps/Content").GetComponentsInChildren<StepTileView>(false).front()->OnClicked();
  GoBack();
  // The reply is still missing, so the mark still announces the reward. It may go only after the
  // answer.
  EXPECT_TRUE(Part("Glory/Mark").IsActive());
  AwaitAnswers();
  EXPECT_FALSE(Part("Glory/Mark").IsActive());
  EXPECT_TRUE(Popup());
}

TEST_F(ProgressTest, SeasonPointsAndAGoldPassMayComeAfterTheirWindowWasLeft) {
  Start();
  const GroupedSeasonPass pass = SeasonsManager::Instance().CurrentPass().value();
  GoTo(WindowType::SeasonPass);
  AnswerSlowly();
  Click("RankUp");
  // Part searches below the windows, so a button of a popup is looked up from the popup's own
  // object.
  Click(*Ref(Templates::FindPart(Popup()->Owner(), "Buy")));
  GoBack();
  // Read while the reply is outstanding, so it holds the rank from before the purchase.
  const std::string before = TextOf("SeasonPanel/Rank");
  AwaitAnswers();
  EXPECT_EQ(pass.CurrentRank(), 2);
  EXPECT_NE(TextOf("SeasonPanel/Rank"), before);

  // The season pass is visited before the shop, so that going back from the shop ends there, as
  // the last line expects.
  GoTo(WindowType::SeasonPass);
  GoTo(WindowType::SeasonPassesShop);
  AnswerSlowly();
  Click("Passes/Price");
  Click(*Ref(Templates::FindPart(Popup()->Owner(), "Buy")));
  GoBack();
  AwaitAnswers();
  EXPECT_TRUE(pass.IsLegendaryOwned());
  EXPECT_EQ(Active(), WindowType::SeasonPass);
}

TEST_F(ProgressTest, AGoldPassIsNotSoldAfterItsSeason) {
  Start();
  GoTo(WindowType::SeasonPassesShop);
  // Two seconds past the end of the season, while the shop is still open.
  Time::AdvanceReal(static_cast<double>(SeasonsManager::Instance().CurrentPass()->TimeToEndSeason()) + 2);
  Click("Passes/Price");
  EXPECT_FALSE(Popup());
  EXPECT_FALSE(Part("Passes/Price").IsActive());
}

TEST_F(ProgressTest, ANewSeasonBeginsAtItsFirstRankThoughTheClientsClockIsAhead) {
  Time::AdvanceReal(10 * 24 * 3600.0);
  Start();
  // Rank 1 needs no points, so points for 5 levels give rank 6.
  player.info.scur = 5 * SeasonsManager::NEEDED_SCUR_PER_LVL;
  LocalUser::SetSeasonPoints(player.info.scur);
  GoTo(WindowType::SeasonPass);
  const auto pass = [] { return SeasonsManager::Instance().CurrentPass(); };
  const int before = pass()->Common->ID;
  EXPECT_EQ(pass()->CurrentRank(), 6);
  // One more second of difference puts the client's clock ahead, so the client moves to the next
  // season before the server has begun it.
  ++UnixTime::TimeDifferenceWithPHP;
  Time::AdvanceReal(static_cast<double>(pass()->TimeToEndSeason()) - 1);
  bool wasTooEarly = false;
  // Sixty steps of a tenth cover 6 seconds around the change. The early moment lasts only about a
  // second, so it is sampled often.
  for (int tenths = 0; tenths < 60; ++tenths) {
    FrameLoop::Run(0.1f);
    // Until the next season is there, either no pass or the old one is current, and there is
    // nothing to check.
    if (!pass() || pass()->Common->ID == before) continue;
    // Remembers that the new season was seen before it opened. Without such a moment the checks
    // below would have passed without testing the early case, which is why it is expected after
    // the loop.
    wasTooEarly |= !pass()->IsOpened();
    EXPECT_EQ(pass()->CurrentRank(), 1);
    EXPECT_TRUE(pass()->IsOpened() || !Part("RankUp").IsActive());
  }
  EXPECT_TRUE(wasTooEarly);
  EXPECT_TRUE(pass() && pass()->IsOpened());
}

TEST_F(ProgressTest, ASeasonThatTheServerDoesNotKnowIsRequestedLessAndLessOften) {
  Start();
  GoTo(WindowType::SeasonPass);
  // Two lines of one group, valid for a century around the present, which only the client is
  // given. The server's data does not contain them.
  JSON_SEASONS unknown;
  for (const int line : {901, 902}) {
    unknown.d.push_back({.i = line, .gid = 90, .sD = "2001-01-01 00:00:00", .eD = "2101-01-01 00:00:00", .ena = true});
  }
  SeasonsManager::Instance().Init(unknown);
  int reloads = 0;
  Subscriptions counting;
  GMNetworkManager::OnProfileUpToDate.Add(counting, [&] { ++reloads; });
  FrameLoop::Run(60);
  // At least one repetition is needed, but the pauses have to grow: a fixed pause of 5 seconds
  // would give about 12 reloads in 60 seconds.
  EXPECT_THAT(reloads, testing::AllOf(testing::Ge(2), testing::Le(7)));
}

TEST_F(ProgressTest, WhoeverIsInTheLobbyJoinsTheNextSeason) {
  Time::AdvanceReal(10 * 24 * 3600.0);
  Start();
  const auto pass = [] { return SeasonsManager::Instance().CurrentPass(); };
  const int before = pass()->Common->ID;
  Time::AdvanceReal(static_cast<double>(pass()->TimeToEndSeason()) + 2);
  FrameLoop::Run(12);
  ASSERT_TRUE(pass());
  EXPECT_NE(pass()->Common->ID, before);
  EXPECT_TRUE(pass()->IsOpened());
}

TEST_F(ProgressTest, WhoeverIsInTheLobbyJoinsTheNextEvent) {
  Start();
  const GameEventsManager& events = GameEventsManager::Instance();
  const GameEventGroupData* next = nullptr;
  for (const GameEventGroupData& group : events.GameEventGroupList()) {
    // Picks the earliest of the groups that have not begun yet.
    if (group.StartDate > Now() && (!next || group.StartDate < next->StartDate)) next = &group;
  }
  ASSERT_TRUE(next);
  Time::AdvanceReal(static_cast<double>(next->StartDate - Now()) + 2);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return events.IsCounting(*next); }, 30));
}

TEST_F(ProgressTest, ADailyBonusIsShownThoughItsPopupWasClosedBeforeTheReply) {
  // With this record the popup of the daily bonus is open after the start, as the cast below
  // requires.
  player.seasons = {{.sid = 1, .s = 2, .d = "0"}};
  Start();
  auto* const days = dynamic_cast<DailyRewardPopupV2*>(Popup());
  ASSERT_TRUE(days);
  AnswerSlowly();
  days->OnTakeRewardBtnClicked();
  // Closed at once, while the reply still needs 3 seconds. The reward therefore has to appear in a
  // popup of its own.
  days->OnCloseBtnClicked();
  AwaitAnswers();
  EXPECT_TRUE(dynamic_cast<SeasonPassRewardPopupV2*>(Popup()));
}

TEST_F(ProgressTest, ANameIsRefusedWithAnErrorThoughItsPopupWasClosedBeforeTheReply) {
  // The name has to be taken already for the server to refuse it.
  backend.accounts.Create("Gull");
  player.info.fcn = 1;
  Start();
  // If the popup stays closed, the refusal appears in an error popup. If it has been opened again
  // by then, it stays on top and no separate error popup covers it.
  for (const bool isReopened : {false, true}) {
    const auto open = [] { return PopupManagerV2::Instance().Show<ChangeNamePopupV2>(); };
    ChangeNamePopupV2* const popup = open();
    popup->Owner().GetComponentInChildren<InputField>()->SetText("Gull");
    AnswerSlowly();
    popup->OnChangeButtonClicked();
    popup->OnCloseBtnClicked();
    if (isReopened) open();
    AwaitAnswers();
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->CurrentType(), isReopened ? PopupType::ChangeNamePopup : PopupType::GameErrorPopup);
    Popup()->Destroy();
  }
}

TEST_F(ProgressTest, AChestOfAnAchievementIsOpenedBeforeTheNextRewardIsClaimed) {
  constexpr int kFirstWin = 221, kCaller = 121;  // achievements whose reward is a chest
  player.achievements = {{.i = kFirstWin, .v = 1, .c = true}, {.i = kCaller, .v = 25, .c = true}};
  Start();
  // The popup first lists two rewards, then one. Each round opens the chest of the first row, and
  // the popup may return only after the contents were taken.
  for (int left = 2; left > 0; --left) {
    auto* const popup = dynamic_cast<CompleteAchievementsPopupV2*>(Popup());
    ASSERT_TRUE(popup);
    const auto rows = popup->Owner().GetComponentsInChildren<AchievementsTabItemViewV2>(false);
    EXPECT_EQ(std::ssize(rows), left);
    rows.front()->OnTakeRewardClicked();
    Settle();
    // The popup has to make way while the chest is on screen.
    EXPECT_FALSE(Popup());
    ASSERT_EQ(Active(), WindowType::ChestOpening);
    for (int presses = 0; presses < 2; ++presses) Press("escape");  // shows the contents, then takes them
    AwaitFade();
  }
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Active(), WindowType::Lobby);
}

TEST_F(ProgressTest, TwoRewardsClaimedAtOnceAreBothShown) {
  constexpr int kChest = 221, kCredits = 201;
  player.achievements = {{.i = kChest, .v = 1, .c = true}, {.i = kCredits, .v = 1, .c = true}};
  Start();
  ASSERT_TRUE(dynamic_cast<CompleteAchievementsPopupV2*>(Popup()));
  AnswerSlowly();
  // Both rows are clicked before the first answer can arrive, so two rewards wait to be shown
  // together.
  for (auto* const row : Popup()->Owner().GetComponentsInChildren<AchievementsTabItemViewV2>(false)) {
    row->OnTakeRewardClicked();
  }
  AwaitAnswers();
  ASSERT_TRUE(dynamic_cast<RewardPopupV2*>(Popup()));
  // The chest follows only when the popup with the other reward is closed. Neither may replace the
  // other.
  Popup()->Destroy();
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::ChestOpening);
  for (int presses = 0; presses < 2; ++presses) Press("escape");  // shows the contents, then takes them
  AwaitFade();
  EXPECT_FALSE(Popup());
}

TEST_F(ProgressTest, ARoundThatIsOverMakesWayForTheNextOnceItIsPaid) {
  // Begun 25 hours ago and over for 10 seconds, with its reward not yet collected.
  player.circularEvents = {{.group = 1, .step = 1, .value = 15, .begun = Now() - 90'000, .ends = Now() - 10}};
  Start();
  ASSERT_TRUE(Part("Round/Ready").IsActive());
  // The component sits on the parent of the part that is found by name.
  Ref(Part("Round").Parent()->GetComponent<LobbyGameEventCircular>())->OnRewardItemClicked();
  FrameLoop::Run(3);
  using enum GameEventsCircularManager::GroupType;
  const UserGameEventGroup* const next = GameEventsCircularManager::Instance().CurrentUserGroup(KillerChest);
  // The old round ended in the past, so an end in the future shows that a new one was begun.
  EXPECT_TRUE(next && next->EndTime > Now());
}

TEST_F(ProgressTest, ABeginnerIsToldFromWhichLevelOnSeasonsAreOpen) {
  player.info.lvl = 2;
  Start();
  // The player stays in the lobby and gets a popup instead of the season window.
  ItemSources::ShowSeason(*Ref(WeaponOf(kBadger)));
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::Lobby);
  EXPECT_TRUE(Popup());
}

TEST_F(ProgressTest, NoMoreRanksAreSoldThanAreLeft) {
  Time::AdvanceReal(10);  // until the season has begun
  Start();
  const int all = CountOffers();
  const GroupedSeasonPass pass = SeasonsManager::Instance().CurrentPass().value();
  // Rank 1 needs no points, so this leaves one rank to buy: with 50 ranks, points for 48 levels
  // give rank 49.
  LocalUser::SetSeasonPoints((pass.RanksCount() - 2) * SeasonsManager::NEEDED_SCUR_PER_LVL);
  EXPECT_EQ(pass.CurrentRank(), pass.RanksCount() - 1);
  // Offers of more ranks than are left disappear, but the one that still fits remains.
  EXPECT_LT(CountOffers(), all);
  EXPECT_GT(CountOffers(), 0);
}

TEST_F(ProgressTest, AChestBoughtInAnEventIsRevealedOnce) {
  constexpr int kChests = 5;
  Time::AdvanceReal(10 * 24 * 3600.0);  // the event begins later
  // The bonus of the day counts as claimed, so its popup does not get in the way of the clicks.
  player.seasons.front() = ClaimedDailyBonus();
  player.timedEvents = {{.group = kChests, .step = 1, .value = 0, .begun = Now()}};
  Start();
  GoTo(WindowType::GameEventsWindow);
  // The cast to a reference throws if another window is active, so the test stops here instead of
  // acting on the wrong one.
  dynamic_cast<GameEventsWindow&>(*Windows().ActiveWindow()).ShowGroupId(kChests);
  Click("Tasks/Price");
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Active() == WindowType::ChestOpening; }, 10));
  AwaitFade();
  Click("ChestOpening/Skip");
  Click("ChestOpening/Buttons/Label");
  // If the same chest were revealed again, its window would be active after these 3 seconds.
  FrameLoop::Run(3);
  EXPECT_EQ(Active(), WindowType::GameEventsWindow);
}

TEST_F(ProgressTest, AnEventSellsItsChestsWhileTheyCount) {
  constexpr int kChests = 5;
  Time::AdvanceReal(10 * 24 * 3600.0);  // the event with chests begins later
  player.seasons.front() = ClaimedDailyBonus();
  player.timedEvents = {{.group = kChests, .step = 1, .value = 60, .begun = Now()}};
  Start();
  const GameEventGroupData& group = *GameEventsManager::Instance().GetGameEventGroup(kChests);
  ASSERT_TRUE(group.IsOpen());
  GoTo(WindowType::GameEventsWindow);
  dynamic_cast<GameEventsWindow&>(*Windows().ActiveWindow()).ShowGroupId(kChests);
  EXPECT_TRUE(Part("Tasks/Price").IsActive());
  // One second past the end. The event stays on screen for its unclaimed reward, but nothing is
  // sold any more.
  Time::AdvanceReal(static_cast<double>(group.TimeToEnd()) + 1);
  FrameLoop::Run(1.5f);
  EXPECT_TRUE(Part("Event").IsActive()) << "a reward waits";
  EXPECT_FALSE(Part("Tasks/Price").IsActive());
}

TEST_F(ProgressTest, AnEventThatBeginsWhileItsWindowIsOpenIsJoinedThere) {
  constexpr int kChests = 5;
  Start();
  GameEventsManager& events = GameEventsManager::Instance();
  const GameEventGroupData& group = *events.GetGameEventGroup(kChests);
  // The event must not have begun yet, or opening the window would already join it.
  ASSERT_FALSE(group.IsOpen());
  GoTo(WindowType::GameEventsWindow);
  Time::AdvanceReal(static_cast<double>(group.StartDate - Now()) + 2);
  FrameLoop::Run(5);      // until the client is connected again
  events.MarkOutdated();  // as whenever the profile is loaded again
  dynamic_cast<GameEventsWindow&>(*Windows().ActiveWindow()).ShowGroupId(kChests);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return events.IsCounting(group); }, 10));
}

TEST_F(ProgressTest, ANewLevelAnnouncesNoWeaponThatThePlayerHasAlreadyUpgraded) {
  constexpr int kBison2 = 131, kLevelOfBison = 15;
  player.info.lvl = kLevelOfBison - 1;
  player.Give(CCItemType::WEAPON, kBison2);
  // Adds one level to the 14 set above, which reaches the level of the weapon.
  player.Apply(gamelogic::MainStat{.Lvl = 1});
  Start();
  ASSERT_TRUE(FrameLoop::RunUntil(
      [] {
        // Other popups may come first. They are closed one by one until the one about new
        // equipment is on top.
        if (dynamic_cast<NewAvailableEquipmentPopupV2*>(Popup())) return true;
        if (Popup()) Popup()->OnCloseBtnClicked();
        return false;
      },
      30));
  using enum CCItemType;
  // Other items are new at this level, so the check below does not pass merely because nothing was
  // announced.
  EXPECT_GT(NewlyAddedItemsManager::GetNewItemsCount({WEAPON, WEAR, GRENADE, BOOSTER, KILLSTREAK}), 0);
  EXPECT_FALSE(FindItem(NewlyAddedItemsManager::ItemsOf(WEAPON), kBison));
}
