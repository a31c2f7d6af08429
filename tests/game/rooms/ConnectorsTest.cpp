/*
 * Drives the real client from its menu into rooms and back, against the battle, social and main
 * servers of the test backend. The tests start a connector, cause trouble on a server or in the
 * client, and then wait for one of three outcomes: the battle, the menu or an error message.
 * `Connectors` starts the game and offers these waits. `Squads` adds two kinds of companions:
 * simulated members for a squad that the local player leads, and a leader whom he follows. Many
 * tests end by returning to the menu, since the next attempt has to start from there.
 */
#include "backend/progression/Progression.h"
#include "backend/rules/Documents.h"
#include "engine/scene/Template.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/connection/MatchmakerSignature.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/config/UnixTime.h"
#include "game/debug/BattleConsole.h"
#include "game/debug/SocialConsole.h"
#include "game/maps/settings/MapList.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/SocialRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/kits/UserKit.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/SettingRecords.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/discovery/RoomListManager.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/social/FriendsManager.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/lobby/LobbyOffers.h"
#include "game/ui/menu/progress/DailyRewardPopupV2.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "tests/game/rooms/MultiplayerTest.h"
#include "tests/game/rooms/SkipResults.h"

using namespace engine;
using namespace battle;
using namespace RoomConnectorsFactory;
using testing::HasSubstr;
using testing::StartsWith;
using View = LoadingBattleWindowV2::ViewState;

namespace {

// The real client in its menu.
class Connectors : public MultiplayerTest {
 protected:
  // `player` is initialised before this body runs, so the game has already started. That is why
  // today's bonus is noted twice: in the account on the server and in the client's own profile.
  Connectors() {
    // Only errors open popups: there are no offers, and today's bonus has been taken.
    LobbyOffers::OnOffersWanted.RemoveAll();
    player.seasons = {ClaimedDailyBonus()};
    ProfileParts::SetUserSeason(player.seasons.front());
    // Delays the other servers, so that the first one is chosen as the fastest.
    for (int index = 0; index < 3; ++index) Server(index).Server().Faults().delay = 0.02 * index;
  }

  // A battle object exists before it is ready, so both are asked.
  static bool IsInBattle() { return Controller().Battle() && Controller().Battle()->IsInit(); }
  static bool AwaitBattle(float seconds = 10) { return FrameLoop::RunUntil(&IsInBattle, seconds); }
  // Waits in order for the menu, for the end of the connection, and then checks that the player
  // counts as outside of battle. The result screens are skipped in every frame of the first wait,
  // since they would otherwise hold the player back.
  static bool AwaitMenu() {
    return FrameLoop::RunUntil([] { return SkipResults(), CustomSceneManager::IsCurrentSceneIsMenu(); }, 5) &&
           FrameLoop::RunUntil([] { return Controller().GetState() == PeerState::Disconnected; }, 2) &&
           !Controller().IsUserNowInBattle();
  }
  static BattleServerConnectionController& Controller() {
    return ConnectionManager::BattleServerConnectionController();
  }
  // Null while no loading window is open.
  static LoadingBattleWindowV2* Window() { return Scenes::FindComponent<LoadingBattleWindowV2>(); }
  // The client's own entry for a server. The tests expect it in the same order as `Server(index)`.
  // The access throws if the list is shorter.
  static ServerConfigPtr Listed(int index) { return ServerConfigManager::Instance().GetAllBattleServers().at(index); }

  // Null if there is no critical popup, or if it is not an error message.
  static GameErrorPopupV2* Error() {
    return dynamic_cast<GameErrorPopupV2*>(PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical));
  }
  // Waits for an error message and closes it. Returns its text.
  static std::string ReadError() {
    // Gives back a text instead of failing, so the caller's comparison shows what was expected in
    // its place.
    if (!FrameLoop::RunUntil([] { return Error() != nullptr; }, 30)) return "no error";
    // Copied before the click, because the click closes the popup that owns the text.
    const std::string text = Error()->Message();
    Error()->OnOkBtnClicked();
    return text;
  }
  // Calls `isAnswered` for each request of this kind to the first server. If it returns false, the server handles the
  // request as usual.
  void Intercept(OperationCode code, std::function<bool(ServerClient&)> isAnswered) {
    auto& serve = Server().Server().applications["BATTTLE"].onOperation;
    // The present handler is moved along as `usual` before it is replaced, so several
    // interceptions can lie on top of each other. Everything is captured by value, since the new
    // handler outlives this call.
    serve = [=, usual = serve](ServerClient& client, const OperationRequest& request) {
      if (OperationCode{request.code} != code || !isAnswered(client)) usual(client, request);
    };
  }

  backend::Account& player = StartGame();
};

