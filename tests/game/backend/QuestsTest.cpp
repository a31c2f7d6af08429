/*
 * Tests quest conditions, daily quests, events and achievements against a local backend. Quest
 * progress is counted on the client by Process, while battles reach the servers as reports through
 * ApplyReport or SaveInterimReport; a daily quest is paid only when both sides have their part.
 * Tests write to the server's account directly and then refresh the client, and they move the
 * clock instead of waiting. Both Claim helpers click twice, so the tests that use them also check
 * that a reward is not paid double.
 */
#include <gmock/gmock.h>

#include "backend/battle/results/BattleReport.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Parse.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/startup/auth/AuthBase.h"
#include "tests/game/backend/PurchaseTest.h"

using namespace engine;

namespace {

using Action = QuestGameActionType;

// WeaponIDs names the weapon and the one it was upgraded from, so a condition on 210 accepts this
// kill as well as one on 211.
const PlayerAction kHeadShot{.Type = QuestType::Kill,
                             .GameMode = GameModeType::TEAM_DEATHMATCH,
                             .WeaponType = WeaponType::SNIPER_RIFLE,
                             .WeaponIDs = {211, 210},
                             .MapID = 2,
                             .EnemyBodyPart = PlayerHitZone::HEAD};
// Second place counts as a lost match, so a condition that wants a victory refuses it. A condition
// on the place is an upper limit: 2 accepts this deed, 1 does not.
const PlayerAction kSecondPlace{.Type = QuestType::GameMode,
                                .GameMode = GameModeType::DEATHMATCH,
                                .GameType = QuestGameType::Lose,
                                .PlaceInTeam = 2};
const PlayerAction kTrophy{
    .Type = QuestType::GameAction, .GameActionType = Action::AchieveBattleMedalReward, .GameActionAdditionalValue = 7};
// The upgrade mark keeps this apart from the purchase of a new weapon: neither condition accepts
// the other's deed.
const PlayerAction kUpgrade{.Type = QuestType::Buy,
                            .ItemType = CCItemType::WEAPON,
                            .ItemID = 110,
                            .UseBuyActionAdditional = QuestUseBuyActionAdditionalType::IsUpgrade};
const PlayerAction kGrenade{.Type = QuestType::Use, .ItemType = CCItemType::GRENADE, .ItemID = 3};

// Here account is the server's record and quests the client's view of it, so a test can change one
// side and check how the other follows.
struct QuestDay : PurchaseTest {
  DailyQuestsManager& quests = DailyQuestsManager::Instance();

  // Makes the current quest one that requires kills, and ends its waiting time.
  void BeginWithKills(int battleRules = 0) {
    // The first id becomes the current quest. Any battleRules but 0 selects quest 10, whose kills
    // must all fall into one battle; 0 selects quest 1. Quest 5 comes next and accepts kills with
    // a machine gun.
    account.quests.ids = {battleRules ? 10 : 1, 5, 13};
    RefreshProfile();
    // Kills made during the waiting time would not count.
    Pause();
  }
  void RefreshProfile() {
    // This only sends the request; the new profile is there after Settle.
    LocalUser::RequestRefreshLite();
    Settle();
  }
  void Pause(double seconds = 10) {
    // Moving the clock changes nothing by itself: the game reacts to the new time in the frames
    // that follow.
    Time::AdvanceReal(seconds);
    FrameLoop::Run(0.1f);
  }
  void Fight(int kills) {
    // The kills are counted on the client only. The report below contains none, but it tells the
    // server that a battle took place, without which it refuses the reward. That is why Fight(0)
    // is useful too.
    quests.Process({.Type = QuestType::Kill}, kills);
    backend::ApplyReport(backend::BattleReport::New(account.Id(), {}), backend.accounts, backend.gameLogic);
    Settle();
  }
  void Claim() {
    // A copy, because the current quest can change after the first call. Both clicks must name the
    // same quest, or the second would try to claim the next one.
    const ActiveQuest quest = *quests.GetCurrentQuest();
    quests.CompleteAndTakeReward(quest);
    quests.CompleteAndTakeReward(quest);  // a double click
    Settle();
  }
  int Chests(ChestType type) const {
    // Looks into the server's account and not the client's inventory, so a chest counts only if it
    // was really granted. A type without an entry counts as 0.
    const auto held = std::ranges::find(account.inventory.ch, static_cast<uint32_t>(type), &JSON_InventoryChest::cT);
    return held == account.inventory.ch.end() ? 0 : static_cast<int>(held->cnt);
  }
};

}  // namespace

