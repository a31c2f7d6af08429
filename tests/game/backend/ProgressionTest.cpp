/*
 * Plays the ways to earn and claim rewards through the client's managers, with the servers in the
 * same process. A test usually raises the player's stats on the server, runs frames until the
 * client has heard of it, claims through a manager and then compares both sides. Time is a manual
 * clock that Pass moves by whole hours, forwards or back. Where a test writes to the account
 * directly, it often reloads the profile or sets the same value in LocalUser, so that the client
 * knows it too. Some season tests skip the client and call the backend's functions on the account.
 * The last test sends a table of claims through the same check for trouble on the connection.
 */
#include <gmock/gmock.h>

#include "backend/progression/Counting.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Medal.h"
#include "game/progression/abilities/AbilityGachaManager.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/progression/tracks/ArmoryManager.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/shop/BankManager.h"
#include "tests/game/backend/PurchaseTest.h"

using namespace engine;

namespace {

// A player who has made progress and claims rewards.
struct Progression : PurchaseTest {
  // The tests' clock starts at midnight. At this moment, the new day and the new season do not count as started yet.
  Progression() { Pass(1); }
  // Negative hours turn the clock back. The LL keeps the product out of int, which would overflow
  // from 597 hours on, and some tests move by years.
  static void Pass(int hours) { Time::UseManualClock(Time::UtcMilliseconds() + hours * 3'600'000LL); }
  void Earn(const gamelogic::MainStat& gain) {
    backend.gameLogic.Save(account, {.MainStat = gain});
    FrameLoop::Run(0.5f);  // until the client is notified
    Settle();
  }
  // Stands in for a battle: one deathmatch is counted into the changes, and saving them stores the
  // progress and lets the client hear of it.
  void FightOnce() {
    gamelogic::UserSaveData changes;
    backend::CountForAchievements(
        account, {{PlayerAction{.Type = QuestType::GameMode, .GameMode = GameModeType::DEATHMATCH}, 1}}, changes);
    backend.gameLogic.Save(account, changes);
    FrameLoop::Run(0.5f);
  }
};

}  // namespace

TEST_F(Progression, TwoLevelsAtOnceAreConfirmedInTheirOrderAndPaidOnce) {
  SEventsManager& events = SEventsManager::Instance();
  const int first = account.info.lvl + 1;
  // The missing experience is worked out anew in each round, because the first level changes both
  // the current value and the maximum. Neither level is confirmed yet, so both wait in the queue.
  for (int i = 0; i < 2; ++i) Earn({.Exp = account.info.exp.max - account.info.exp.cur});
  ASSERT_EQ(events.NewLevels().size(), 2u);
  const int credits = LocalUser::VCur();

  std::vector<int> confirmed;
  events.OnSEventProcessingDoneEvent.Add(this, [&](bool isAccepted, const NewLvlSEvent& event) {
    EXPECT_TRUE(isAccepted);
    confirmed.push_back(event.Level);
  });
  events.StartProcessQueue();
  // A copy, because the manager's own list is empty once the levels are confirmed and must not be
  // walked meanwhile.
  const std::vector<NewLvlSEvent> levels = events.NewLevels();
  for (const NewLvlSEvent& level : levels) events.Confirm(level);
  // A repeated confirmation must neither report the level again nor pay it again, so the list of
  // confirmed levels below still has two entries.
  events.Confirm(levels.front());
  Settle();
  EXPECT_THAT(confirmed, testing::ElementsAre(first, first + 1));
  EXPECT_GT(LocalUser::VCur(), credits);
  EXPECT_EQ(LocalUser::Level(), first + 1);
  EXPECT_TRUE(account.events.empty());
  ExpectServersAgree();
  EXPECT_TRUE(events.NewLevels().empty());
}

