/*
 * Drives the battle server controller through whole sessions against in-process servers and checks
 * what the player and the server see. The fixture brings up both servers, a profile and one map,
 * and records what the server was asked in `asked` and `parameters` and what the controller
 * reported in `heard`. A test scripts the server's behaviour through `answer`, calls the
 * controller, then runs frames, because replies and scene changes take effect while frames run.
 * Usual order: Connect, or Play for a running battle, then TellGameState if the battle must have a
 * state, then the step under test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/connection/ServersErrorsHandler.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "game/core/AccountKey.h"
#include "game/core/config/Configuration.h"
#include "game/maps/settings/MapList.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/GameState.h"
#include "game/net/battle/state/MapWaypoints.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/platform/AnalyticsSdk.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"
#include "game/social/Squad.h"
#include "game/startup/ConnectionManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/Support.h"
#include "tests/game/battle/BattleServers.h"
#include "tests/game/profile/Profile.h"

using namespace engine;
using namespace battle;
using testing::Contains;
using testing::ElementsAre;

namespace {

// The controller and several settings are shared objects that outlive a test, so the constructor
// restarts or sets what the tests rely on and the destructor disposes of the controller while the
// members its handlers use still exist.
class BattleConnection : public testing::Test {
 protected:
  BattleConnection() {
    Time::UseManualClock();
    Preferences::Open(":memory:");
    // The id 7 is what makes a fighter "this user": TellGameState(7) puts the local user in the
    // battle, while another id yields a battle without them.
    GiveProfile(R"({"info":{"u_id":7}})");
    LocalUser::SetLevel(9);
    Configuration::ENABLE_SIM_TICK = false;
    MapList::Instance().InitBaseList({{{}, {{.i = 1, .n = "VYR_Paris", .m = 65535, .ena = true}}}});

    gameLogic.applications["GM"] = {};
    gameLogic.ListenInProcess("gm.inproc:4530");
    // Host and port must match the address that gameLogic listens on above, otherwise the client
    // has no game-logic server to reach and battle connections are refused.
    ServerConfigManager::Instance().GameLogicServerForTest =
        std::make_shared<ServerConfig>(JSON_SrvItem{.i = 3, .t = 1, .h = "gm.inproc", .tcp = 4530}, "eu");
    ConnectionManager::GMNetworkManager().Subscribe();

    server.applications["BATTTLE"].onOperation = [this](ServerClient& client, const OperationRequest& request) {
      const auto code = static_cast<OperationCode>(request.code);
      // The operation is recorded before it is answered, so a test can check what was asked even
      // when `answer` is empty and the client gets no reply.
      asked.push_back(code);
      parameters = request.parameters;
      if (answer) answer(client, code);
    };
    controller.Restart();
    // The flag tells the two endings apart: "hung up" is a disconnect that the client manages
    // itself, "lost" is one that came from outside.
    controller.OnDisconnectedFromServerEvent.Add(
        &listener, [this](const std::string&, bool isManaged) { heard.push_back(isManaged ? "hung up" : "lost"); });
    controller.OnConnectionErrorEvent.Add(&listener, [this](const std::string&) { heard.push_back("no way"); });
    controller.OnJoinedToRoomEvent.Add(&listener, [this](ReturnCode code, const std::string& message) {
      heard.push_back(Format("joined {0} {1}", code, message));
    });
    controller.OnOperationErrorEvent.Add(&listener, [this](OperationCode operation, ReturnCode code) {
      heard.push_back(Format("error {0} {1}", operation, code));
    });
  }
  ~BattleConnection() override {
    // The setting is static and a test may leave it true, so it is put back for whichever test
    // follows.
    Configuration::ENABLE_SIM_TICK = false;
    controller.Dispose();
    ConnectionManager::GMNetworkManager().Dispose();
    // These frames run before the members are destroyed, so late effects of the two Dispose calls
    // still find the servers and lists alive.
    FrameLoop::Run(0.2f);
  }

  void Connect() {
    // The battle controller refuses to connect without a game-logic connection, so that one comes
    // first. The check lets a test call Connect repeatedly, as the loops over ways and failures
    // do.
    if (!ConnectionManager::GMNetworkManager().Connected()) {
      ConnectionManager::GMNetworkManager().Connect();
      FrameLoop::Run(0.2f);
    }
    // A failed ASSERT in a helper ends only the helper. The test goes on, so the first reported
    // failure is the one to read.
    ASSERT_TRUE(controller.Connect(ServerConfigManager::Instance().GetAllBattleServers()[0]));
    FrameLoop::Run(0.2f);
    ASSERT_TRUE(controller.IsConnected());
  }
  // Waits for the map, which appears after worker threads have loaded the battle's models.
  static void AwaitMap() {
    // The load runs on worker threads, so its length in frames is not fixed. Waiting for the scene
    // name avoids guessing a duration.
    ASSERT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "VYR_Paris"; }));
    FrameLoop::Run(0.1f);
  }
  // Joins a room whose battle is running, and waits for its map.
  void Play(RoomProperties room = {}) {
    Connect();
    room.MapSystemName = "VYR_Paris";
    room.GameMode = GameModeType::TEAM_DEATHMATCH;
    room.RoomID = 55;
    room.MaxPlayers = 8;
    // Captures by copy, because `answer` is a member and is called after this function's `room` is
    // gone. Operations other than JoinRoom get no reply.
    answer = [=](ServerClient& client, OperationCode code) {
      if (code != OperationCode::JoinRoom) return;
      const JoinRoomResponse response{
          .AnalyticRoomId = 12, .CurrentGameProperties = room, .RoomState = RoomState::Play};
      client.Send(OperationResponse{.code = static_cast<uint8_t>(code), .parameters = WriteRecord(response)});
    };
    controller.JoinRoomDEV(55);
    FrameLoop::Run(0.1f);
    ASSERT_TRUE(controller.IsUserNowInBattle());
    controller.LoadRoomAppropriateScene();
    AwaitMap();
    // Joining leaves its own entries in both lists. Clearing them lets a test compare against just
    // what happens after the map is up.
    asked.clear();
    heard.clear();
  }
  // Sends the game state of a running battle in which this user is the only fighter.
  void TellGameState(int userID) {
    // Actor 4 appears both in ActorData and in the scores, which ties the given user id to a score
    // entry. With 7 the local user is in the battle; with 8 or 0 the battle is played but the
    // local user has no fighter in it.
    GameStateRequestEvent state;
    state.ActorID = 4;
    state.ActorData = {.ActorInfo = PlayerInfoDataContract{.Team = BattleTeam::Terror}, .AuthID = userID};
    state.Scores.PlayerScores[4].Team = static_cast<int16_t>(BattleTeam::Terror);
    state.GameModeData = BaseGameModeData::CreateOffline(WorldStateType::Play, 0);
    state.GameModeData.GameModeStateData = WriteRecord(ModeStateDataDC{GameModeState::Round, 600000});
    // The state goes out before the waypoints, and the battle is checked for being played after
    // both have been handled.
    for (const EventData& event : {MessageOf(state), MessageOf(MapWaypointsEvent{})})
      server.SendToAll(event.code, event.parameters);
    FrameLoop::Run(0.1f);
    ASSERT_TRUE(controller.Battle()->IsPlayed());
  }
  // Gives every later operation the same reply until `answer` is replaced. The text "why" returns
  // in `heard`, as in "joined MaxPlayers why". The code may also be Ok, which allows a formally
  // successful reply with chosen data.
  void Refuse(ReturnCode returnCode, Dictionary data = {}) {
    answer = [=](ServerClient& client, OperationCode code) {
      client.Send(OperationResponse{.code = static_cast<uint8_t>(code),
                                    .returnCode = static_cast<int16_t>(returnCode),
                                    .debugMessage = "why",
                                    .parameters = data});
    };
  }
  GameErrorPopupV2* ErrorPopup() {
    // The cast gives null both when no critical popup is current and when it is of another type,
    // so a null check covers both.
    return dynamic_cast<GameErrorPopupV2*>(PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical));
  }

  Server gameLogic;
  std::vector<std::unique_ptr<TestBattleServer>> servers = ListBattleServers(1);
  // Members are initialised in declaration order, so `servers` must stay above this reference to
  // its first element.
  TestBattleServer& server = *servers[0];
  std::function<void(ServerClient&, OperationCode)> answer;
  std::vector<OperationCode> asked;
  Dictionary parameters;  // parameters of the last operation that the server received

  BattleServerConnectionController& controller = ConnectionManager::BattleServerConnectionController();
  // Its address identifies this fixture as the subscriber in the controller's events.
  const Object listener;
  std::vector<std::string> heard;
};

}  // namespace

TEST_F(BattleConnection, LeadsThroughABattleAndBackToTheMenu) {
  // Refused, because there is no connection to a game-logic server.
  EXPECT_FALSE(controller.Connect(ServerConfigManager::Instance().GetAllBattleServers()[0]));
  // Read after the refused attempt, so the increase of one checked below belongs to the successful
  // connection alone.
  const int connections = BattleLifecycle::ID;
  Connect();
  EXPECT_EQ(BattleLifecycle::ID, connections + 1);
  EXPECT_EQ(*server.Clients("BATTTLE")[0]->Authentication(),
            (Dictionary{{241, 0}, {240, ""}, {235, Configuration::ApplicationIntVersion()}}));

  // The client requests the server's configuration, searches for a room and joins it.
  BattleServerConfig config{.SimulationConfig = SimulationConfig{.TickIntervalMSec = 50, .PosQuantScale = 50}};
  GameModeConfigs::CS_BombGameModeConfig bomb;
  // Two kinds of goods with different ids: the preloading check below expects 301 from the pistols
  // and not 900 from the equipment, so equipment must not count as a weapon.
  bomb.InGameShopSwat.Shop = {{CS_ModeShopItemType::PISTOLS, {{.Index = 1, .ID = 301, .Cost = 100}}},
                              {CS_ModeShopItemType::EQUIPMENT, {{.Index = 1, .ID = 900, .Cost = 100}}}};
  config.GameModeConfigs.Set(GameModeType::CS_BOMB, bomb);
  RoomProperties room{.GameMode = GameModeType::CS_BOMB, .MapSystemName = "VYR_Paris", .MaxPlayers = 8, .RoomID = 55};
  // The search gets two messages: its own plain reply, then a JoinRoom response that the client
  // did not request by that operation. That second message is what puts the client in the room.
  answer = [&](ServerClient& client, OperationCode code) {
    OperationResponse response{.code = static_cast<uint8_t>(code)};
    if (code == OperationCode::ServerConfig) response.parameters = config.Serialize();
    client.Send(response);
    if (code != OperationCode::MatchMaker) return;
    const JoinRoomResponse joined{
        .AnalyticRoomId = 12, .CurrentGameProperties = room, .RoomState = RoomState::WaitingPlayer};
    client.Send(
        OperationResponse{.code = static_cast<uint8_t>(OperationCode::JoinRoom), .parameters = WriteRecord(joined)});
  };
  // Must be added before the request below, since the reply sets off the chain: configuration
  // received, signature sent, room found, room joined.
  controller.OnServerConfigReceived.Add(&listener, [&] { controller.SendMatchMakerSignature(99, "signed"); });
  controller.RequestServerConfig();
  FrameLoop::Run(0.2f);
  // `parameters` holds the last operation only, so this also shows that nothing was asked after
  // the search.
  EXPECT_EQ(parameters, (Dictionary{{0, "signed"}, {1, 99}, {10, 3}}));
  EXPECT_EQ(BattleServerConfigsController::SimulationConfig()->PosQuantScale, 50);
  EXPECT_THAT(heard, ElementsAre("joined Ok "));
  const GameModePreloadingController& preloading =
      *PreloadingControllersManager::Instance().GetGameModePreloadingController(GameModeType::CS_BOMB);
  EXPECT_THAT(preloading.WeaponsIDs(), ElementsAre(301));
  // MaxPlayers is 8, and one place is this user's own, which leaves 7.
  EXPECT_EQ(preloading.ThirdPlayerCount(), 7);

  controller.CurrentResponsedRoom()->GameMode = GameModeType::DEATHMATCH;
  EXPECT_EQ(controller.CurrentRoomState(), RoomState::WaitingPlayer);
  // This handler starts the scene load when the state changes, so it has to be in place before the
  // broadcast.
  controller.OnRoomStateChangedEvent.Add(&listener, [&](RoomState) { controller.LoadRoomAppropriateScene(); });
  server.SendToAll(EventCode::RoomStateUpdated, {{ParameterKey::RoomState, RoomState::Play}});
  AwaitMap();
  EXPECT_EQ(controller.CurrentRoomState(), RoomState::Play);
  EXPECT_NE(Scenes::FindComponent<GameGlobalRoutineHost>(), nullptr);
  EXPECT_EQ(asked.back(), OperationCode::GameStateRequest);
  // The client counts server time from the smallest int. The server is set 500,000 ms past it and
  // 200 ms of frames follow, so the timestamp should be near 500,200; the tolerance of 100 absorbs
  // frame and transit time.
  server.SetTimeInMilliseconds(std::numeric_limits<int>::min() + 500'000);
  controller.FetchServerTime();
  FrameLoop::Run(0.2f);
  EXPECT_NEAR(BattleServerTimeManager::Instance().ServerTimestamp(), 500'200, 100);

  heard.clear();
  controller.LeaveRoomByTimeout();
  // Checked before a frame runs: the unload scene is active at once, and the menu follows only
  // after frames have passed.
  EXPECT_EQ(Scenes::Active().name, "UnloadBattleScene");
  FrameLoop::Run(0.2f);
  EXPECT_EQ(Scenes::Active().name, "LumenMenu");
  EXPECT_EQ(asked.back(), OperationCode::Leave);
  EXPECT_THAT(heard, ElementsAre("hung up"));
  EXPECT_TRUE(server.Clients("BATTTLE").empty());
  EXPECT_FALSE(controller.IsUserNowInBattle());
  EXPECT_EQ(BattleServerTimeManager::Instance().ServerTimestamp(), 0);
}

TEST_F(BattleConnection, EachWayOutHasItsSteps) {
  using Controller = BattleServerConnectionController;
  // Each row says what one way of leaving must do: whether the server receives a Leave, whether
  // the connection survives, and whether the room is remembered for a return.
  const struct {
    std::function<void(Controller&)> leave;
    bool tellsServer, staysConnected, mayReturn;
  } ways[] = {
      {[](Controller& c) { c.LeaveRoomByUser(); }, true, false, false},
      {[](Controller& c) { c.LeaveRoomByTimeout(); }, true, false, false},
      {[](Controller& c) { c.LeaveRoomByError("test"); }, false, false, true},
      {[](Controller& c) { c.LeaveRoomBySearchingOrCreatingTimeout(); }, true, false, true},
      {[](Controller& c) { c.LeaveRoomWithoutDisconnecting(); }, true, true, false},
      {[this](Controller&) {
         ConnectionManager::ProcessBattleNotificationEvent(NotificationType::MoveCheating);
         server.Clients("BATTTLE")[0]->Disconnect(StatusCode::DisconnectByServerLogic);
         FrameLoop::Run(0.2f);
         ErrorPopup()->OnOkBtnClicked();
       },
       false, false, false},
  };
  for (const auto& way : ways) {
    // The difference of addresses is the row's index. It works because `way` is a reference into
    // the array; a copy would break it.
    SCOPED_TRACE(&way - ways);
    // The way that stays connected would otherwise hand its connection to the next round.
    controller.Disconnect();
    FrameLoop::Run(0.2f);
    Play();
    way.leave(controller);
    EXPECT_EQ(Controller::TryGetLastDisconnectedRoomData().has_value(), way.mayReturn);
    FrameLoop::Run(0.2f);
    // A bool compared with a count: true demands exactly one Leave, false demands none, so a Leave
    // sent twice fails as well.
    EXPECT_EQ(std::ranges::count(asked, OperationCode::Leave), way.tellsServer);
    EXPECT_EQ(controller.IsConnected(), way.staysConnected);
    EXPECT_EQ(Scenes::Active().name, way.staysConnected ? "VYR_Paris" : "LumenMenu");
    EXPECT_EQ(Scenes::FindComponent<GameGlobalRoutineHost>(), nullptr);
    // The remembered room is stored in Preferences. Left there, it would make the next row seem to
    // allow a return.
    Preferences::DeleteAll();
  }
}

TEST_F(BattleConnection, TheEndIsMeasuredAsFarAsItIsKnown) {
  struct Recorder : AnalyticsSdk {
    std::vector<std::string> ends;
    void LogEvent(const AnalyticEvent& event) override {
      if (event.name == "battle_end") ends.push_back(event.ToString());
    }
  };
  Configuration::EnableFirebaseAnalytic = true;
  // The installed SDK owns the recorder, so this reference is valid only until Remove at the end
  // of the test.
  auto& recorder = AnalyticsSdk::Install(std::make_unique<Recorder>());
  const auto leave = [&] {
    controller.LeaveRoomByUser();
    FrameLoop::Run(0.5f);
    // Exchange empties the list, so each call returns the event of its own departure and not an
    // older one. The conditional yields a string by value, which is copied before the temporary
    // vector is destroyed.
    return recorder.ends.empty() ? "" : std::exchange(recorder.ends, {}).back();
  };
  const auto holds = [](const std::string& event, const std::string& parameter) {
    return event.find(parameter) != std::string::npos;
  };
  // The status tells how much was known at the end. The cases here give 103 without a room, 100 in
  // a room without a game state, 101 with a state that lacks this user, and 0 when everything is
  // known.
  EXPECT_TRUE(holds(leave(), R"("bmstatus":103)"));

  Play();
  EXPECT_TRUE(holds(leave(), R"("bmstatus":100)"));

  Play();
  TellGameState(8);
  EXPECT_TRUE(holds(leave(), R"("bmstatus":101)"));

  Play();
  TellGameState(7);
  GameScore& score = controller.Battle()->GameMode().GameScore();
  // User 7 needs no AddPlayer, because the game state already brought them in. User 8 is ahead on
  // both kills (9 to 4) and points (90 to 50), so this user's place is 2; Terror's 13 points make
  // the battle a win.
  score.AddPlayer({.UserID = 8}, BattleTeam::Terror);
  score.AddPlayer({.UserID = 9}, BattleTeam::Swat);
  score.UpdatePlayerGameScore(8, {.Kills = 9, .Points = 90});
  score.UpdatePlayerGameScore(7, {.Kills = 4, .Deaths = 2, .Points = 50});
  score.SetTeamPoints(BattleTeam::Terror, 13);
  const std::string end = leave();
  for (const char* parameter : {R"("map":"VYR_Paris")", R"("win":1)", R"("battle_mode":"TEAM_DEATHMATCH")",
                                R"("place":2)", R"("kills":4)", R"("death":2)", R"("bmstatus":0)", R"("leave":2)"}) {
    EXPECT_TRUE(holds(end, parameter)) << parameter << end;
  }
  AnalyticsSdk::Remove();
}

TEST_F(BattleConnection, APlayerWhoQuitsABattleMayReturnForAMinute) {
  Play();
  // Without a game state, quitting stores no room. The same call after TellGameState does.
  controller.OnQuit();
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
  TellGameState(7);
  controller.OnQuit();
  Time::AdvanceReal(59);
  const auto room = BattleServerConnectionController::TryGetLastDisconnectedRoomData();
  ASSERT_TRUE(room);
  EXPECT_EQ(room->BattleServerID, 1);
  EXPECT_EQ(room->RoomID, 55);
  AccountKey::OtherServer = "10.0.0.5:8080";
  // Another server hides the stored room without deleting it: the query succeeds again as soon as
  // the setting is cleared.
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData()) << "it has other rooms";
  AccountKey::OtherServer.clear();
  EXPECT_TRUE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
  // This makes 60 seconds in total. The limit is exclusive: 59 still allows a return, 60 does not.
  // An expired record stays in Preferences.
  Time::AdvanceReal(1);
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
  EXPECT_TRUE(Preferences::Has("LastDisconnectedRoomID"));
  // A record without its expiry time is incomplete. The query then returns nothing and also
  // removes the room id, so asking can change what is stored.
  Preferences::Delete("LastDisconnectedRoomReconnectExpireTime");
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
  EXPECT_FALSE(Preferences::Has("LastDisconnectedRoomID"));

  // Disposing of the controller after the program has been told to quit stores the room too, so
  // closing the game during a battle keeps the way back.
  FrameLoop::Quit();
  controller.Dispose();
  EXPECT_TRUE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
}

// The minute starts when the connection is lost, not when the player closes the popup.
TEST_F(BattleConnection, TheWayBackIsOfferedForAMinuteAfterTheLoss) {
  Play();
  TellGameState(7);
  server.Clients("BATTTLE")[0]->Disconnect(StatusCode::DisconnectByServerLogic);
  // The popup stays open for 50 of the 60 seconds. The offer must still appear after it is closed,
  // and must be gone after 15 more, since 50 + 15 exceeds 60. Counted from the closing, it would
  // still be there.
  FrameLoop::Run(50, 0.25f);
  ASSERT_TRUE(ErrorPopup());
  ErrorPopup()->OnOkBtnClicked();
  const auto offer = [] { return PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Normal); };
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return offer() != nullptr; }, 5));
  EXPECT_EQ(offer()->CurrentType(), PopupType::PromptPopup);
  FrameLoop::Run(15, 0.25f);
  EXPECT_FALSE(offer());
}

// The client notices the loss only when the computer wakes. By then, the server has given the place away.
TEST_F(BattleConnection, TheWayBackIsNotOfferedAfterALongSleep) {
  Play();
  TellGameState(7);
  // Moves the clock without running a frame, so the client cannot notice anything in between. 120
  // seconds is past the minute in which a return is possible.
  Time::AdvanceReal(120);
  server.Clients("BATTTLE")[0]->Disconnect(StatusCode::DisconnectByServerLogic);
  FrameLoop::Run(0.5f);
  ASSERT_TRUE(ErrorPopup());
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
  ErrorPopup()->OnOkBtnClicked();
  FrameLoop::Run(0.5f);
}

TEST_F(BattleConnection, ARoomOfAModeThatCannotBePlayedIsLeftWithAWord) {
  Play();
  // This changes the controller's own room, so the next scene load sees the new mode and fails
  // with a popup instead of loading a map.
  controller.CurrentResponsedRoom()->GameMode = GameModeType::ZOMBIE;
  controller.LoadRoomAppropriateScene();
  ASSERT_NE(ErrorPopup(), nullptr);
  ErrorPopup()->OnOkBtnClicked();
  FrameLoop::Run(0.5f);
  EXPECT_EQ(Scenes::Active().name, "LumenMenu");
  EXPECT_FALSE(BattleServerConnectionController::TryGetLastDisconnectedRoomData());
}

TEST_F(BattleConnection, CancellingWhileTheMapLoadsLeadsToTheMenu) {
  Play();
  controller.LoadRoomAppropriateScene();
  // No frame runs between the load and the departure, so the load is still under way. A load that
  // finished anyway would put the map back in place of the menu.
  controller.LeaveRoomByUser();
  FrameLoop::Run(1);
  EXPECT_EQ(Scenes::Active().name, "LumenMenu");
}

TEST_F(BattleConnection, MessagesArriveAtTheServersIntervals) {
  Play({.GameParam = GameParameterDataContract{.ENABLE_SIM_TICK = true}});
  BattleServerConfigsController::AddConfig(
      "test",
      {{ParameterKey::SimulationConfig,
        SimulationConfig{.TickIntervalMSec = 50, .PosQuantScale = 100, .DispatchIncomingCommandsIntervalMSec = 20}
            .Serialize()}},
      true);
  std::string frames;
  // Marks the current frame. The loop appends its '.' before each Step, so the string is not empty
  // when a message arrives. Several messages handled in one frame write the same mark, so the
  // string shows frames, not messages.
  controller.OnChatMessageEvent.Add(&listener, [&](auto...) { frames.back() = '!'; });
  // One frame with ticks off precedes the loop; the accumulated time worked out below starts at 0
  // after it.
  Configuration::ENABLE_SIM_TICK = false;
  FrameLoop::Step(0.016f);
  Configuration::ENABLE_SIM_TICK = true;
  for (int frame = 0; frame < 11; ++frame) {
    server.SendToAll(
        EventCode::Chat,
        {{ParameterKey::Data, "hi"}, {ParameterKey::Team, uint8_t{0}}, {ParameterKey::TargetActorNr, uint8_t{0}}});
    frames += '.';
    FrameLoop::Step(0.016f);
  }
  // The client handles messages when at least 20 ms have accumulated. With frames of 16 ms, these are 0, 16, 32
  // (handled, 12 remain), 28, 24, 20, 16 (not handled), and so on.
  EXPECT_EQ(frames, "..!!!!.!!!!");
}

TEST_F(BattleConnection, ASquadFindsAMapWhereNoneWasChosen) {
  Connect();
  const Squad squad(70, 7, Squad::LobbyType::Private);
  // The request names the default map, and the server must receive a real one: VYR_Paris, the only
  // map in the fixture's list. No answer is set yet, so the request is merely recorded.
  controller.MakeSquad("gm.inproc", squad, "signed",
                       {.RoomConnectionMode = RoomConnectionMode::Fast, .Map = Map::GetDefaultMap()});
  FrameLoop::Run(0.1f);
  EXPECT_THAT(asked, ElementsAre(OperationCode::MakeCustomBattleSquad));
  EXPECT_EQ(parameters.Get<std::string>(ParameterKey::Map), "VYR_Paris");
  EXPECT_EQ(parameters.Get<uint8_t>(ParameterKey::GameMode), 2);
  EXPECT_EQ(parameters.Get<int16_t>(ParameterKey::MaxUsers), 8);
  EXPECT_EQ(parameters.Get<int>(ParameterKey::SquadId), 70);

  // With RoomConnectionMode::Fast, the client stays connected after a refusal.
  Refuse(ReturnCode::MaxPlayers);
  controller.JoinRoomAsSpectator(5);
  FrameLoop::Run(0.1f);
  // Compare the "full" row in the failure test below: there the same refusal is followed by an
  // error and a hang-up, here by neither.
  EXPECT_THAT(heard, ElementsAre("joined MaxPlayers why"));
  EXPECT_TRUE(controller.IsConnected());
}

TEST_F(BattleConnection, UnreachableGameServersDoNotInterruptABattle) {
  Play();
  TellGameState(0);
  ServersErrorsHandler::Instance().Subscribe();
  GMNetworkManager::Instance().OnConnectionFailed();
  // Needs no frames: after the battle, the same call shows its popup at once, so a null here means
  // that it was held back.
  EXPECT_EQ(ErrorPopup(), nullptr);
  controller.LeaveRoomByUser();
  FrameLoop::Run(0.2f);
  GMNetworkManager::Instance().OnConnectionFailed();
  EXPECT_NE(ErrorPopup(), nullptr);
}

TEST_F(BattleConnection, FailuresAreShownAndThenHaveTheirConsequence) {
  // `fail` runs when the client is connected but has not yet joined, so it sets up the server's
  // reply or raises a notification itself. `events` lists everything reported, in order: the join
  // result, the operation error, then the end of the connection.
  const struct {
    const char* name;
    std::function<void()> fail;
    const char* text;  // the popup's text; null: no popup is shown
    std::vector<std::string> events;
  } failures[] = {
      {"kicked",
       [&] { Refuse(ReturnCode::PlayerIsKicked); },
       "You were removed from the battle.",
       {"joined PlayerIsKicked why", "error JoinRoom PlayerIsKicked", "hung up"}},
      {"no room",
       [&] { Refuse(ReturnCode::RoomNotFound); },
       "ReturnCode=RoomNotFound",
       {"joined RoomNotFound why", "error JoinRoom RoomNotFound", "hung up"}},
      {"full",
       [&] { Refuse(ReturnCode::MaxPlayers); },
       nullptr,
       {"joined MaxPlayers why", "error JoinRoom MaxPlayers", "hung up"}},
      {"no such room data",
       [&] {
         // The reply says Ok but carries data that does not describe a room. It must be treated as
         // a failure, and the server's "why" is not passed on.
         Refuse(ReturnCode::Ok, {{248, Dictionary{{8, 1}}}});
       },
       "The battle server failed, so you leave the battle.",
       {"joined UnkownError ", "error JoinRoom UnkownError", "hung up"}},
      {"dropped",
       [&] {
         answer = [](ServerClient& client, OperationCode) { client.Disconnect(StatusCode::DisconnectByServerLogic); };
       },
       "The connection to the battle was lost.",
       {"lost"}},
      {"notified",
       [&] {
         // No reply is sent, so the join that follows stays unanswered and nothing is heard. The
         // popup comes from the notification alone.
         answer = nullptr;
         ConnectionManager::ProcessBattleNotificationEvent(NotificationType::ActivityIdle);
       },
       "You were removed from the battle: you did nothing for too long.",
       {}},
  };
  for (const auto& failure : failures) {
    SCOPED_TRACE(failure.name);
    Connect();
    // Cleared after connecting, so that the previous row's clean-up is not counted among this
    // row's events.
    heard.clear();
    failure.fail();
    controller.JoinRoomDEV(5);
    FrameLoop::Run(0.3f);
    EXPECT_EQ(heard, failure.events);
    GameErrorPopupV2* const popup = ErrorPopup();
    // Compares presence with expectation, so an unexpected popup fails just as a missing one does.
    // Being an ASSERT in the test body, it also skips the remaining rows.
    ASSERT_EQ(popup != nullptr, failure.text != nullptr);
    if (popup) {
      std::vector<std::string> texts;
      // A popup can hold several texts, so the message is looked for among all of them rather than
      // at a fixed place.
      for (const Text* text : popup->Owner().GetComponentsInChildren<Text>()) texts.push_back(text->GetText());
      EXPECT_THAT(texts, Contains(failure.text));
      popup->OnOkBtnClicked();
      EXPECT_EQ(LastFinishedBattleDataContainer::LastBattleLeaveReason, BattleLeaveReasonType::Error);
    }
    controller.Disconnect();
    FrameLoop::Run(0.3f);
  }
}
