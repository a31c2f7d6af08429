/*
 * Puts the client's mode into chosen states and checks what it shows, announces and asks of the
 * server. A recorder replaces the user interface and keeps the last popup as text, so a test sends
 * a state event, lets time run and compares the text. Other tests wrap the server's request
 * handler, or count the audio sources that play after a score update. Where the recorder is read,
 * Enter() must come first, for it starts the battle and then attaches the recorder.
 */
#include "game/battle/modes/plain/RespawnGameMode.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/GameState.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

// Records what the mode would show.
struct RecordedModeScreens : Object, IGameModeUI {
  void InitGameModeData(BaseGameMode&) override {}
  void ShowBattleLoadingPopup() override { popup = "loading"; }
  void ShowRespawnPopupOnWarmup() override { popup = "warm-up"; }
  void ShowRespawnPopupOnEquipmentChoosing() override { popup = "choosing"; }
  void ShowRespawnPopupOnRound() override { popup = "round"; }
  void ShowRespawnPopupOnDeath() override { popup = "death"; }
  // Appends instead of replacing, so the text proves that the death popup came first: "death"
  // becomes "death of one who was away".
  void ExplainDeathByAbsence() override { popup += " of one who was away"; }
  void DestroyCurrentComposedPopupIfExist() override { popup.clear(); }
  void SetHUDTotalVisibility(bool) override {}
  void ShowWarmupMessage() override { isWarmingUp = true; }
  void UpdateWarmupMessageTimerLabel(int seconds) override { warmupSeconds = seconds; }
  void HideWarmupMessage() override { isWarmingUp = false; }
  void PrepareMvpDisplay() override {}
  void ShowBattleResultPopup(Callback<>) override { popup = "results"; }
  void ShowMvpDisplay(Callback<>) override {}

  std::string popup;
  bool isWarmingUp = false;
  int warmupSeconds = 0;
};

class PlainMode : public ClientBattleTest {
 protected:
  void Enter() {
    Begin();
    Mode().InitGameModeUIController(screens);
  }
  static BaseGameMode& Mode() { return Battle().GameMode(); }
  template <class State>
  void Announce(State state, int seconds) {
    // The end is an absolute battle time in milliseconds, so 4 seconds give now + 4000, and 0
    // seconds a state that is due to end at once.
    state.WhenStateWillFinish = BattleTimeMSec() + seconds * 1000;
    SendToClient(state);
  }
  // Returns how many announcements are heard when these scores arrive.
  int64_t CallsAfter(const ScoreDataDataContract& scores) {
    SoundManager& sounds = SoundManager::Instance();
    // Silences earlier announcements, since a source that still plays would be counted with those
    // that this update starts.
    sounds.StopAllFromPool();
    SendToClient(UpdateScoreEvent{scores});
    return std::ranges::count_if(sounds.Owner().GetComponentsInChildren<AudioSource>(), &AudioSource::IsPlaying);
  }
  // Returns how many announcements are heard when a team comes within `pointsLeft` points of victory.
  int64_t CallsAt(int pointsLeft) {
    const int points = Battle().RoomSettings().FragLimit - pointsLeft;
    return CallsAfter({.TeamScores = TeamScoresDataContract{{{BattleTeam::Swat, points}}}});
  }
  // Passes the client's requests of this type to `hear` first. The server handles them only if it returns true.
  void InterceptRequests(OperationCode code, std::function<bool(ServerClient&)> hear) {
    auto& serve = Server().Server().applications["BATTTLE"].onOperation;
    // usual copies the old handler before serve is overwritten. hear runs only for the local
    // player's requests with this code; the others go straight to usual. Whatever hear captures by
    // reference must outlive these requests.
    serve = [=, this, usual = serve](ServerClient& client, const OperationRequest& request) {
      if (OperationCode{request.code} != code || &client != &MyClient() || hear(client)) usual(client, request);
    };
  }

  RecordedModeScreens screens;
};

}  // namespace

TEST_F(PlainMode, HeSpawnsNeitherWhileChoosingNorAtTheWarmupsEndButWithTheRound) {
  Enter();
  Announce(StartEquipmentChoosingStateEvent{}, 15);
  Run(12);
  EXPECT_EQ(screens.popup, "choosing");
  EXPECT_FALSE(Mode().CanPlayerSendSpawnRequest(Me()));

  Announce(StartWarmupStateEvent{}, 4);
  EXPECT_EQ(std::tuple(screens.popup, screens.isWarmingUp, screens.warmupSeconds), std::tuple("warm-up", true, 4));
  EXPECT_TRUE(Mode().CanPlayerSendSpawnRequest(Me()));
  // Moves the end to 3 seconds from now, so the label reads 2 a second later. The request is
  // allowed, yet the player stays dead for that second.
  SendToClient(UpdateWarmupTimeEvent{BattleTimeMSec() + 3000});
  Mode().SendSpawnRequest();
  Run(1);
  EXPECT_EQ(std::tuple(screens.popup, screens.warmupSeconds, Me().IsDead()), std::tuple("warm-up", 2, true));

  StartRoundStateEvent round;
  round.AutoSpawnOnRoundStart = true;
  Announce(round, 60);
  Run(1);
  EXPECT_EQ(std::tuple(screens.popup, screens.isWarmingUp, Me().IsDead()), std::tuple("", false, false));
  EXPECT_THAT(Errors(), IsEmpty());

  // This mode has no such state: it must stay in Round and log one error.
  Announce(StartTeamSwappingStateEvent{}, 5);
  EXPECT_EQ(Mode().CurrentState(), GameModeState::Round);
  EXPECT_THAT(Errors(), testing::ElementsAre(testing::HasSubstr("isn't supported")));
}