// The local player and two others in a squad. The others follow the leader as their clients would.
class Squads : public Connectors {
 protected:
  // The order of the members matters: `social` is built with a reference to `events`, which
  // therefore has to exist first.
  struct Mate {
    Other& player;
    SquadEvents events;
    SocialListener social{PeerProtocol::Udp, events};
  };
  Mate& NewMate() {
    // Each mate lives on the heap, so the references held by the callbacks stay valid when the
    // vector grows.
    Mate& mate = *mates.emplace_back(new Mate{NewPlayer()});
    mate.player.SignIn();
    // The id arrives with the login. The friendship and the connection to the social server both
    // need it.
    FrameLoop::RunUntil([&] { return mate.player.UserID() != 0; });
    // Friendship is entered in both accounts before the mate goes online, so nobody has to ask and
    // accept.
    player.friends.push_back(mate.player.UserID());
    backend.accounts.Find(mate.player.UserID())->friends.push_back(player.Id());
    const JSON_SrvItem& server = backend.Servers(ServerNetworkType::Social)[0]->Item();
    mate.social.Connect(Format("{0}:{1}", server.h, server.udp), "Social",
                        Dictionary{{241, mate.player.UserID()}, {240, mate.player.SessionKey()}, {235, 100}});
    FrameLoop::OnInput.Add(&mate.social, [&mate] { mate.social.Service(); });
    // Does what a real client does when its squad is called to battle. The flag is read when the
    // call comes, so a test may change it after the mates have been made.
    mate.events.OnBattleSquadReadyEvent.Add(&mate.social, [this, &mate](const social::BattleSquadReadyEvent& ready) {
      if (matesFollow) mate.player.JoinSquad(ready.BattleSquadId);
    });
    FrameLoop::Run(0.2f);
    return mate;
  }
  Squad& Lead(Squad::LobbyType type) {
    ConnectionManager::SocialNetworkManager().SendOpCreateSquad({.Name = "Ann"}, type, kTeams, "Default");
    FrameLoop::Run(0.2f);
    // The squad exists only once the server has answered, so the short run before this line is
    // needed.
    Squad& squad = *SquadController::Instance().CurrentSquad();
    for (int i = 0; i < 2; ++i) {
      Mate& mate = NewMate();
      ConnectionManager::SocialNetworkManager().SendOpInviteToSquad(mate.player.UserID());
      // The invitation has to arrive before the mate answers it.
      FrameLoop::Run(0.2f);
      mate.social.OperationJoinSquad(squad.ID, {.Name = "Mate"});
    }
    FrameLoop::Run(0.2f);
    EXPECT_EQ(squad.Members().size(), 3u);
    return squad;
  }
  // Creates a squad on the battle server, where the leader's client is already connected. Returns the id with which
  // members join it.
  int MakeSquad(Mate& leader, std::vector<int> members) {
    // The search gives the leader his connection to the battle server. The request for the squad
    // then goes out on it.
    leader.player.Search(kTeams);
    AwaitBattles();
    // The caller names only the others. The leader signs the ticket and belongs to the team as
    // well.
    members.push_back(leader.player.UserID());
    // Never runs out, so tests may let as much time pass as they like before the members join.
    const backend::Ticket ticket{.until = std::numeric_limits<int>::max(), .team1 = members};
    leader.player.Send(MakeSquadRequest{
        .RoomSettings = {{ParameterKey::GameMode, kTeams}, {ParameterKey::Map, "Harbor"}},
        .Signature = backend.BattleTickets().Sign(leader.player.UserID(), OperationCode::MakeSquad, ticket)});
    return 2;  // the id of the new squad; the leader's search above has used 1
  }
  // Makes the local player a member of another player's squad. Returns the leader.
  Mate& Follow() {
    Mate& leader = NewMate();
    // The leader must not answer his own call here, since the tests send it by hand.
    matesFollow = false;
    // Attached before the squad is created, because the id comes with the answer to that request.
    leader.events.OnSquadCreatedOpDone.Add(&leader.social, [&](const social::OperationSquadResponse& made, auto) {
      leader.social.OperationInvite2Squad(player.Id(), "Bob", "");
      // Joins in the fifth frame, after the invitation has had time to arrive. The counter goes on
      // rising, so the request is sent once. The id is copied, as the answer is gone by then.
      FrameLoop::OnInput.Add(this, [id = made.SquadID, frames = 0]() mutable {
        if (++frames == 5) ConnectionManager::SocialNetworkManager().SendOpJoinSquad(id, {.Name = "Ann"});
      });
    });
    leader.social.OperationCreateSquad({.Name = "Bob"}, Squad::LobbyType::Open, kTeams, "Default");
    FrameLoop::Run(0.5f);
    EXPECT_TRUE(SquadController::Instance().CurrentSquad());
    return leader;
  }

  std::vector<std::unique_ptr<Mate>> mates;
  // If false, mates ignore the call to battle. It applies to all of them and may be switched at
  // any moment.
  bool matesFollow = true;
};

}  // namespace

// --- matchmaking

TEST_F(Connectors, ALonePlayerIsInARoomWithinSecondsAndLeavesByTheBackKey) {
  ASSERT_TRUE(FastJoinRoom(kTeams));
  std::vector<View> views;
  // Notes a state of the window only when it differs from the last one, so `views` becomes the
  // order in which the player saw them. The window may not exist yet in the first frames.
  ASSERT_TRUE(FrameLoop::RunUntil(
      [&] {
        if (Window() && (views.empty() || views.back() != Window()->CurrentViewState())) {
          views.push_back(Window()->CurrentViewState());
        }
        return IsInBattle();
      },
      4));
  // Both states must have been shown. Others in between are allowed.
  EXPECT_THAT(views, testing::IsSupersetOf({View::Searching, View::WaitingPlayers}));
  EXPECT_EQ(Scenes::Active().name, "Harbor");
  EXPECT_EQ(Controller().Battle()->WorldState(), WorldStateType::Play);
  ASSERT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  EXPECT_EQ(PopupManagerV2::Instance().TopPopup()->CurrentType(), PopupType::RespawnPopup);

  Controller().LeaveRoomByUser();
  EXPECT_TRUE(AwaitMenu());
  FrameLoop::Run(0.2f);
  EXPECT_TRUE(Rooms().All().empty());
  // Somebody who leaves by his own wish is not asked whether he wants to return, unlike a player
  // who has lost his connection.
  EXPECT_FALSE(PopupManagerV2::Instance().IsContained(PopupType::PromptPopup));
}

TEST_F(Connectors, GrenadesBoughtAgainOnTheRespawnScreenAreInTheNextLife) {
  constexpr int kFlash = 3;
  player.info.vcur = 100'000;
  // The account was changed on the server's side only. The client has to load it again before it
  // knows of the change.
  GMNetworkManager::Instance().ReloadProfile();
  FrameLoop::Run(15);
  // The player has used up all flashbangs in his last battle. The change of another slot then sends the servers a kit
  // without flashbangs.
  backend.gameLogic.Save(player, {.UsedGrenades = gamelogic::UserSaveData::UsedItems{{kFlash, 10}}});
  FrameLoop::Run(0.2f);
  LocalGrenadeSlot& slots = LocalUser::KitsCtrl().SelectedKit()->GrenadeSlot;
  // The change of this slot makes the client send its kit. The slot also stays empty until the
  // end, where it shows as a 0.
  slots.Unset(GrenadeSlotType::Explosive);
  FastJoinRoom(kTeams);
  ASSERT_TRUE(AwaitBattle());

  // Bought when the battle has already begun, so the battle server must learn of the new kit in
  // the middle of the game.
  ShopManager::Instance().BuyGrenade(*slots[GrenadeSlotType::Tactical], DurationType::DAY);
  FrameLoop::Run(2);
  const auto& fighters = Rooms().All().begin()->second->GetFight().Fighters();
  // Looks up the fighter by the id of his account, because the server's side does not know which
  // player is the local one.
  const auto his = std::ranges::find(fighters, LocalUser::UserID(), &backend::Fighter::UserID);
  // Only the middle slot is filled. The kit that the server first received had no flashbang there.
  EXPECT_THAT(his->dossier.ownedGear.kits.at(1).grenades, testing::ElementsAre(0, kFlash, 0));
}