// A condition is a number of 15 digits. The first gives the type of deed, and the meaning of the
// others depends on it: the ninth is the map for a kill, the place for a finished match and the
// type of medal for a trophy. In a kill, 0 leaves a condition open.
TEST(QuestConditions, AreReadFromTheDigitsOfTheDocuments) {
  const struct {
    // The thirteenth digit adds up game modes: 1 is deathmatch, 2 is team deathmatch, so 3 allows
    // both. The second and third form one number, such as 10 for a sniper rifle or 03 for a
    // pistol.
    const char* code;
    const PlayerAction& action;
    bool isAccepted;
  } cases[] = {
      {"100000000000000", kHeadShot, true},      // requires any kill
      {"110000000320200", kHeadShot, true},      // requires a headshot with a sniper rifle in team deathmatch
      {"103000000000000", kHeadShot, false},     // requires a pistol
      {"100000000160000", kHeadShot, false},     // requires a hit on another part of the body
      {"100000000000100", kHeadShot, false},     // requires deathmatch
      {"100000000000300", kHeadShot, true},      // allows deathmatch and team deathmatch
      {"100021000000000", kHeadShot, true},      // requires weapon 210, from which 211 was upgraded
      {"100021200000000", kHeadShot, false},     // requires weapon 212, the next upgrade
      {"100000003000000", kHeadShot, false},     // requires another map
      {"200000000000000", kSecondPlace, true},   // allows any result
      {"200000100000000", kSecondPlace, false},  // requires a victory
      {"200000002000000", kSecondPlace, true},   // requires second place or better
      {"200000001000000", kSecondPlace, false},  // requires first place
      {"602000007000000", kTrophy, true},        // requires this type of medal
      {"602000000000000", kTrophy, false},       // here, 0 does not mean "any medal"
      {"507000000000000", kGrenade, true},       // requires the use of any grenade
      {"507000400000000", kGrenade, false},      // requires another grenade
      {"307000000000000", kGrenade, false},      // requires a purchase
      {"no number", kGrenade, false},            // such a quest accepts nothing
      {"301000001000000", kUpgrade, true},       // requires an upgrade of a weapon
      {"301000000000000", kUpgrade, false},      // requires a new weapon, and an upgrade is none
  };
  for (const auto& each : cases) {
    EXPECT_EQ(QuestConditions::Read(std::string(each.code)).Accepts(each.action), each.isAccepted) << each.code;
  }
}

TEST_F(QuestDay, ANewcomersTrainingStaysHisFirstQuestUntilItIsDone) {
  constexpr int kTraining = 250;
  // The quests of a fresh account replace those of the test's player, which makes him a newcomer
  // without starting another game.
  account.quests = backend::Account::New(1, "Ann").quests;
  // Neither a new day nor a request to change the quest may remove the training, so both are tried
  // on three days in a row.
  for (int day = 0; day < 3; ++day) {
    RefreshProfile();
    ASSERT_EQ(quests.GetCurrentQuest()->ID, kTraining);
    EXPECT_FALSE(backend::ChangeQuest(account, 0).result);
    Pause(24 * 3600);
  }
  // Counted beforehand because the account may hold such chests already; only the difference
  // matters.
  const int chests = Chests(ChestType::TUTORIAL);
  Claim();
  EXPECT_EQ(Chests(ChestType::TUTORIAL), chests + 1) << "it takes no battle";
  EXPECT_EQ(quests.GetCurrentQuest()->RewardChest(), ChestType::CONTRACT_1) << "then one battle's work";
  Pause(24 * 3600);
  RefreshProfile();
  EXPECT_NE(quests.GetCurrentQuest()->ID, kTraining);
}

