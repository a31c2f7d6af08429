/*
 * Checks the time before a round, in which players can already fight while somebody still loads.
 * The fixture sets a warmup of 20 seconds, and BeginWithALaggard keeps it going with a player who
 * never gets ready. The tests then follow the client's game mode from Warmup to Round and compare
 * it with the server's fight. They cover a battle without warmup, the reset of what was scored in
 * it, and its early end when the laggard leaves.
 */
#include "tests/game/battle/bots/ClientBotBattleTest.h"

using namespace engine;

namespace {

class Warmup : public ClientBotBattleTest {
 protected:
  Warmup() { Settings().warmupMSec = 20'000; }
  static GameModeState State() { return Battle().GameMode().CurrentState(); }

  // Starts a battle with another player, whose map never finishes loading.
  Other& BeginWithALaggard() {
    EnterMenu();
    Other& laggard = Join();
    EXPECT_TRUE(Await([&] { return laggard.GetState() == Other::State::InRoom; }));
    // Without input events the laggard stays in the room but never gets any further. Must wait
    // until he is in the room, as he needs the events to get there.
    FrameLoop::OnInput.RemoveReceiver(laggard);
    RoomConnectorsFactory::FastJoinRoom(kTeams);
    AwaitBattle();
    Run(0.5f);
    Errors();
    return laggard;
  }
};

}  // namespace

TEST_F(Warmup, ALonePlayerHasNoneAndAllOfTheRound) {
  Begin(0);
  EXPECT_EQ(State(), GameModeState::Round);
  // The limit is in minutes. One second is allowed for the time since the start.
  EXPECT_GE(Battle().GameMode().SecondsToCurrentStateFinishing(), 60 * ServersFight().Properties().TimeLimit - 1);
}

TEST_F(Warmup, LastsWhileSomebodyLoadsAndNothingOfItCounts) {
  // If the kill in the warmup counted, it would reach this limit and end the battle.
  Settings().battleKills = 1;
  BeginWithALaggard();
  ASSERT_EQ(State(), GameModeState::Warmup);
  BattleWithBots().BotUpdateEnabled = false;
  SpawnMe();
  backend::Fighter& victim = *std::ranges::find_if(ServersFight().Fighters(), [](const backend::Fighter& fighter) {
    return fighter.IsBot() && fighter.team != Me().Team();
  });
  ServersFight().Serve(victim.clientActor, {static_cast<uint8_t>(battle::OperationCode::Spawn),
                                            Encode(battle::SpawnRequest{.BotActorID = victim.actor})});
  ASSERT_TRUE(victim.life);
  ServersFight().Kill(victim, {.attacker = Me().ActorID(), .type = battle::KillerType::Weapon, .weapon = 110});
  Run(0.2f);
  // Shows that the kill did score, so the 0 below can only come from a reset.
  EXPECT_GT(ScoreOf(Me()).Points, 0);

  ASSERT_TRUE(Await([] { return State() == GameModeState::Round; }, 20));
  EXPECT_TRUE(Me().IsDead());
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 2)) << "the round spawns him";
  EXPECT_EQ(ScoreOf(Me()).Points, 0);
  EXPECT_EQ(ServersFight().Find(Me().ActorID())->ledger.Sum(&RewardData::Exp), 0);
  EXPECT_TRUE(Battle().IsPlayed());
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(Warmup, EndsSoonWhenNobodyIsWaitedFor) {
  Other& laggard = BeginWithALaggard();
  EXPECT_GT(Battle().GameMode().SecondsToCurrentStateFinishing(), 15);
  RoomOf(laggard).RemoveUser(laggard.UserID());
  Run(0.3f);
  EXPECT_EQ(State(), GameModeState::Warmup);
  // His leaving shortens the warmup to a few seconds but doesn't end it at once.
  EXPECT_LE(Battle().GameMode().SecondsToCurrentStateFinishing(), 4);
  EXPECT_TRUE(Await([] { return State() == GameModeState::Round; }, 4));
}