TEST_F(Connectors, TenAreMatchedIntoOneBattle) {
  FastJoinRoom(kTeams);
  // Nine others and the local player make the ten that fill a room.
  Search(9);
  ASSERT_TRUE(AwaitBattle(2));  // a full room starts at once
  AwaitBattles();
  ASSERT_EQ(Rooms().All().size(), 1u);
  EXPECT_EQ(Controller().Battle()->BattlePlayers().size(), 10u);

  std::string heard;
  // The message names its sender by his number in the battle. It is translated to the account's
  // id, which the test can compare.
  Controller().OnChatMessageEvent.Add(this, [&](uint8_t sender, const std::string& text, uint8_t, uint8_t) {
    heard += Format("{0} {1};", Controller().Battle()->GetPlayer(sender)->UserID(), text);
  });
  others[3]->Chat("hi");
  others[4]->Leave();
  FrameLoop::Run(0.2f);
  // The whole text is compared, so a message that arrived twice would be noticed.
  EXPECT_EQ(heard, Format("{0} hi;", others[3]->UserID()));
  EXPECT_EQ(Controller().Battle()->BattlePlayers().size(), 9u);

  // Written straight into the server's fight. The client has to learn of the end and find its way
  // to the menu past the results.
  RoomOf(*others[0]).GetFight().teamScores[BattleTeam::Terror] = 30'000;
  EXPECT_TRUE(AwaitMenu());
  EXPECT_EQ(LastFinishedBattleDataContainer::LastBattleLeaveReason, BattleLeaveReasonType::EndOfBattle);
}

TEST_F(Connectors, ASearchCanBeCancelledAtEveryMoment) {
  // With the delay, connecting and searching take many frames, so the moment of cancelling can
  // fall into each of these phases.
  Server().Server().Faults().delay = 0.02;
  int cancelled = 0;
  // Cancels after 1, 4, 7 and so on frames. The loop has no limit of its own and ends when a room
  // is found before the click.
  for (int frames = 1;; frames += 3) {
    SCOPED_TRACE(frames);
    FastJoinRoom(kTeams);
    for (int frame = 0; frame < frames; ++frame) FrameLoop::Step();
    Window()->OnBackBtnClicked();
    FrameLoop::Run(1);
    // The player cancelled too late: a room had already been found, and he joins it.
    if (Controller().IsUserNowInBattle()) break;
    ASSERT_TRUE(AwaitMenu());
    // A cancelled search must leave nothing on the server either, or others would wait for a
    // player who does not come.
    ASSERT_TRUE(Rooms().All().empty());
    ASSERT_FALSE(Error());
    ++cancelled;
  }
  // Eleven cancelled searches reach at least to frame 31, so the test did not stop at the very
  // first steps.
  EXPECT_GT(cancelled, 10);
  EXPECT_TRUE(AwaitBattle());
}

TEST_F(Connectors, TheNextServerIsTaken) {
  // Each obstacle blocks the first two servers, so the third is the only way out: they are full,
  // or closed, or one is stopped and the other no longer answers.
  const std::function<void()> obstacles[] = {[&] { Settings(0).maxPlayers = Settings(1).maxPlayers = 0; },
                                             [&] { Settings(0).isOpen = Settings(1).isOpen = false; },
                                             [&] {
                                               Server(0).isRunning.Set(false);
                                               Server(1).Server().Faults().isCut = true;
                                             }};
  for (const auto& obstruct : obstacles) {
    SCOPED_TRACE(&obstruct - obstacles);
    // Takes back the first two obstacles only. Stopping and cutting a server are not undone by
    // this, so that obstacle has to stay the last one.
    Settings(0) = Settings(1) = {};
    obstruct();
    FastJoinRoom(kTeams);
    ASSERT_TRUE(AwaitBattle());
    EXPECT_EQ(Controller().CurrentServerInfo, Listed(2));
    EXPECT_FALSE(Error());
    Controller().LeaveRoomByUser();
    ASSERT_TRUE(AwaitMenu());
  }
}

TEST_F(Connectors, ASearchOutlastsTheLossOfTheLoginsServer) {
  const auto setRunning = [&](bool isRunning) {
    for (backend::RealtimeServer* server : backend.Servers(ServerNetworkType::GameLogic)) {
      server->isRunning.Set(isRunning);
    }
  };
  setRunning(false);
  // The search must begin after the client has noticed the loss. Before that it could still use
  // the old connection.
  ASSERT_TRUE(FrameLoop::RunUntil([] { return !GMNetworkManager::Instance().Connected(); }, 10));
  FastJoinRoom(kTeams);
  FrameLoop::Run(2);
  // After two seconds without the main server the client keeps waiting and does not complain.
  EXPECT_FALSE(Error());
  setRunning(true);
  // Allows more time than usual, since the client first has to find its way back to the main
  // server.
  EXPECT_TRUE(AwaitBattle(20));
}