TEST_F(QuestDay, EachQuestIsPaidOnceInItsOrderAndNotWithoutABattle) {
  BeginWithKills();
  ASSERT_EQ(quests.TodayQuests().size(), 3u);
  const int target = quests.GetCurrentQuest()->TargetValue;
  const int chests = Chests(ChestType::CONTRACT_1);

  // Completes the quest on the client without any report to the server, so the claim that follows
  // is refused.
  quests.Process({.Type = QuestType::Kill}, target);
  Claim();
  EXPECT_EQ(quests.StateOf(0), QuestViewState::Done) << "a refusal loses no progress";
  EXPECT_EQ(Chests(ChestType::CONTRACT_1), chests);

  // Adds no kill. The progress made before the refusal must be enough once the server knows of a
  // battle.
  Fight(0);
  Claim();
  // One chest more, although Claim clicked twice.
  EXPECT_EQ(Chests(ChestType::CONTRACT_1), chests + 1);
  EXPECT_EQ(quests.StateOf(0), QuestViewState::Rewarded);
  EXPECT_EQ(quests.StateOf(1), QuestViewState::Delayed);
  EXPECT_EQ(quests.StateOf(2), QuestViewState::Locked);
  ExpectServersAgree();

  // The second quest wants this weapon. The same kill is counted twice, first during the delay and
  // then after it, so that only the time makes the difference.
  const PlayerAction rifle{.Type = QuestType::Kill, .WeaponType = WeaponType::MACHINE_GUN};
  quests.Process(rifle);
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 0) << "it does not count yet";
  Pause();
  quests.Process(rifle);
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 1);
}

TEST_F(QuestDay, ARewardNeedNotWaitForTheEndOfALeftBattle) {
  BeginWithKills();
  quests.Process({.Type = QuestType::Kill}, quests.GetCurrentQuest()->TargetValue);
  // An interim report is saved while the battle still runs. It must satisfy the server just as the
  // final report does in Fight.
  backend::SaveInterimReport(backend::BattleReport::New(account.Id(), {}), backend.accounts, backend.gameLogic);
  Claim();
  EXPECT_EQ(quests.StateOf(0), QuestViewState::Rewarded);
}

TEST_F(QuestDay, TroubleOnTheWayLosesAndDoublesNoReward) {
  BeginWithKills();
  // The battle is reported before ExpectOnceDespiteTrouble copies the account, so each rollback
  // keeps it. The kills are counted again in every attempt, so that the quest is complete whatever
  // the client has kept from the attempt before.
  Fight(quests.GetCurrentQuest()->TargetValue);
  ExpectOnceDespiteTrouble("a quest", [this] {
    quests.Process({.Type = QuestType::Kill}, quests.GetCurrentQuest()->TargetValue);
    Claim();
  });
}

TEST_F(QuestDay, ProgressOutlivesAProfileButNotTheDay) {
  BeginWithKills();
  quests.Process({.Type = QuestType::Kill}, 3);
  RefreshProfile();
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 3);

  // The id is kept so that the next day can bring the same quest. With another quest, a value of 0
  // would not show that progress is tied to the day.
  const int first = quests.GetCurrentQuest()->ID;
  Time::AdvanceReal(24 * 3600);
  quests.UpdateIfOver();
  Settle();
  account.quests.ids[0] = first;  // as if the server had chosen the same quest again
  RefreshProfile();
  // A positive time shows that the new day's quests have arrived, so the 0 below is not read from
  // an outdated set.
  EXPECT_GT(quests.SecLeftToAllQuestsUpdating(), 0);
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 0);
}