TEST_F(PlainMode, ASpawnRequestWithoutAnAnswerIsSentAgain) {
  Enter();
  int requests = 0;
  // The first request gives 1 > 1 and is swallowed, the second gives 2 > 1 and is served. The
  // client has 12 seconds to repeat itself.
  InterceptRequests(SpawnRequest::Code, [&](ServerClient&) { return ++requests > 1; });
  Mode().SendSpawnRequest();
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 12));
  EXPECT_EQ(requests, 2);
}

TEST_F(PlainMode, ARefusalBringsThePopupBackOnlyToTheDead) {
  Enter();
  // Null spawn data stands for a refusal. While he is dead, the popup of the current state
  // returns; after SpawnMe() the same call must leave the screen empty.
  Battle().SpawnPlayer(Me().ActorID(), nullptr);
  EXPECT_EQ(screens.popup, "round");
  SpawnMe();
  Battle().SpawnPlayer(Me().ActorID(), nullptr);
  EXPECT_EQ(screens.popup, "");
}

TEST_F(PlainMode, WhoeverWasAwayForTooLongIsToldAndMaySpawnAgain) {
  Enter();
  ASSERT_TRUE(Await([] { return Mode().CurrentState() == GameModeState::Round; }, 60));
  SpawnMe();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  fight.Retire(*fight.Find(Me().ActorID()));
  Run(0.5f);
  EXPECT_EQ(screens.popup, "death of one who was away");
  EXPECT_TRUE(Mode().CanPlayerSendSpawnRequest(Me()));
  EXPECT_TRUE(ScoreOf(Me()).IsDead);
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 20));

  Announce(StartWarmupStateEvent{}, 20);
  fight.Retire(*fight.Find(Me().ActorID()));
  Run(0.5f);
  EXPECT_EQ(screens.popup, "death of one who was away");
  // The server kills all players at the end of a warm-up. These deaths open no popup, because the next state shows its
  // own.
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 20));
  // With zero seconds, the warm-up is already due to end when the death arrives, unlike the 20
  // seconds above.
  Announce(StartWarmupStateEvent{}, 0);
  fight.Retire(*fight.Find(Me().ActorID()));
  Run(0.5f);
  EXPECT_EQ(screens.popup, "warm-up");
}

TEST_F(PlainMode, AnEndThatOvertakesHisSpawnIsNotShownBehindABlackScreen) {
  Enter();
  Mode().SendSpawnRequest();
  // The end of the battle arrives while the spawn is still under way. The fader must be back at 0,
  // or it would cover the results.
  SendToClient(WorldStateEvent{{.WorldState = WorldStateType::Finish}});
  Run(1);
  EXPECT_EQ(screens.popup, "results");
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
}

TEST_F(PlainMode, AnEndThatOvertakesTheGameStateKeepsItsResults) {
  EnterMenu();
  // Sends the final results first and then lets the usual handler answer, so the game state
  // arrives after the end and must not overwrite the 7 kills. This has to be in place before the
  // player joins and asks for the state.
  InterceptRequests(OperationCode::GameStateRequest, [this](ServerClient& client) {
    const PlayersScoresDataContract results{{{account->Id(), {{.Kills = 7}, account->Id()}}}};
    client.Send(MessageOf(WorldStateEvent{{.WorldState = WorldStateType::Finish, .PlayerScores = results}}));
    return true;
  });
  RoomConnectorsFactory::FastJoinRoom(GameModeType::DEATHMATCH, "Harbor");
  Join(GameModeType::DEATHMATCH);
  AwaitBattle();
  EXPECT_EQ(ScoreOf(Me()).Kills, 7);
}

TEST_F(PlainMode, TheLastPointsToAVictoryAreCalledOut) {
  Begin(1, GameModeType::CONTROL_POINTS);
  ASSERT_TRUE(Await([] { return Mode().CurrentState() == GameModeState::Round; }, 60));
  Run(1);
  // A braced list is evaluated from left to right, and each call depends on what was announced
  // before. Six points left are silent, five are announced, five again are not repeated, and one
  // is announced.
  EXPECT_THAT((std::array{CallsAt(6), CallsAt(5), CallsAt(5), CallsAt(1)}), testing::ElementsAre(0, 1, 0, 1));
}

TEST_F(PlainMode, TheLastKillsToAVictoryAreCalledOutWhereEachBrings50Points) {
  Enter();
  ASSERT_TRUE(Await([] { return Mode().CurrentState() == GameModeState::Round; }, 60));
  // At 50 points a kill, these are 4, 3, 3 and 1 kills left. The first announcement comes at 3
  // kills, not at 5 points as for control points.
  EXPECT_THAT((std::array{CallsAt(200), CallsAt(150), CallsAt(150), CallsAt(50)}), testing::ElementsAre(0, 1, 0, 1));
}

TEST_F(PlainMode, TheLastKillsAreThoseOfWhoeverHasMostOfThem) {
  Begin(1, GameModeType::DEATHMATCH);
  ASSERT_TRUE(Await([] { return Mode().CurrentState() == GameModeState::Round; }, 60));
  SpawnMe();
  Spawn(Enemy());
  const int limit = Battle().RoomSettings().FragLimit;
  ScoreDataDataContract scores;
  PlayerScoreDC &first = scores.PlayerScores[Me().ActorID()], &second = scores.PlayerScores[Enemy().Room().actor];
  first.Points = 5000;  // he is first on the scoreboard, but has fewer kills
  first.Kills = limit - 10;
  second.Points = 3000;
  second.Kills = limit - 2;
  // The leader in points still needs 10 kills, the other player only 2. The announcement shows
  // that the mode goes by kills, not by the order of the scoreboard.
  EXPECT_EQ(CallsAfter(scores), 1);
}