TEST_F(Connectors, AServerThatVanishesAfterItsPingIsReplaced) {
  // The number rises with the client's connections, so the difference tells how many it has opened
  // since here.
  const int connections = BattleLifecycle::ID;
  const auto awaitConnection = [&](int number, PeerState state) {
    return FrameLoop::RunUntil(
        [&] { return BattleLifecycle::ID == connections + number && Controller().GetState() == state; }, 30);
  };
  // The first server stops before the client connects to it, and the second one during the search.
  MatchmakerSignature::Instance().OnReadySignature.Add(
      this, [&](int, const std::string&) { Server(0).isRunning.Set(false); });
  FastJoinRoom(kTeams);
  // The first connection goes to the stopped server and fails. The second one reaches the next
  // server.
  ASSERT_TRUE(awaitConnection(2, PeerState::Connected));
  // Lets the search begin on the second server before its line is cut.
  FrameLoop::Run(0.2f);
  Server(1).Server().Faults().isCut = true;
  // A cut line gives no notice. The client has to conclude from the silence that the server is
  // gone, which takes longer.
  ASSERT_TRUE(AwaitBattle(60));
  EXPECT_EQ(Controller().CurrentServerInfo, Listed(2));
  EXPECT_FALSE(Error());

  // After the player has joined the room, a lost connection is reported as an error.
  Server(2).DropClients();
  EXPECT_NE(ReadError(), "no error");
}

TEST_F(Connectors, AConfigurationThatIsEmptyOrDamagedHoldsNobodyUp) {
  // The first attempt gets a value that is no configuration. The exchange in the answer leaves the
  // dictionary empty, so the second attempt gets nothing at all.
  Dictionary config{{ParameterKey::SimulationConfig, "none"}};
  Intercept(OperationCode::ServerConfig, [&](ServerClient& client) {
    client.Send(OperationResponse{.code = 99, .parameters = std::exchange(config, {})});
    // Keeps the server from sending its real configuration after the bad one.
    return true;
  });
  for (int attempt = 0; attempt < 2; ++attempt) {
    FastJoinRoom(kTeams);
    ASSERT_TRUE(AwaitBattle()) << attempt;
    Controller().LeaveRoomByUser();
    ASSERT_TRUE(AwaitMenu());
  }
}

TEST_F(Connectors, WaitsWhileAllServersAreFull) {
  for (int index = 0; index < 3; ++index) Settings(index).maxPlayers = 0;
  const int connections = BattleLifecycle::ID;
  FastJoinRoom(kTeams);
  FrameLoop::Run(10);
  // Fewer than 30 connections in ten seconds: the client asks again, but less than three times a
  // second.
  EXPECT_LT(BattleLifecycle::ID - connections, 30);
  // One place becomes free, and the search that is still running must find it without being
  // started again.
  Settings(0).maxPlayers = 1;
  EXPECT_TRUE(AwaitBattle());
}

TEST_F(Connectors, ARefusedSignatureIsDroppedAndAskedForOnceMore) {
  // The client's clock is behind, so an expired signature looks valid.
  MatchmakerSignature::Instance().GetSignature(kTeams, 0);
  FrameLoop::Run(0.5f);
  // The signature is now 301 seconds old. The clock of the client is set back by 300, so to the
  // client it seems about one second old, and it uses it again.
  Pass(301);
  UnixTime::TimeDifferenceWithPHP = -300;
  int searches = 0;
  bool refusesAll = false;
  // Counts the searches and otherwise leaves them to the server, until `refusesAll` is set.
  Intercept(OperationCode::MatchMaker, [&](ServerClient& client) {
    ++searches;
    if (refusesAll) client.Send(OperationResponse{234, static_cast<int16_t>(ReturnCode::SignatureInvalid)});
    return refusesAll;
  });
  FastJoinRoom(kTeams);
  EXPECT_TRUE(AwaitBattle());
  // The first search fails with the old signature and the second succeeds with a new one. The
  // exchange sets the counter back for the next part.
  EXPECT_EQ(std::exchange(searches, 0), 2);

  refusesAll = true;
  FastJoinRoom(kTeams);
  EXPECT_EQ(ReadError(), "Cant join room. ReturnCode=SignatureInvalid. ");
  // The client asks for a new signature once. If that is refused as well, it gives up and tells
  // the player, instead of trying for ever.
  EXPECT_EQ(searches, 2);
  EXPECT_TRUE(AwaitMenu());
}

TEST_F(Connectors, TheSignatureOfACancelledSearchDoesNotServeTheNext) {
  // Slow enough that the answer to the first request is still on its way when the player starts a
  // search for another mode.
  backend.faults.roundTripSeconds.Set(1.5f);
  MatchmakerSignature::Instance().GetSignature(GameModeType::DEATHMATCH, 0);
  FrameLoop::Run(0.1f);
  // Without the delays the search gets ahead quickly, while the old signature has not arrived yet.
  for (int index = 0; index < 3; ++index) Server(index).Server().Faults().delay = 0;
  FastJoinRoom(kTeams);
  ASSERT_TRUE(AwaitBattle());
  // The room has the mode that was asked for last. The late signature for the other mode was not
  // used.
  EXPECT_EQ(Controller().CurrentResponsedRoom()->GameMode, kTeams);
}

TEST_F(Connectors, ARoomStateBeforeTheRoomIsNoRoom) {
  Intercept(OperationCode::MatchMaker, [](ServerClient& client) {
    // Sent ahead of the answer to the search. The client must not take this state for a room that
    // it has joined. Returning false lets the real search go on.
    client.Send(MessageOf(RoomStateUpdatedEvent{RoomState::Play}));
    return false;
  });
  FastJoinRoom(kTeams);
  EXPECT_TRUE(AwaitBattle());
}