TEST_F(QuestDay, ACompletedQuestIsNotReplacedBeforeItIsClaimed) {
  BeginWithKills();
  Fight(quests.GetCurrentQuest()->TargetValue);
  Time::AdvanceReal(24 * 3600);
  // The day is over, but this call must leave the finished quest alone, or the player would lose a
  // reward he has earned.
  quests.UpdateIfOver();
  Settle();
  ASSERT_EQ(quests.StateOf(0), QuestViewState::Done);
  const int chests = Chests(ChestType::CONTRACT_1);
  Claim();
  EXPECT_EQ(Chests(ChestType::CONTRACT_1), chests + 1);
  // With the reward taken, nothing holds back the change any longer, and the same call now brings
  // new quests.
  quests.UpdateIfOver();
  Settle();
  EXPECT_GT(quests.SecLeftToAllQuestsUpdating(), 0) << "the next day's quests follow";
}

TEST_F(QuestDay, ProgressIsNotSharedWithAnotherServersAccountOfTheSameId) {
  BeginWithKills();
  quests.Process({.Type = QuestType::Kill}, 3);
  AuthBase::SetOtherServer("10.0.0.5:8080");
  RefreshProfile();
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 0);
  // This kill is stored for the other server. Stored under the account's id alone, it would turn
  // the 3 checked at the end into something else, such as 1.
  quests.Process({.Type = QuestType::Kill}, 1);
  AuthBase::SetOtherServer("");
  RefreshProfile();
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 3);
}

TEST_F(QuestDay, WhatBelongsIntoOneBattleIsLostWithIt) {
  BeginWithKills(1);
  // Both battles that end in this test end in defeat, so the result of the match cannot explain
  // why one keeps its kills and the other does not.
  const PlayerAction defeat{.Type = QuestType::GameMode, .GameType = QuestGameType::Lose};
  // Six kills are below the target, so the end of the battle wipes them. Leaving the battle does
  // the same to the next six.
  quests.Process({.Type = QuestType::Kill}, 6);
  quests.OnBattleEnd(defeat);
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 0);
  quests.Process({.Type = QuestType::Kill}, 6);
  quests.OnUserLeftBattle();
  EXPECT_EQ(quests.GetCurrentQuest()->CurrentValue, 0);
  // A quest completed within the battle keeps its progress when the battle ends.
  quests.Process({.Type = QuestType::Kill}, quests.GetCurrentQuest()->TargetValue);
  quests.OnBattleEnd(defeat);
  EXPECT_TRUE(quests.GetCurrentQuest()->IsCompleted());
}

// --- events

namespace {

// A player whose level allows all events. Open(true) returns the running event whose tasks are to buy chests.
struct EventDays : PurchaseTest {
  GameEventsManager& events = GameEventsManager::Instance();
  GameEventsCircularManager& rounds = GameEventsCircularManager::Instance();