TEST_F(Progression, TheWayToGloryIsWalkedStepByStep) {
  WayToGloryManager& glory = WayToGloryManager::Instance();
  using enum WayToGloryManager::GloryStepStateType;
  // Returns whether the step was paid. The callback writes to a local variable, so Settle has to
  // finish the request before the lambda returns.
  const auto take = [&](int step) {
    std::optional<bool> isTaken;
    const bool isSent = glory.TakeWayToGloryStepReward(glory.Items()[step],
                                                       {this, [&](const auto& got) { isTaken = got.has_value(); }});
    Settle();
    // The callback runs exactly when the request was sent: a claim refused on the spot never calls
    // it.
    EXPECT_EQ(isSent, isTaken.has_value());
    return isTaken.value_or(false);
  };
  EXPECT_FALSE(take(0));
  // These trophies reach the first two steps at once. The second is READY but cannot be opened
  // before the first has been taken.
  Earn({.Trop = glory.Items()[1].NeededTrophiesCount});
  EXPECT_EQ(glory.GetStepState(glory.Items()[0]), CAN_OPEN);
  EXPECT_EQ(glory.GetStepState(glory.Items()[1]), READY);
  EXPECT_EQ(glory.GetStepState(glory.Items()[2]), LOCKED);
  EXPECT_FALSE(take(1));
  EXPECT_TRUE(take(0));
  EXPECT_FALSE(take(0));
  EXPECT_TRUE(take(1));
  EXPECT_EQ(account.glorySteps, 2);
  ExpectServersAgree();
  EXPECT_FALSE(glory.IsHaveReward());
}

TEST_F(Progression, ADayBringsOneBonus) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  for (int day = 1; day <= 8; ++day) {
    int taken = 0;
    EXPECT_TRUE(seasons.TakeDailyBonusStepReward({this, [&](bool done) { taken += done; }}));
    // Sent while the first claim is still unanswered, so it is refused at once and adds nothing to
    // the count.
    EXPECT_FALSE(seasons.TakeDailyBonusStepReward({this, [&](bool done) { taken += done; }}));
    ExpectServersAgree();
    EXPECT_EQ(taken, 1);
    EXPECT_FALSE(seasons.DailyBonus());
    Pass(24);
  }
  EXPECT_EQ(SeasonsManager::GetUserSeason(SeasonsManager::DAILY_REWARD_SEASON_ID)->s, 2);  // day 8 starts a new week
}

TEST_F(Progression, TheNextDaysBonusIsDueThoughNoNewProfileWasLoaded) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  Settle();
  EXPECT_TRUE(seasons.TakeDailyBonusStepReward({}));
  // Settle and not ExpectServersAgree, which would load the profile again. The client has to find
  // the next bonus with what it already knows.
  Settle();
  EXPECT_FALSE(seasons.DailyBonus());
  Pass(24);
  const SeasonData::RewardItem* const next = seasons.DailyBonus();
  ASSERT_TRUE(next);
  EXPECT_EQ(next->StepIndex, 2);
}

TEST_F(Progression, AClaimJustBeforeMidnightLeavesTheNextDaysBonus) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  Settle();
  // The division drops the hours of the current day, so adding one day gives the coming midnight.
  const int64_t midnight = (Time::UtcMilliseconds() / 86'400'000 + 1) * 86'400'000;
  // With 300 ms left and a round trip of one second, the claim is made today and answered about
  // 700 ms into tomorrow.
  Time::UseManualClock(midnight - 300);
  backend.faults.roundTripSeconds.Set(1);  // both servers' replies come on the next day
  EXPECT_TRUE(seasons.TakeDailyBonusStepReward({}));
  ExpectServersAgree();
  backend.faults.roundTripSeconds.Set(0);
  // Makes sure that the replies really crossed midnight; otherwise the checks below would prove
  // nothing.
  ASSERT_GT(Time::UtcMilliseconds(), midnight);
  ASSERT_TRUE(seasons.DailyBonus());
  // The claim counts for the day on which it was made, so step 2 can be taken right away.
  EXPECT_EQ(seasons.DailyBonus()->StepIndex, 2);
  EXPECT_TRUE(seasons.TakeDailyBonusStepReward({}));
  ExpectServersAgree();
  EXPECT_FALSE(seasons.DailyBonus());
}