TEST_F(Connectors, EveryFailureIsToldAndLeadsToTheMenu) {
  // Kept to restore the list of maps, which one of the failures replaces.
  const JSON_MAPS maps = FromJson<JSON_MAPS>(backend::DocumentText("CRCD3"));
  const auto cut = [&] { Server().DropClients(); };
  // A failure waits for its moment (`when`), breaks something (`fail`), and expects a message that
  // contains `text`.
  const struct {
    const char* name;
    std::function<bool()> when;
    std::function<void()> fail;
    const char* text;
  } failures[] = {
      {"no signature", [] { return true; }, [&] { backend.faults.dropRequests.Set(100); },
       "main server cannot be reached"},
      {"unknown map", [] { return true; },
       [] { MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(R"({"d":[{"n":"a"}]})")); },
       "ReturnCode=MapNotAllowed. Unknown map Harbor"},
      {"all lost while searching", [] { return Controller().IsConnected(); },
       [&] {
         for (int index = 0; index < 3; ++index) Server(index).isRunning.Set(false);
       },
       "battle server"},
      {"lost while waiting", [] { return Controller().IsUserNowInBattle(); }, cut, "battle server"},
      {"lost while the map loads", [] { return Controller().CurrentRoomState() == RoomState::Play; },
       [&] {
         // The controller is stepped by hand, so that it can meet the loss at once, before the map
         // has been loaded. Only when the scene is there does the test look for the message.
         cut();
         Controller().OnPhysicsStep();
         ASSERT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "Harbor"; }));
       },
       "connection to the battle was lost"},
  };
  for (const auto& failure : failures) {
    SCOPED_TRACE(failure.name);
    FastJoinRoom(kTeams);
    ASSERT_TRUE(FrameLoop::RunUntil(failure.when));
    failure.fail();
    EXPECT_THAT(ReadError(), HasSubstr(failure.text));
    ASSERT_TRUE(AwaitMenu());
    // One failure gives one message. A second one would wait behind the first.
    EXPECT_FALSE(Error());
    // Undoes whatever this failure has done. All of it is restored each time, so the order of the
    // table does not matter.
    backend.faults.dropRequests.Set(0);
    MapList::Instance().InitBaseList(maps);
    for (int index = 0; index < 3; ++index) Server(index).isRunning.Set(true);
  }
}

TEST_F(Connectors, NobodyGoesWithoutAMainWeapon) {
  // Replaces the kit by one without any weapon.
  LocalUser::KitsCtrl().SetKit(1, std::make_unique<UserKit>(1, Loadout{}));
  // Refused on the spot: the connector returns false, and the second that follows shows that
  // nothing starts later either.
  EXPECT_FALSE(FastJoinRoom(kTeams));
  EXPECT_THAT(ReadError(), HasSubstr("kit 1"));
  FrameLoop::Run(1);
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
  const PopupInfoV2* const popup = PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Low);
  EXPECT_TRUE(!popup || dynamic_cast<const DailyRewardPopupV2*>(popup));  // the lobby's usual popup
}

// --- creating a room, and joining one from the list

TEST_F(Connectors, MakesARoomAndFindsOthersInTheList) {
  // Refused, because the player does not have the right to create rooms yet.
  MatchMakerDevCreateRoom({.GameMode = kTeams});
  EXPECT_THAT(ReadError(), HasSubstr("main server"));
  ASSERT_TRUE(AwaitMenu());
  // Gives the account the right that was missing in the first attempt. The same call then leads to
  // a room.
  ASSERT_TRUE(Console::Run(Format("BackendDeveloper = {0}", player.Id())));
  MatchMakerDevCreateRoom({.GameMode = kTeams, .MaxPlayers = 4, .DBG_WorldType = 2, .DBG_TimeLimit = 5});
  ASSERT_TRUE(AwaitBattle());
  FrameLoop::Run(0.2f);
  EXPECT_EQ(Controller().CurrentResponsedRoom()->TimeLimit, 5);
  // The room was made for four, but only one person is in it. The server has filled the other
  // places.
  EXPECT_EQ(Controller().Battle()->BattlePlayers().size(), 4u);
  // Opens a room on the second server, so the list has to put together the rooms of several
  // servers: 1 + 1 = 2.
  Search(1, 1);
  AwaitBattles();
  ConnectionManager::BattleServersManager().UpdateServerRooms(true);
  FrameLoop::Run(2);
  const RoomListManager& list = RoomListManager::Instance();
  EXPECT_EQ(list.GetTotalRoomsCount(), 2);
  Controller().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  FrameLoop::Run(0.2f);
  ASSERT_EQ(list.GetTotalRoomsCount(), 1);

  // The copy of the pointer is kept on purpose. It is used again below, when the room no longer
  // exists.
  const ResponseRoomPtr listed = list.GetAvailToJoinRooms(kTeams, "").at(0).Rooms.at(0);
  JoinRoom(*listed);
  ASSERT_TRUE(AwaitBattle());
  EXPECT_EQ(others[0]->Room().fighters.size(), 2u);

  others[0]->Leave();
  Controller().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  // The entry is out of date, because both players have left the room. The player gets the
  // server's answer as a message and lands in the menu.
  JoinRoom(*listed);
  EXPECT_EQ(ReadError(), "ReturnCode=RoomNotFound");
  EXPECT_TRUE(AwaitMenu());
}

// --- spectators

TEST_F(Connectors, ASpectatorFindsAPlayerOnTheThirdServer) {
  // One of the servers to be asked gives no answer. The search must go past it and still reach the
  // third.
  Server(1).isRunning.Set(false);
  Other& bob = NewPlayer();
  bob.SignIn();
  FrameLoop::Run(0.2f);
  // Bob is signed in but in no room yet, so there is nothing to be found at first.
  FindUsersRoomOnAnyServerAndJoinAsSpectator(bob.UserID());
  FrameLoop::Run(8);
  // After eight seconds without a result the search is still going on. A player who is not in
  // battle yet is no error.
  EXPECT_FALSE(Error());
  EXPECT_EQ(Window()->CurrentViewState(), View::Searching);

  bob.Search(kTeams, 2);
  ASSERT_TRUE(AwaitBattle());
  EXPECT_TRUE(Controller().CurrentResponsedRoom()->IsSpectator);
  EXPECT_EQ(Controller().Battle()->BattlePlayers().back()->UserID(), bob.UserID());
  EXPECT_EQ(MoveControllerForSpectator::UsersIDToFollowFromStart, bob.UserID());
  // The server's room counts Bob alone. A spectator takes no seat.
  EXPECT_EQ(RoomOf(bob, 2).CountPlayers(), 1);

  // When the last player has left, the spectator returns to the menu.
  bob.Leave();
  EXPECT_TRUE(AwaitMenu());
}