  EventDays() {
    // Both managers must have loaded the player's groups before a test asks for them, hence the
    // Settle at the end.
    events.InitUserGameEvent();
    rounds.InitUserGameEvent();
    Settle();
  }
  // The reference points into the manager's list. A test that loads the list again afterwards
  // should keep the group's id instead.
  const GameEventGroupData& Open(bool isOfChests) const {
    const auto& groups = events.GameEventGroupList();
    const auto found = std::ranges::find_if(groups, [&](const GameEventGroupData& group) {
      return group.IsOpen() && events.IsBlackMarketEvents(group) == isOfChests;
    });
    EXPECT_NE(found, groups.end());
    return *found;
  }
  // Completes the condition of each task `times` times.
  void Fight(const std::vector<int>& tasks, int times) {
    backend::BattleReport report = backend::BattleReport::New(account.Id(), {});
    for (const int id : tasks) {
      // The task's condition is reported as if it were the deed itself, which works because both
      // use the same digits. Two tasks with the same code share an entry and add up: with times =
      // 1000 it holds 2000.
      const std::string code = backend::ItemRecord(CRCType::GAME_EVENT, id)["c"].Text();
      report.actions[ParseNumber<int64_t>(code).value()] += times;
    }
    backend::ApplyReport(report, backend.accounts, backend.gameLogic);
    // A few frames let the game take in the result of the report before Settle waits for the rest.
    FrameLoop::Run(0.5f);
    Settle();
  }
  template <class Manager>
  int Claim(Manager& manager, int group) {
    int answers = 0;
    // Read once for both clicks. Read again after a payment, it could name the next step, which
    // would be a different claim.
    const int step = manager.GetUserGameEventGroup(group)->Step;
    // The sum tells how often each answer came: 1 is one payment, 100 one refusal, 2 a double
    // payment and 101 a payment and a refusal. The callback refers to local variables, so Settle
    // has to run before the method returns.
    const auto count = [&](bool isPaid) { answers += isPaid ? 1 : 100; };
    manager.TakeGameEventStepReward(group, step, {this, count});
    manager.TakeGameEventStepReward(group, step, {this, count});  // a double click
    Settle();
    return answers;
  }
};

}  // namespace

TEST(DeedCode, BringsBackWhatWasDone) {
  for (const PlayerAction& action : {kHeadShot, kSecondPlace, kTrophy, kGrenade}) {
    // Codes are compared, not actions, since a code does not hold every detail, such as the second
    // weapon id of kHeadShot.
    EXPECT_EQ(PlayerAction::Read(action.Code()).Code(), action.Code());
    // A deed's code, read as a condition, must accept that deed. EventDays::Fight relies on this.
    EXPECT_TRUE(QuestConditions::Read(action.Code()).Accepts(action));
  }
}

// The weapon that a killstreak puts into the fighter's hands has a negative id.
TEST(DeedCode, KeepsTheTypeOfAKillstreaksWeapon) {
  // The digits have no room for a sign, so the id comes back as 0. The weapon's type must not
  // suffer from it.
  const PlayerAction kill{.Type = QuestType::Kill, .WeaponType = WeaponType::SNOW_GUN, .WeaponIDs = {-310}};
  const PlayerAction counted = PlayerAction::Read(kill.Code());
  EXPECT_EQ(counted.WeaponType, WeaponType::SNOW_GUN) << "kills with a snow sprayer counted for sniper rifles";
  EXPECT_EQ(counted.WeaponIDs, std::vector{0});
}

TEST_F(EventDays, ATimedGroupIsBegunCountedAndClaimedStepByStep) {
  const GameEventGroupData& group = Open(false);
  EXPECT_TRUE(GameEventsManager::IsNewGroup(group));
  events.CheckAndActivateGroupsIfNeeded();
  Settle();
  // The later lines dereference this group, so the test stops here if it was not begun.
  ASSERT_NE(events.GetUserGameEventGroup(group.ID), nullptr);
  // The player is still at step 1, so a claim for step 2 is refused at once, by the return value.
  EXPECT_FALSE(events.TakeGameEventStepReward(group.ID, 2, {}));
  EXPECT_EQ(Claim(events, group.ID), 100) << "too early";

  // A thousand times is more than the tasks need. What exceeds a task's value is cut off, so the
  // total fits the rewards exactly and a second battle adds nothing.
  Fight(group.EventIDs, 1000);
  const UserGameEventGroup& user = *events.GetUserGameEventGroup(group.ID);
  EXPECT_EQ(user.Value, group.TotalNeededValues()) << "the tasks together bring all rewards";
  Fight(group.EventIDs, 1000);
  EXPECT_EQ(events.GetUserGameEventGroup(group.ID)->Value, group.TotalNeededValues()) << "each task counts once";

  // Clears the manager as if the game had just started. The open reward must be known even before
  // the player's groups are loaded again.
  events.Clean();
  EXPECT_EQ(events.GetUntakeRewardGroupId(), group.ID) << "known from the last time";
  events.InitUserGameEvent();
  Settle();
  for (int step = 1; step <= std::ssize(group.RewardItems); ++step) {
    EXPECT_EQ(events.GetUntakeRewardGroupId(), group.ID);
    EXPECT_EQ(Claim(events, group.ID), 1) << step;
    ExpectServersAgree();
  }
  // With the last step taken, -1 stands for no group and a null reward for no further step.
  EXPECT_EQ(events.GetUntakeRewardGroupId(), -1);
  EXPECT_EQ(events.CurrentReward(*events.GetUserGameEventGroup(group.ID)), nullptr);
}

