#include "engine/storage/Preferences.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;

namespace {

// Progress of quests and events in a battle. On the test clock's date, event group 1 is running. Its tasks are kills,
// victories, headshots and grenades.
struct QuestsInFight : ClientBattleTest {
  DailyQuestsManager& quests = DailyQuestsManager::Instance();

  void BeginWithQuest(int id, int others = 1) {
    EnterMenu();
    account->quests.ids[0] = id;
    LocalUser::RequestRefreshLite();
    Run(1);
    Begin(others);
    SpawnMe();
    Spawn(Enemy());
  }
  int Progress() const { return quests.GetCurrentQuest()->CurrentValue; }
};

}  // namespace

TEST_F(QuestsInFight, AKillCountsOnceForTheQuestAndForTheEvent) {
  constexpr int kKills = 1, kEvent = 1, kKillTask = 11, kGrenadeTask = 14;
  BeginWithQuest(kKills);
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(Progress(), 1);
  LetKill(Enemy(), Me());
  EXPECT_EQ(Progress(), 1) << "others' kills are theirs";
  SpawnMe();
  Hold("g", 0.8f);
  Run(3);

  Connection().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  Run(1);
  const UserGameEventGroup* const event = GameEventsManager::Instance().GetUserGameEventGroup(kEvent);
  ASSERT_NE(event, nullptr);
  EXPECT_EQ(event->ValueOf(kKillTask), 1);
  EXPECT_EQ(event->ValueOf(kGrenadeTask), 1);
}

TEST_F(QuestsInFight, AKillWithHelpIsOneAndIsLostWithItsBattle) {
  constexpr int kKillsInOneBattle = 10;
  BeginWithQuest(kKillsInOneBattle, 2);
  Spawn(Ally());
  for (int shot = 0; shot < 2; ++shot) {
    Ally().Shoot(BodyOf(Enemy()).ActorID());
    Run(0.3f);
  }
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(Battle().GameMode().GameScore().GetPlayer(Ally().UserID())->Assists, 1);
  EXPECT_EQ(Progress(), 1);
  Connection().LeaveRoomByUser();
  EXPECT_EQ(Progress(), 0);
}

TEST_F(QuestsInFight, KillsForAQuestOfOneBattleOutliveALostConnectionButNotTheNextBattle) {
  constexpr int kKillsInOneBattle = 10;
  BeginWithQuest(kKillsInOneBattle);
  ShootDown(BodyOf(Enemy()));
  LoseConnection();
  Return();
  EXPECT_EQ(Progress(), 1);
  LoseConnection();
  Begin(1, GameModeType::DEATHMATCH);
  EXPECT_EQ(Progress(), 0);
}

TEST_F(QuestsInFight, ThePointForAnAdvertCountsForAQuestOfOneBattle) {
  constexpr int kKillsInOneBattle = 10;
  EnterMenu();
  Preferences::SetInt(Format("QuestValue__{0}_{1}", account->Id(), kKillsInOneBattle), 1);
  BeginWithQuest(kKillsInOneBattle);
  EXPECT_EQ(Progress(), 1);
}

TEST_F(QuestsInFight, AThrownGrenadeIsOneUse) {
  constexpr int kGrenades = 8;
  BeginWithQuest(kGrenades);
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(Progress(), 0);
  Hold("g", 0.8f);
  Run(1);
  EXPECT_EQ(Progress(), 1);
}

TEST_F(QuestsInFight, AVictoryCountsWhenTheBattleEnds) {
  constexpr int kVictory = 3;
  Settings().battleKills = 1;
  BeginWithQuest(kVictory);
  EXPECT_EQ(Progress(), 0);
  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitMenu(40));
  EXPECT_EQ(Progress(), 1);
}