TEST_F(Connectors, ASpectatorWhoFailsOrCancelsLeavesNoConnection) {
  Search(1);
  AwaitBattles();
  // Without a server there is nothing to connect to, so the call fails at once.
  EXPECT_FALSE(JoinRoomAsSpectator(nullptr, 1));

  // The player is on the first server, but only the second one is asked. Unlike the search on all
  // servers, this one ends with an error.
  FindUsersRoomAndJoinItAsSpectator(Listed(1), others[0]->UserID());
  EXPECT_THAT(ReadError(), StartsWith("Cant get users room id!"));
  ASSERT_TRUE(AwaitMenu());

  JoinRoomAsSpectator(Listed(0), others[0]->Room().properties.RoomID);
  // Cancels as soon as the connection has begun. `AwaitMenu` then also checks that it has been
  // closed again.
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Controller().GetState() != PeerState::Disconnected; }));
  Window()->OnBackBtnClicked();
  ASSERT_TRUE(AwaitMenu());

  JoinRoomAsSpectator(Listed(0), others[0]->Room().properties.RoomID);
  EXPECT_TRUE(AwaitBattle());

  // Without the right to watch battles, the search ends with an error.
  Settings().checksRights = true;
  Controller().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  FindUsersRoomOnAnyServerAndJoinAsSpectator(others[0]->UserID());
  EXPECT_THAT(ReadError(), StartsWith("Cant get users room id!"));
  ASSERT_TRUE(AwaitMenu());

  // Leaves the client without a battle server. From here on `Listed` cannot be used, as it would
  // find no entry.
  ServerConfigManager::Instance().Update({}, "eu");
  FindUsersRoomOnAnyServerAndJoinAsSpectator(5);
  EXPECT_EQ(ReadError(), "The battle servers cannot be reached at the moment.");
  EXPECT_TRUE(AwaitMenu());
}

// --- returning to a battle

TEST_F(Connectors, APlayerWhoLosesHisConnectionIsOfferedHisPlace) {
  FastJoinRoom(kTeams);
  Search(2);
  ASSERT_TRUE(AwaitBattle());
  // Noted to prove after each return that the player has his old fighter again.
  const uint8_t actor = Controller().Battle()->LocalPlayer()->ActorID();
  // The offer appears in the menu only, so the way there comes first. A failed ASSERT leaves just
  // this lambda, not the test.
  const auto acceptOffer = [] {
    ASSERT_TRUE(AwaitMenu());
    ASSERT_TRUE(FrameLoop::RunUntil([] { return Scenes::FindComponent<PromptPopupV2>() != nullptr; }, 5));
    Scenes::FindComponent<PromptPopupV2>()->OnYesBtnClicked();
  };
  const auto loseAndReturn = [&] {
    // Picks the local player's connection by his account, so that the two others stay and keep the
    // room alive.
    for (ServerClient* client : Server().Server().Clients("BATTTLE")) {
      if (client->Authentication()->Get<int>(ParameterKey::AuthID) == player.Id()) client->Disconnect();
    }
    EXPECT_THAT(ReadError(), HasSubstr("was lost"));
    acceptOffer();
  };
  // Static, so that the lambda below can reach it without a capture and it remains valid if the
  // step is kept after the test.
  static int greetings = 0;
  PreHomeSteps::Add(PreHomeStep::DailyBonuses, [] { return ++greetings, PreHomeSteps::UntilClosed(nullptr); });
  loseAndReturn();
  ASSERT_TRUE(AwaitBattle());
  EXPECT_EQ(greetings, 0) << "they would have gone with the menu, unseen";
  EXPECT_EQ(Controller().Battle()->LocalPlayer()->ActorID(), actor);
  // The local player and two others. His return has not added a fourth.
  EXPECT_EQ(Controller().Battle()->BattlePlayers().size(), 3u);

  // The connection breaks again on the way back, so the player is offered his place once more.
  bool hasBroken = false;
  Intercept(OperationCode::Reconnect, [&](ServerClient& client) {
    // The first request finds false, turns it to true and is cut off. The later ones find true and
    // go to the server.
    if (std::exchange(hasBroken, true)) return false;
    client.Disconnect();
    return true;
  });
  loseAndReturn();
  // `loseAndReturn` has already read the first message and accepted the offer. This is the message
  // about the second loss.
  EXPECT_THAT(ReadError(), HasSubstr("was lost"));
  acceptOffer();
  ASSERT_TRUE(AwaitBattle());
  EXPECT_EQ(Controller().Battle()->LocalPlayer()->ActorID(), actor);

  // The player's place has expired, so the popup closes.
  Settings().returnMSec = 0;
  loseAndReturn();
  // Waits for the message without `ReadError`, which would click it away. Here nobody clicks.
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Error() != nullptr; }, 5));
  EXPECT_EQ(Error()->Message(), "You can no longer return to this battle.");
  FrameLoop::Run(5);
  EXPECT_TRUE(AwaitMenu());
  EXPECT_FALSE(ReconnectToRoom(99, 1));
}

// --- squads

TEST_F(Squads, ThreeEndInOneRoomAndOneTeam) {
  Squad& squad = Lead(Squad::LobbyType::Open);
  Search(8);  // eight players search, so their room has no place for three more
  ASSERT_TRUE(FindSquadRoom(&squad));
  ASSERT_TRUE(AwaitBattle());
  AwaitBattles();
  const backend::Room& room = RoomOf(mates[0]->player);
  EXPECT_EQ(room.Properties().RoomID, Controller().CurrentResponsedRoom()->RoomID);
  // Compares the addresses, so it must be the same room and not just one with equal properties.
  EXPECT_EQ(&room, &RoomOf(mates[1]->player));
  EXPECT_EQ(room.CountPlayers(BattleTeam::Swat), 3);
  // The eight searchers and the three of the squad are all on this server, in two rooms since
  // eleven do not fit into one.
  EXPECT_EQ(Rooms().CountPlayers(), 11);
}