TEST_F(Progression, ASeasonPassPaysWhatItsPointsReachAndEndsWithItsSeason) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  const GroupedSeasonPass pass = seasons.CurrentPass().value();
  const auto activate = [&](const SeasonData& season) {
    bool isDone = false;
    seasons.ActivateSeasonPass(season, {this, [&](bool done) { isDone = done; }});
    Settle();
    return isDone;
  };
  EXPECT_TRUE(activate(*pass.Common));
  EXPECT_FALSE(activate(*pass.Legendary));  // the player lacks the gold
  // The assignment sets the gold on the server, and its value goes on to the client, so both know
  // of the 1000.
  LocalUser::SetRCur(account.info.rcur = 1000);
  EXPECT_TRUE(activate(*pass.Legendary));
  ExpectServersAgree();
  EXPECT_EQ(LocalUser::RCur(), 1000 - static_cast<int>(pass.Legendary->Cost->RCost));

  // Enough points for the second reward and 100 more: rank 2 on both lines, which makes four
  // rewards to take.
  Earn({.SCur = pass.Common->RewardItems[1].NeededSeasonPointsCount + 100});
  EXPECT_EQ(pass.CurrentRank(), 2);
  EXPECT_EQ(pass.UntakenStepsCount(), 4);
  int taken = 0;
  // Three rounds over two lines make six requests. The third round asks for a rank that is not
  // reached, so four succeed.
  for (int i = 0; i < 3; ++i) {
    for (const SeasonData* line : {pass.Common, pass.Legendary}) {
      seasons.TakeSeasonPassStepReward(*line, {this, [&](const auto& got) { taken += got.has_value(); }});
      Settle();
    }
  }
  EXPECT_EQ(taken, 4);
  ExpectServersAgree();

  Pass(24 * 56);
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  EXPECT_FALSE(pass.IsOpened());
  EXPECT_EQ(LocalUser::SeasonPoints(), 0);
}

TEST_F(Progression, ASeasonSurvivesAStartWithAWrongDate) {
  constexpr int kPass = 2, kPaidPass = 3, kNextPass = 4;
  account.info.rcur = 1000;
  for (const int id : {kPass, kPaidPass}) ASSERT_EQ(backend::BuySeasonPass(account, id), ErrorInfo::CODE::NONE);
  // The paid pass was bought last, so it is at the back. The field s names the next step to claim.
  account.seasons.back().s = 4;  // three rewards are claimed
  account.info.scur = 1700;
  const std::string before = ToJson(account.seasons);
  constexpr int kDay = 24, kYear = 365 * kDay;
  // The wrong dates, in hours from the right one. The last player starts with three of them, one after the other.
  for (const std::vector<int>& dates : {std::vector{28 * kDay}, {-26 * kYear}, {84 * kDay, 9 * kYear, -15 * kYear}}) {
    int now = 0;
    for (const int date : dates) {
      // The dates count from the right time, but Pass moves from the present one, so the previous
      // offset is subtracted. For the last player, the moves are 84 days forward, then 9 years
      // less 84 days, then 24 years back.
      Pass(date - std::exchange(now, date));
      backend::UpdateSeasons(account);
      EXPECT_EQ(account.info.scur, 0);
      // In the lobby, the player joins the season of that date.
      for (const int id : {kPass, kNextPass}) backend::BuySeasonPass(account, id);
      // The loop ignores its results, since the date decides which pass can be had. What counts is
      // that the player has one.
      EXPECT_TRUE(backend::HasAnySeasonPass(account));
      // Points from the wrong date, which must not mix with the 1700 of the real season.
      account.info.scur = 300;
      // Goes through JSON like a stored account, so whatever is needed to bring the season back
      // must be part of the saved fields.
      account = FromJson<backend::Account>(ToJson(account));
    }
    // The offset now is the sum of all moves, so its negative leads back to the right time, from
    // which the next player starts.
    Pass(-now);
    EXPECT_TRUE(backend::UpdateSeasons(account));
    EXPECT_EQ(ToJson(account.seasons), before);
    EXPECT_EQ(account.info.scur, 1700);
  }
}