TEST_F(EventDays, TroubleOnTheWayLosesAndDoublesNoStep) {
  const GameEventGroupData& group = Open(false);
  events.CheckAndActivateGroupsIfNeeded();
  Settle();
  Fight(group.EventIDs, 1000);
  // The id is copied because each attempt restarts the game, after which the reference to the
  // group may no longer hold.
  ExpectOnceDespiteTrouble("an event's step", [&, id = group.ID] {
    events.InitUserGameEvent();
    Settle();
    // Step 1 is named outright. With the current step, a second try after a success that went
    // unnoticed could take step 2 and hide a double payment.
    events.TakeGameEventStepReward(id, 1, {});
  });
}

TEST_F(EventDays, AnEndedGroupWaitsForItsClaimAndBeginsAnew) {
  const int id = Open(false).ID;
  events.CheckAndActivateGroupsIfNeeded();
  Settle();
  Fight(Open(false).EventIDs, 1000);
  Time::AdvanceReal(28 * 24 * 3600.0);
  // The list is read again because the clock has moved by 28 days and the groups' times must suit
  // the new date.
  events.InitEventGroupsList(FromJson<JSON_GAME_EVENTS_GROUP>(backend::DocumentText("CRCD37")));
  events.InitUserGameEvent();
  Settle();
  const auto isPaidOut = [&] { return !events.HasUntakeRewards(*events.GetUserGameEventGroup(id)); };
  for (int step = 0; step < 4; ++step) {
    // Until the last claim the group is in between: rewards are still open, and new deeds are not
    // counted yet.
    EXPECT_FALSE(isPaidOut() || events.IsCounting(*events.GetGameEventGroup(id)));
    EXPECT_EQ(Claim(events, id), 1);
  }
  EXPECT_TRUE(isPaidOut());
  EXPECT_TRUE(events.IsCounting(*events.GetGameEventGroup(id))) << "he takes part in the next run at once";
  ExpectServersAgree();
  events.InitUserGameEvent();
  Settle();
  // After a fresh load from the server the new run stands at its first step, so the restart was
  // not just the client's view.
  EXPECT_EQ(events.GetUserGameEventGroup(id)->Step, 1);
}

TEST_F(EventDays, ABoughtChestCountsForItsTask) {
  Time::AdvanceReal(10 * 24 * 3600.0);  // until the events with chests have started
  events.InitEventGroupsList(FromJson<JSON_GAME_EVENTS_GROUP>(backend::DocumentText("CRCD37")));
  const GameEventGroupData& group = Open(true);
  events.CheckAndActivateGroupsIfNeeded();
  Settle();
  const GameEventData& task = *events.GetGameEvent(group.EventIDs.front());
  // The money is given on the server's side; the client knows of it only after the reload.
  account.info.vcur = 100'000;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  // The numbers below depend on this task of the document: it asks for three common chests. If the
  // document changes, the test stops here instead of failing in a confusing way.
  ASSERT_EQ(std::pair(task.FakeChestType, task.Value), std::pair(ChestType::COMMON, 3));
  const auto valueAfterBuying = [&](ChestType type) {
    const auto& chests = ShopManager::Instance().Chests;
    ShopChestsManager::Instance().BuyChest(
        **std::ranges::find_if(chests, [type](const auto& chest) { return chest->Type == type; }));
    Settle();
    // The purchase is counted by the server, so the progress has to be fetched before it is read.
    events.InitUserGameEvent();
    Settle();
    return events.GetUserGameEventGroup(group.ID)->ValueOf(task.ID);
  };
  EXPECT_EQ(valueAfterBuying(ChestType::COMMON), 1);
  // One chest and a pallet of three make 4, but the task needs only 3 and counts no further.
  EXPECT_EQ(valueAfterBuying(ChestType::COMMON_X3), 3) << "a pallet holds three";
}