TEST_F(Squads, APrivateOneHasARoomOfItsOwnAndDoesNotWaitForEver) {
  Squad& squad = Lead(Squad::LobbyType::Private);
  // The local player goes to team 2 and both mates to team 1, which makes it a game among
  // themselves.
  for (const auto& member : squad.Members()) {
    ConnectionManager::SocialNetworkManager().SendOpChangeSquadMemberTeam(member->UserID,
                                                                          member->UserID == player.Id() ? 2 : 1);
  }
  // This mate does not hear the call and stays away. The battle has to begin without him.
  mates[1]->events.OnBattleSquadReadyEvent.RemoveAll();
  FrameLoop::Run(0.2f);
  FindSquadRoom(&squad);
  // Longer than usual, because the server first waits a while for the missing member.
  ASSERT_TRUE(AwaitBattle(25));
  // A stranger searches while the private room has free places. The count below shows that he was
  // not put there.
  Search(1);
  AwaitBattles();
  const auto& participants = Controller().Battle()->BattlePlayers();
  ASSERT_EQ(participants.size(), 2u);
  for (const auto& participant : participants) {
    // Team 2 of the squad becomes Terror and team 1 becomes Swat.
    EXPECT_EQ(participant->Team(), participant->UserID() == player.Id() ? BattleTeam::Terror : BattleTeam::Swat);
  }
}

TEST_F(Squads, ACustomGameDoesNotBeginWithoutOpponents) {
  Squad& squad = Lead(Squad::LobbyType::Private);
  for (const auto& member : squad.Members()) {
    ConnectionManager::SocialNetworkManager().SendOpChangeSquadMemberTeam(member->UserID,
                                                                          member->UserID == player.Id() ? 2 : 1);
  }
  // Neither mate comes, so the side against the local player stays empty. Compare the test above,
  // where one opponent is enough.
  matesFollow = false;
  // Shortens the server's wait for the members to one second.
  Settings().squadWaitMSec = 1000;
  FrameLoop::Run(0.2f);
  EXPECT_TRUE(FindSquadRoom(&squad));
  EXPECT_EQ(ReadError(), "Your opponents have not come. Ask them whether they are ready, and start again.");
  EXPECT_TRUE(AwaitMenu());
  EXPECT_TRUE(Rooms().All().empty());
  // Only the attempt has failed. The squad itself remains, so the player can start again as the
  // message tells him.
  EXPECT_TRUE(SquadController::Instance().CurrentSquad());
}

TEST_F(Squads, TheLeaderIsToldWhyHeCannotStart) {
  Squad& squad = Lead(Squad::LobbyType::Open);
  // The client still lists a member who has already left the squad on the server.
  squad.AddMember({.UserId = 777, .Name = "Stranger"});
  // Returns true although nothing comes of it: the client sees no obstacle, and the refusal
  // arrives later as a message.
  EXPECT_TRUE(FindSquadRoom(&squad));
  EXPECT_EQ(ReadError(), "Somebody has left the squad. Look who is there, and start again.");
  FrameLoop::Run(0.5f);
  EXPECT_FALSE(PopupManagerV2::Instance().HaveAnyOpenedPopup());
  // Puts the client's list in order again, or the cases below would fail for this reason too.
  squad.RemoveMember(777);

  squad.MyRoomSettings.SetGameMode(GameModeType::ZOMBIE);
  FindSquadRoom(&squad);
  EXPECT_EQ(ReadError(), "MapNotAllowed");
  ASSERT_TRUE(AwaitMenu());

  squad.MyRoomSettings.SetGameMode(kTeams);
  for (int index = 0; index < 3; ++index) Settings(index).maxPlayers = 0;
  FindSquadRoom(&squad);
  EXPECT_EQ(ReadError(), "The battle server takes no more players at the moment.");
  ASSERT_TRUE(AwaitMenu());

  const int mate = mates[0]->player.UserID();
  // The friendship is removed from both accounts and made anew by request and consent, so this
  // time it goes through the social server.
  player.friends.clear();
  backend.accounts.Find(mate)->friends.clear();
  ConnectionManager::SocialNetworkManager().SendOpAddFriendRequest(mate);
  FrameLoop::Run(0.2f);
  mates[0]->social.OperationAcceptFriendRequest(player.Id());
  mates[0]->social.OperationChangeState(5, 1);
  FrameLoop::Run(0.2f);
  // Returns false, unlike the cases above. The client already knows that a member is busy and does
  // not ask a server.
  EXPECT_FALSE(FindSquadRoom(&squad));
  EXPECT_EQ(ReadError(), Format("Player{0} is still in a battle.", mate));
}

TEST_F(Squads, NobodyIsLedIntoAModeAboveHisLevel) {
  Squad& squad = Lead(Squad::LobbyType::Open);
  player.info.lvl = 30;
  // The level is set in the account and in the client, so that the leader himself is no obstacle.
  LocalUser::SetLevel(30);
  squad.MyRoomSettings.SetGameMode(GameModeType::DEATHMATCH);
  backend::Account& novice = *backend.accounts.Find(mates[1]->player.UserID());
  // Sends both mates into a battle and back, and changes their levels in between. The first state
  // is the one that counts as being in battle in the test above, so the members come back with new
  // data.
  const auto returnAtLevel = [&](int level) {
    for (const auto& mate : mates) {
      mate->social.OperationChangeState(5, 1);
      backend::Account& account = *backend.accounts.Find(mate->player.UserID());
      // Only the second mate gets the level in question. The other one has 30 and cannot be the
      // cause of a refusal.
      account.info.lvl = mate == mates[1] ? level : 30;
      backend.accounts.Store(account);
      mate->social.OperationChangeState(0, 0);
    }
    FrameLoop::Run(0.2f);
  };
  // Nine is one level too few and ten is just enough, so the two calls test both sides of the
  // limit.
  returnAtLevel(9);
  EXPECT_FALSE(FindSquadRoom(&squad));
  EXPECT_EQ(ReadError(), Format("{0} needs level 10 to play this.", novice.info.un));
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());

  returnAtLevel(10);
  EXPECT_TRUE(FindSquadRoom(&squad));
  EXPECT_TRUE(AwaitBattle());
}