TEST_F(Progression, AnAccountOfAnOlderVersionKeepsItsEndedSeason) {
  ASSERT_EQ(backend::BuySeasonPass(account, 2), ErrorInfo::CODE::NONE);
  // Builds the older form by hand: the pass is copied into endedSeason together with its points
  // before it is removed from the current seasons.
  account.endedSeason = {.passes = {account.seasons.back()}, .points = 1700};
  account.seasons.pop_back();
  EXPECT_TRUE(backend::UpdateSeasons(account));
  EXPECT_TRUE(backend::HasSeasonPass(account, 2));
  EXPECT_EQ(account.info.scur, 1700);
  // The first call has moved everything back, so a second finds nothing to change and says so.
  EXPECT_FALSE(backend::UpdateSeasons(account));
}

TEST_F(Progression, ABonusThatWasClaimedAtAWrongDateDoesNotBlockTheNext) {
  constexpr int kNineYears = 9 * 365 * 24;
  Settle();
  Pass(kNineYears);
  EXPECT_TRUE(SeasonsManager::Instance().TakeDailyBonusStepReward({}));
  Settle();
  Pass(-kNineYears);
  // The client still goes by the claim from nine years ahead, so it offers nothing until the
  // profile is loaded again.
  EXPECT_FALSE(SeasonsManager::Instance().DailyBonus());
  ExpectServersAgree();  // loads the profile again, as at each start
  EXPECT_TRUE(SeasonsManager::Instance().DailyBonus());
}

TEST_F(Progression, ASeasonShowsTheCardOfItsPaidLineAndAMedalOfEither) {
  const auto item = [](CCItemType type, int id) {
    return SeasonData::RewardItem{.reward = {.kind = Reward::Kind::Item, .itemType = type, .id = id, .count = 1}};
  };
  // Both seasons must outlive the pass, which points to them. Each line has a card, but only the
  // free one has a medal.
  const SeasonData free{.ID = 2, .RewardItems = {item(CCItemType::CARD, 2), item(CCItemType::MEDAL, 11)}};
  const SeasonData paid{.ID = 3, .RewardItems = {item(CCItemType::CARD, 7)}};
  const GroupedSeasonPass pass(free, paid);
  // The paid line's card 7 wins over the free line's card 2. The medal comes from the free line,
  // because the paid one has none.
  EXPECT_EQ(pass.GetSesaonCard(), CardList::Instance().GetCard(7));
  EXPECT_EQ(pass.GetSeasonMedal(), MedalsList::Instance().GetMedal(11, MedalSlotType::None));
  EXPECT_EQ(GroupedSeasonPass(paid, paid).GetSeasonMedal(), nullptr);
}

TEST_F(Progression, APassPaysCreditsInsteadOfAnItemThatThePlayerOwns) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  const GroupedSeasonPass pass = seasons.CurrentPass().value();
  const Reward first = pass.Legendary->RewardItems.front().reward;
  ASSERT_EQ(first.kind, Reward::Kind::Item);
  // The player gets the pass's first reward beforehand, so claiming it later would bring an item
  // twice.
  account.Give(first);
  account.info.rcur = 1000;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  for (const SeasonData* line : {pass.Common, pass.Legendary}) {
    seasons.ActivateSeasonPass(*line);
    Settle();
  }
  // Read after the passes are paid for and before the claim, so the difference below is what the
  // claim alone brought.
  const int credits = LocalUser::VCur(), shownCard = account.profile.cid;
  std::optional<Reward> received;
  EXPECT_TRUE(
      seasons.TakeSeasonPassStepReward(*pass.Legendary, {this, [&](const auto& reward) { received = reward; }}));
  ExpectServersAgree();
  EXPECT_GT(LocalUser::VCur(), credits);
  // The popup says what the player has received.
  EXPECT_EQ(received, (Reward{.id = static_cast<int>(ShopCost::Currency::VCur), .count = LocalUser::VCur() - credits}));
  EXPECT_EQ(account.profile.cid, shownCard);  // the reward would have been a card
}

TEST_F(Progression, WhatIsWonWhileASeasonIsOpenedStays) {
  SeasonsManager& seasons = SeasonsManager::Instance();
  FrameLoop::Run(12);  // until the lobby has finished its own requests
  Settle();
  backend.faults.roundTripSeconds.Set(0.2f);
  seasons.ActivateSeasonPass(*seasons.CurrentPass()->Common);
  // Half a round trip: the pass is still being opened when the bonus is claimed. The reply to the
  // first request must not undo what the second one brings.
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(seasons.TakeDailyBonusStepReward({}));
  ExpectServersAgree();
}