TEST_F(EventDays, ARoundOfTheCircularEventPaysOnceAndEnds) {
  using enum GameEventsCircularManager::GroupType;
  EXPECT_TRUE(rounds.RandomActivateGroup(KillerChest, {}));
  Settle();
  const UserGameEventGroup* user = rounds.CurrentUserGroup(KillerChest);
  ASSERT_NE(user, nullptr);
  const int id = user->GroupID;
  // Starts as true, so that the check below also fails if no answer comes.
  bool hasBegunAnother = true;
  // Picks a different group among the ids 1 to 4: 2 gives 3, and 4 gives 1. It must be refused
  // while a round is running.
  rounds.ActivateGameEventGroup(id % 4 + 1, 1, {this, [&](bool hasBegun) { hasBegunAnother = hasBegun; }});
  Settle();
  EXPECT_FALSE(hasBegunAnother);

  Fight(rounds.CurrentReward(*user)->EventIDs, 100);
  EXPECT_EQ(Claim(rounds, id), 1);
  ExpectServersAgree();
  EXPECT_NE(rounds.CurrentUserGroup(KillerChest), nullptr) << "it runs until its time is over";
  // One second more than a day, so that the round is over for certain. Only then may another
  // begin.
  Time::AdvanceReal(24 * 3600 + 1);
  EXPECT_EQ(rounds.CurrentUserGroup(KillerChest), nullptr);
  EXPECT_TRUE(rounds.RandomActivateGroup(KillerChest, {}));
  Settle();
  EXPECT_NE(rounds.CurrentUserGroup(KillerChest), nullptr);
}

TEST_F(EventDays, BattlesAndPurchasesBringAchievementsOn) {
  constexpr int kFirstBattle = 201, kTenKills = 211, kPurchases = 101;
  const auto valueOf = [](int id) { return AchievementManager::Instance().Find(id)->Value; };
  backend::BattleReport report = backend::BattleReport::New(account.Id(), {});
  report.actions = {{PlayerAction{.Type = QuestType::Kill}.Code(), 7},
                    {PlayerAction{.Type = QuestType::GameMode}.Code(), 1}};
  backend::ApplyReport(report, backend.accounts, backend.gameLogic);
  // A report delivered twice must count once: the kills stay at 7 and do not become 14.
  backend::ApplyReport(report, backend.accounts, backend.gameLogic);  // the same report again
  FrameLoop::Run(0.5f);
  EXPECT_EQ(valueOf(kTenKills), 7);
  EXPECT_TRUE(AchievementManager::Instance().Find(kFirstBattle)->CanTakeReward());

  // The same amount is set on the server and on the client, which makes a reload of the profile
  // unnecessary.
  LocalUser::SetVCur(account.info.vcur = 1'000'000);
  LocalUser::SetRCur(account.info.rcur = 1'000'000);
  const auto& weapons = ShopManager::Instance().Weapons;
  // The weapon must be one that a purchase can succeed with: enabled, not owned yet, with a price
  // and a low level.
  const auto forSale = std::ranges::find_if(weapons, [](const auto& weapon) {
    return weapon->State == ItemStateType::Enable && !weapon->IsBuyed && weapon->ShopCost && weapon->NeedLvl <= 5;
  });
  ShopManager::Instance().BuyWeapon(**forSale);
  Settle();
  FrameLoop::Run(0.5f);
  EXPECT_EQ(valueOf(kPurchases), 1);
}