TEST_F(Squads, EachMemberIsSeenAsHeIsNow) {
  const Squad& squad = Lead(Squad::LobbyType::Open);
  // Tests the local player and a mate, because the client might keep its own entry in another way
  // than those of others.
  for (const int user : {player.Id(), mates[0]->player.UserID()}) {
    backend::Account& changed = *backend.accounts.Find(user);
    changed.info.un = Format("Owl{0}", user);
    changed.profile.cid = 3;
    backend.accounts.Store(changed);
    // The client asks for nothing here. The change has to reach its squad by itself.
    FrameLoop::Run(0.2f);
    EXPECT_EQ(Ref(squad.FindMember(user))->Name, changed.info.un);
    EXPECT_EQ(Ref(squad.FindMember(user))->CardID, 3);
  }
}

TEST_F(Squads, AMemberFollowsHisLeaderButOnlyToTheLoginsServers) {
  Mate& leader = Follow();
  const int squad = MakeSquad(leader, {player.Id()});

  engine::Server trap;
  // The access alone creates the application, so a client that came here would find something to
  // connect to.
  trap.applications["BATTTLE"];
  trap.ListenInProcess("trap.inproc:5055");
  const auto call = [&](int serverId, int battleSquad) {
    // Names a server by its id but gives the address of the trap. A client that believed the
    // address would turn up there.
    const JSON_SrvItem named{.i = serverId, .t = 2, .h = "trap.inproc", .udp = 5055};
    leader.social.OperationSquadReady(ToJson(named), battleSquad, {});
    FrameLoop::Run(0.3f);
    EXPECT_TRUE(trap.IsEmpty());
  };
  // No server of the client's list has this id, so the call must be ignored, without a message or
  // a change of scene.
  call(99, squad);
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());

  // The id is known but the squad is not. The refusal comes from the real server, which shows that
  // the client took the address from its own list.
  call(Listed(0)->ID, 55);
  EXPECT_EQ(ReadError(), "Your squad is in battle already, or its leader has ended the search.");
  ASSERT_TRUE(AwaitMenu());

  call(Listed(0)->ID, squad);
  ASSERT_TRUE(AwaitBattle());
  // The leader and the local player.
  EXPECT_EQ(Controller().Battle()->BattlePlayers().size(), 2u);

  // A call to another battle does not end the current one.
  call(Listed(0)->ID, 55);
  EXPECT_TRUE(Controller().Battle());

  // If the battle is over, the member follows after its end has been shown.
  RoomOf(leader.player).GetFight().teamScores[BattleTeam::Terror] = 30'000;
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Controller().Battle()->WorldState() == WorldStateType::Finish; }, 5));
  // The battle is decided but still on the screen. The call must be remembered and not acted on
  // yet.
  call(Listed(0)->ID, 55);
  ASSERT_TRUE(Controller().Battle());
  ASSERT_TRUE(FrameLoop::RunUntil([] { return SkipResults(), !Controller().Battle(); }, 10));
  // The message proves that the remembered call was followed after the results, since squad 55
  // does not exist.
  EXPECT_EQ(ReadError(), "Your squad is in battle already, or its leader has ended the search.");
}

TEST_F(Squads, NobodyFightsWhatHisLeaderHasCalledOff) {
  Mate& leader = Follow();
  // An id that belongs to nobody in this test. The squad goes on waiting for this member, so the
  // battle does not begin before the leader leaves.
  constexpr int kLate = 777;
  const int squad = MakeSquad(leader, {player.Id(), kLate});
  leader.social.OperationSquadReady(Listed(0)->GetServerDescriptionJson(), squad, {});
  // The local player has followed the call by now and waits in the squad on the battle server.
  FrameLoop::Run(2);
  leader.player.Leave();
  EXPECT_EQ(ReadError(), "Your squad is in battle already, or its leader has ended the search.");
  EXPECT_TRUE(AwaitMenu());
}

// --- the testers' console

TEST_F(Squads, TheConsoleLeadsIntoEveryKindOfRoom) {
  SceneObject& tools = SceneObject::Create("Tools");
  // Every way below loads the scene of a battle and then the menu. The console commands must
  // survive these changes.
  SceneObject::KeepAcrossScenes(tools);
  tools.AddComponent<BattleConsole>();
  tools.AddComponent<SocialConsole>();
  // Choosing a room and making one need this right.
  player.rights.cm = 1;
  // Provides the room and the player that the first three ways look for, on the second server.
  Search(1, 1);
  AwaitBattles();
  ASSERT_TRUE(Console::Run(Format("WatchedUser = {0}", others[0]->UserID())));
  ASSERT_TRUE(Console::Run("RoomPlayers = 6"));
  // Provides the squad for the last way. It must come into being before the loop, whose ways leave
  // it as it is.
  Lead(Squad::LobbyType::Private);

  // The sizes tell the rooms apart: 10 in the room of the searcher, 6 as set by `RoomPlayers`, and
  // 8 in the game of the squad.
  const struct {
    const char* action;
    bool isSpectator;
    int maxPlayers;
  } ways[] = {{"Watch room", true, 10},
              {"Watch user", true, 10},
              {"Join room", false, 10},
              {"Make a room", false, 6},
              {"Start squad battle", false, 8}};
  for (const auto& way : ways) {
    SCOPED_TRACE(way.action);
    ASSERT_TRUE(Console::Run(way.action));
    ASSERT_TRUE(AwaitBattle());
    EXPECT_EQ(Controller().CurrentResponsedRoom()->IsSpectator, way.isSpectator);
    EXPECT_EQ(Controller().CurrentResponsedRoom()->MaxPlayers, way.maxPlayers);
    // Leaves by the console too, and waits for the menu, since the next way starts there.
    ASSERT_TRUE(Console::Run("Leave the battle"));
    ASSERT_TRUE(AwaitMenu());
  }
}