TEST_F(Progression, SeasonPointsThatAreBoughtAfterASeasonHasEndedCountForTheNext) {
  Pass(24);  // from this day on, the next season is announced
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  FrameLoop::Run(0.1f);
  ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
  Settle();
  SeasonsManager& seasons = SeasonsManager::Instance();
  // Joins the season that is about to end, so that its 300 points exist and can be told apart from
  // the bought ones.
  seasons.ActivateSeasonPass(*seasons.CurrentPass()->Common);
  Settle();
  Earn({.SCur = 300});
  Pass(24 * 28);
  LocalUser::SetRCur(account.info.rcur = 1000);
  const auto& packs = BankManager::Instance().ExchangeRatePacks;
  // Finds the first pack that pays season points, whichever place it has in the bank.
  const auto points = std::ranges::find_if(packs, [](const auto& pack) { return pack->RewardCost.SCost > 0; });
  ASSERT_NE(points, packs.end());
  BankManager::Instance().ExcahngeMoney(**points, 1);
  Settle();
  seasons.ActivateSeasonPass(*seasons.CurrentPass()->Common);
  ExpectServersAgree();
  // Exactly the bought points count: the 300 from the ended season are gone, and opening the new
  // pass does not reset the purchase.
  EXPECT_EQ(LocalUser::SeasonPoints(), static_cast<int>((*points)->RewardCost.SCost));
}

TEST_F(Progression, AnAchievementIsReachedInBattleAndPaidOnce) {
  AchievementManager& achievements = AchievementManager::Instance();
  FightOnce();
  ASSERT_EQ(achievements.RewardsCount(), 1);  // the achievement for the first battle
  const int first = achievements.SimpleActiveAchievements().front()->ID;
  int taken = 0;
  // The second claim goes out before the first is answered, and only one of them may report
  // success.
  for (int i = 0; i < 2; ++i) achievements.GetAchievementReward(first, {this, [&](bool done) { taken += done; }});
  ExpectServersAgree();
  FightOnce();
  // Another battle must not make the claimed achievement ready again, so the client refuses
  // without sending a request.
  EXPECT_FALSE(achievements.GetAchievementReward(first, {}));
  EXPECT_EQ(taken, 1);
  EXPECT_EQ(achievements.RewardsCount(), 0);
}

TEST_F(Progression, AnAbilityIsLearntRankByRankAndPaidOnce) {
  AbilityManagerV2& abilities = AbilityManagerV2::Instance();
  constexpr int kThickSkin = 1;
  std::vector<bool> ends;
  // Refused attempts are reported too, so each call of buy adds one entry.
  abilities.OnBuyAbilityRequestDone.Add(this, [&](const auto&, bool isDone) { ends.push_back(isDone); });
  const auto buy = [&](int rank) {
    abilities.BuyAbility(*abilities.Find(kThickSkin, rank));
    Settle();
  };
  // Enough for both ranks, which cost 10 and 25, so a refusal below comes from the level or the
  // rank and not from the price.
  LocalUser::SetGCur(account.info.gcur = 60);
  account.info.lvl = 4;
  buy(1);  // refused: requires level 5
  account.info.lvl = 9;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  EXPECT_TRUE(abilities.CanBuyAnyAbility());
  buy(2);  // refused: requires rank 1
  buy(1);
  buy(1);
  buy(2);
  // In the order of the calls: level too low, rank 1 missing, rank 1 learnt, rank 1 already owned,
  // rank 2 learnt.
  EXPECT_THAT(ends, testing::ElementsAre(false, false, true, false, true));
  EXPECT_EQ(account.info.gcur, 60 - 10 - 25);
  EXPECT_EQ(abilities.OwnedRank(kThickSkin), 2);
  EXPECT_FALSE(abilities.IsNextAbilityRankExist(*abilities.Find(kThickSkin, 3)));
  ExpectServersAgree();
  EXPECT_EQ(abilities.OwnedRank(kThickSkin), 2);
}

TEST_F(Progression, ADrawIsTheSameHoweverOftenItIsAskedForAndBringsEachPrizeOnce) {
  GachaManager& gachas = GachaManager::Instance();
  account.info.lvl = 9;
  account.info.acur = 100;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  gachas.InitUserGachas({});
  Settle();
  const int id = gachas.GachasToSpinList().at(0).Data->ID;
  const size_t count = gachas.Find(id)->Data->RewardItems.size();
  // The draw depends on this text, so a fixed one makes the order of the prizes repeatable.
  account.luck = "a seed";
  const std::vector<int> first = backend::DrawPrize(account, id);
  // Asking takes nothing and moves nothing on, so a client that lost the reply gets the same prize
  // when it asks again.
  EXPECT_EQ(backend::DrawPrize(account, id), first);
  EXPECT_NE(backend::SkipPrize(account, id, static_cast<int>(count) - 1), ErrorInfo::CODE::NONE) << "he lacks it";

  std::vector<int> won;
  // One spin more than there are prizes. The last finds nothing left to win and reports -1.
  for (size_t i = 0; i <= count; ++i) {
    gachas.SpinGacha(id, {this, [&](int index) { won.push_back(index); }});
    Settle();
  }
  ASSERT_EQ(won.size(), count + 1);
  EXPECT_EQ(won.front(), first.front());
  EXPECT_EQ(won.back(), -1);
  won.pop_back();
  std::ranges::sort(won);
  // After sorting, the indices must be 0, 1, 2 and so on, which shows that no prize came twice and
  // none was left out.
  for (size_t i = 0; i < count; ++i) EXPECT_EQ(won[i], static_cast<int>(i));
  EXPECT_EQ(account.info.acur, 100 - 72);
  ExpectServersAgree();
}

TEST_F(Progression, ADrawWaitsUntilTheServersHaveStoredTheLastPrize) {
  GachaManager& gachas = GachaManager::Instance();
  account.info.lvl = 9;
  account.info.acur = 100;
  account.luck = "a seed";
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  gachas.InitUserGachas({});
  Settle();
  const int id = gachas.GachasToSpinList().at(0).Data->ID;
  // Slow replies leave a gap between the moment the client shows a prize and the moment the
  // servers have stored it.
  backend.faults.roundTripSeconds.Set(2.0f);
  std::vector<int> won;
  for (size_t count = 1; count <= 2; ++count) {
    gachas.SpinGacha(id, {this, [&](int index) { won.push_back(index); }});
    // Waits for the index alone and not for the servers, so the second spin starts inside that
    // gap.
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return won.size() == count; }, 20));
  }
  EXPECT_GE(won[0], 0);
  EXPECT_GE(won[1], 0);
  // A draw repeats until its prize is stored, so a second spin that did not wait would bring the
  // first prize again.
  EXPECT_NE(won[0], won[1]);
  ExpectServersAgree();
}

TEST_F(Progression, WhoeverOwnsMuchClaimsTheArmorysStepsAndDrawsAbilities) {
  ArmoryManager& armory = ArmoryManager::Instance();
  int changes = 0;
  armory.OnArmoryExpChanged.Add(this, [&] { ++changes; });
  account.info.lvl = 20;
  backend::GiveEverything(account);
  for (int i = 0; i < 2; ++i) {
    ConnectionManager::GMNetworkManager().ReloadProfile();
    Settle();
    // The first profile raises the experience, and the second brings the same value, which must
    // not be announced as a change.
    EXPECT_EQ(changes, 1);
  }
  int taken = 0;
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(armory.TakeArmoryStepReward({this, [&](bool done) { taken += done; }}));
    // Refused while the claim above is unanswered, so each round moves the armory by one step
    // only.
    EXPECT_FALSE(armory.TakeArmoryStepReward({}));
    ExpectServersAgree();
  }
  EXPECT_EQ(std::pair(taken, account.armorySteps), std::pair(3, 3));
  const int experience = ArmoryManager::TotalArmoryExp();
  // Two thresholds, given relative to the player's experience, and the progress between them. With
  // -10 and 30, the player is 10 past the first and the two are 40 apart, which makes 0.25. Below
  // the first the progress is 0, and beyond the last it is 1.
  for (const auto& [first, second, progress] :
       {std::tuple(10, 20, 0.0f), std::tuple(-10, 30, 0.25f), std::tuple(-20, -10, 1.0f)}) {
    JSON_ARMORY steps;
    steps.d = {{.i = 1, .vT = 1, .cV = experience + first}, {.i = 2, .vT = 1, .cV = experience + second}};
    armory.Init(steps);
    EXPECT_FLOAT_EQ(armory.LevelProgress(), progress);
  }

  AbilityGachaManager& draws = AbilityGachaManager::Instance();
  for (int i = 0; i < 7; ++i) {
    // The experience allows six draws. The seventh round tries all the same and must not move the
    // step past 6.
    EXPECT_EQ(draws.IsAvailableSpin(), i < 6);
    draws.Spin();
    Settle();
  }
  EXPECT_EQ(draws.CurrentStep(), 6);
  ExpectServersAgree();
}

namespace {

// A reward that can be claimed. `reach` fulfils its condition, and `take` claims it.
struct Claim {
  std::string_view name;
  // Plain function pointers, so the lambdas in the table capture nothing. What reach needs comes
  // in through the fixture.
  void (*reach)(Progression&);
  void (*take)();
};
const Claim kClaims[] = {
    {"a step of glory",
     [](Progression& player) { player.Earn({.Trop = WayToGloryManager::Instance().Items()[0].NeededTrophiesCount}); },
     [] { WayToGloryManager::Instance().TakeWayToGloryStepReward(WayToGloryManager::Instance().Items()[0], {}); }},
    {"the day's bonus", [](Progression&) {}, [] { SeasonsManager::Instance().TakeDailyBonusStepReward({}); }},
    {"a rank of the pass",
     [](Progression& player) {
       // Points count towards a pass only after it is opened, so this comes first and is settled
       // before they are earned.
       SeasonsManager::Instance().ActivateSeasonPass(*SeasonsManager::Instance().CurrentPass()->Common, {});
       Progression::Settle();
       player.Earn({.SCur = 500});
     },
     [] {
       SeasonsManager::Instance().TakeSeasonPassStepReward(*SeasonsManager::Instance().CurrentPass()->Common, {});
     }},
    {"an achievement", [](Progression& player) { player.FightOnce(); },
     [] {
       AchievementManager& achievements = AchievementManager::Instance();
       achievements.GetAchievementReward(achievements.SimpleActiveAchievements().front()->ID, {});
     }},
    {"a new level",
     [](Progression& player) { player.Earn({.Exp = player.account.info.exp.max - player.account.info.exp.cur}); },
     [] {
       SEventsManager& events = SEventsManager::Instance();
       events.StartProcessQueue();
       const std::vector<NewLvlSEvent> levels = events.NewLevels();
       // If no level is waiting, nothing is confirmed, so the claim can be tried again after it
       // has been paid.
       if (!levels.empty()) events.Confirm(levels.front());
     }},
    {"an ability",
     [](Progression& player) {
       // Level 9 and 60 coins are more than the first rank needs, which costs 10 and requires
       // level 5.
       player.account.info.gcur = 60;
       player.account.info.lvl = 9;
     },
     [] { AbilityManagerV2::Instance().BuyAbility(*AbilityManagerV2::Instance().Find(1, 1)); }},
    {"a draw",
     [](Progression& player) {
       player.account.info.acur = 100;
       player.account.luck = "a seed";
     },
     [] {
       GachaManager::Instance().InitUserGachas({});
       // The list of gachas arrives with a reply, and at(0) would throw on an empty one, so this
       // claim runs frames before it spins.
       Progression::Settle();
       GachaManager::Instance().SpinGacha(GachaManager::Instance().GachasToSpinList().at(0).Data->ID, {});
     }},
};

}  // namespace

TEST_F(Progression, TroubleOnTheWayLosesAndDoublesNoClaim) {
  // One account goes through the whole table in order, so each claim starts with what the earlier
  // ones have left behind.
  for (const Claim& claim : kClaims) {
    claim.reach(*this);
    ExpectOnceDespiteTrouble(claim.name, claim.take);
  }
}
