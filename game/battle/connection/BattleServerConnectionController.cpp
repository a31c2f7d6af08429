/*
 * Turns the battle server's replies into the events that room connectors wait for, and keeps the
 * room that the client is in. Restart connects the listener's events to this controller. After
 * that, Connect opens a connection, a request function asks for a room, and a successful reply
 * passes through EnterRoom, which stores the room for LoadRoomAppropriateScene and
 * OnBattleSceneLoaded. Connect, Disconnect and the two handlers for the end of a connection share
 * _isManagedDisconnection and _isLastConnectionClosing, which decide what subscribers hear about
 * that end. Failed operations go through ProcessOperationError, which closes the connection unless
 * the player accepts any room.
 */
#include "game/battle/connection/BattleServerConnectionController.h"

#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/connection/ServersErrorsHandler.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/views/items/DrawingHelpers.h"
#include "game/core/LocalAccount.h"
#include "game/core/diagnostics/GameError.h"
#include "game/maps/settings/MapList.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/Squad.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

namespace {

// The constant is there for its initialiser: the assignment installs the callback during static
// initialisation, so no other code has to call anything for it.
[[maybe_unused]] const auto tellsOfBattle = TextureLoadManager::isUserNowInBattle = [] {
  using Controller = BattleServerConnectionController;
  // HasInstance comes first, so that a question asked before the controller exists is answered
  // with false and does not reach Instance.
  return Controller::HasInstance() && Controller::Instance().IsUserNowInBattle();
};

}  // namespace
using namespace battle;

void BattleServerConnectionController::Init() {
  // The scene loader and the listener are members, directly or inside the driver, so they exist as
  // soon as this object does and can be reported together.
  for (const char* part : {"BattleServerConnectionController", "BattleSceneLoader", "BattleListener"}) {
    LogLifecycle("{0} has been created", part);
  }
}

// Ends the earlier subscriptions before it adds new ones. Without that, a second call would make
// each server event run its handler twice.
void BattleServerConnectionController::Restart() {
  LogLifecycle("BattleServerConnectionController has been subscribed to BattleListener events");
  _subscriptions.End();
  // Every handler below is registered under this one object, including those on the game-logic
  // connection, so a single End in Dispose is enough to detach them.
  const Object* const self = _subscriptions;
  BattleListener& listener = _battleListener;

  listener.OnConnectedEvent.Add(self, [this] {
    LogLifecycle("Connected to battle server. Server={0}", CurrentServerInfo->HostV4());
    OnConnectedToServerEvent();
  });
  listener.OnConnectionErrorEvent.Add(self, [this](const std::string& reason) { OnConnectionError(reason); });
  listener.OnDisconnectedEvent.Add(self, [this](const std::string& reason) { OnDisconnected(reason); });

  // Reports a failure first to the connector that requested the room, and then to the general error handling.
  const auto failed = [this](OperationCode code, const Event<ReturnCode, const std::string&>& event, const char* line) {
    // The handler outlives this call. It therefore copies the code and the pointer to the string
    // literal, but refers to the event, which is a member of this controller.
    return [this, code, &event, line](ReturnCode returnCode, const std::string& message) {
      Log::Error(line, returnCode, message);
      event(returnCode, message);
      ProcessOperationError(code, returnCode);
    };
  };
  // Builds the handler for a successful reply. Success is not final until EnterRoom accepts the
  // map, so this handler can still end in the failure path.
  const auto entered = [=, this](OperationCode code, const Event<ReturnCode, const std::string&>& event,
                                 const char* how) {
    // Copies `failed` along with the other locals, because they are gone by the time the reply
    // arrives.
    return [=, this, &event](const auto& response) {
      const RoomProperties& room = response.CurrentGameProperties.value();
      if (EnterRoom(how, room, response.AnalyticRoomId, response.RoomState,
                    code == OperationCode::JoinRoomAsSpectator)) {
        // Raised after EnterRoom has stored the room, so that subscribers can already read
        // CurrentResponsedRoom.
        return event(ReturnCode::Ok, "");
      }
      // The server has let the client in, but EnterRoom did not find the map and has asked to
      // leave again. For the connector this counts as a failed join, so build the failure handler
      // and call it at once with MapNotAllowed.
      failed(code, event, "[BattleServerConnectionController.EnterRoom] returnCode={0}, debugMsg={1}")(
          ReturnCode::MapNotAllowed, Format("Unknown map {0}", room.MapSystemName));
    };
  };
  listener.OnJoinRoomEvent.Add(self, entered(OperationCode::JoinRoom, OnJoinedToRoomEvent, "Joined to room"));
  // Spectators and players share OnJoinedToRoomEvent. The operation code makes the difference: it
  // sets IsSpectator in the stored room.
  listener.OnJoinRoomAsSpectatorEvent.Add(
      self, entered(OperationCode::JoinRoomAsSpectator, OnJoinedToRoomEvent, "Joined to room as spectator"));
  listener.OnReconnectRoomEvent.Add(self,
                                    entered(OperationCode::Reconnect, OnReconnectedToRoomEvent, "Reconnected to room"));
  listener.OnJoinRoomFailedEvent.Add(
      self, failed(OperationCode::JoinRoom, OnJoinedToRoomEvent,
                   "[BattleServerConnectionController.BattleListener_OnJoinRoomFailed] returnCode={0}, debugMsg={1}"));
  listener.OnJoinRoomAsSpectatorFailedEvent.Add(
      self, failed(OperationCode::JoinRoomAsSpectator, OnJoinedToRoomEvent,
                   "[BattleServerConnectionController._BattleListener_OnJoinRoomAsSpectatorFailed] returnCode={0}"));
  listener.OnReconnectRoomFailedEvent.Add(
      self, failed(OperationCode::Reconnect, OnReconnectedToRoomEvent,
                   "[BattleServerConnectionController._BattleListener_OnReconnectRoomFailedEvent] returnCode={0}, "
                   "debugMsg={1}"));

  listener.OnJoinLobbyEvent.Add(self, [this] {
    LogLifecycle("Joined to lobby");
    OnJoinedToLobbyEvent(ReturnCode::Ok);
  });
  // The subscribers get the code first. ProcessOperationError may disconnect, and the end of the
  // connection then follows as a separate event.
  listener.OnJoinLobbyFailedEvent.Add(self, [this](ReturnCode returnCode) {
    Log::Info("[BattleServerConnectionController.ProcessLobbyJoined()] returnCode={0}", returnCode);
    OnJoinedToLobbyEvent(returnCode);
    ProcessOperationError(OperationCode::JoinLobby, returnCode);
  });
  listener.OnMakeSquadEvent.Add(self, [this](const SquadOperationResponse& response) {
    OnMakeSquadEvent(ReturnCode::Ok, response.BattleSquadID, response.Data);
  });
  // A failed squad request, like a failed attempt to join one in the next handler, goes to the
  // subscribers alone. It bypasses ProcessOperationError, so it does not close the connection.
  listener.OnMakeSquadFailedEvent.Add(self, [this](ReturnCode returnCode) { OnMakeSquadEvent(returnCode, -1, {}); });
  listener.OnJoinSquadFailedEvent.Add(self, [this](ReturnCode returnCode) { OnJoinSquadFailedEvent(returnCode); });
  listener.OnOperationResponseServerConfig.Add(self, [this](const Dictionary& data) { OnServerConfig(data); });
  // Unlike ProcessOperationError, this handler disconnects even if the player accepts any room.
  listener.OnGameLogicServerErrorEvent.Add(self, [this](OperationCode code, ReturnCode returnCode, auto gmReturnCode) {
    OnGameLogicServerErrorEvent(code, returnCode, gmReturnCode);
    Disconnect();
  });
  listener.OnChangedRoomStateEvent.Add(self, [this](RoomState state) {
    LogLifecycle("Room state has been changed. roomState={0}", state);
    // The room's state may arrive before the response that describes the room. Ignore it then, because that response
    // contains the state, too.
    if (!_currentResponsedRoom) return;
    // Updated before the event, so that a subscriber that calls CurrentRoomState gets the new
    // state.
    _currentResponsedRoom->UpdateRoomState(state);
    OnRoomStateChangedEvent(state);
  });

  listener.OnMatchMakerResponse.Add(self, [this](ReturnCode returnCode) { OnMatchMakerResponse(returnCode); });
  // Subscribers learn just whether the search was cancelled: any code other than Ok becomes false.
  listener.OnMatchMakerCancelResponse.Add(
      self, [this](ReturnCode returnCode) { OnMatchMakerCancelResponse(returnCode == ReturnCode::Ok); });
  listener.OnGetUsersRoomIDResponse.Add(self, [this](const GetUsersRoomIDResponse& response, ReturnCode returnCode) {
    OnGetUsersRoomIDResponse(response, returnCode);
  });
  listener.OnLeftRoomEvent.Add(self, [this](ReturnCode returnCode) { OnLeftRoomEvent(returnCode); });
  listener.OnRefreshingUserKitsDoneEvent.Add(self, [this] { OnRefreshingUserKitsDoneEvent(); });
  listener.OnChatMessageEvent.Add(self, [this](uint8_t sender, const std::string& text, uint8_t team, uint8_t target) {
    OnChatMessageEvent(sender, text, team, target);
  });

  // Purchases are reported by the game-logic connection, while the refresh request goes to the
  // battle server. SendRefreshUserKitsRequest does nothing without a battle connection, so these
  // handlers need no check of their own.
  GMNetworkManager& gameLogic = GMNetworkManager::Instance();
  gameLogic.OnBuyGrenadeDoneEvent.Add(self, [this] { SendRefreshUserKitsRequest(); });
  gameLogic.OnBuyBoosterDoneEvent.Add(self, [this] { SendRefreshUserKitsRequest(); });
  // Grenades and boosters that were used up leave the kit. If the player buys them again, this event reports that they
  // are back in it.
  gameLogic.OnKitChangedEvent.Add(self, [this] {
    // Requires a room, whereas the two handlers above need just a connection.
    if (_currentResponsedRoom) SendRefreshUserKitsRequest();
  });
}

// --- The connection

bool BattleServerConnectionController::Connect(const ServerConfigPtr& serverInfo) {
  // Comes before the checks, so the reason for leaving the last battle is reset even if the
  // attempt cannot start.
  LastFinishedBattleDataContainer::LastBattleLeaveReason = BattleLeaveReasonType::None;
  if (!GMNetworkManager::Instance().Connected()) {
    Log::Error("[BattleServerConnectionController.Connect(ServerItem)] Must be connected to game logic server before.");
    return false;
  }
  // Logged before the null check, so that a call without a server leaves a trace, too.
  Log::Info("[BattleServerConnectionController.Connect(ServerItem)] serverInfo={0}", serverInfo.get());
  if (!serverInfo) return false;
  // Read before the listener's Connect, which may change the state.
  const bool isClosing = GetState() == PeerState::Disconnecting;
  const ServerConfig::Route route = serverInfo->FastRoute();
  // A route is a pair of protocol and address, so the peer must have the route's protocol before
  // it connects to the address.
  _battleListener.Peer().SetProtocol(route.protocol);
  // If the attempt cannot start, nothing below runs: the previous server, the lifecycle ID and
  // both flags keep their values.
  if (!_battleListener.Connect(route.address)) return false;
  // Example: the client calls Connect for a second server while the first connection is still
  // closing. The flag becomes true, and the pending end of the first connection uses it up in
  // OnDisconnected or OnConnectionError without an event to subscribers.
  _isLastConnectionClosing = isClosing;
  ++BattleLifecycle::ID;
  CurrentServerInfo = serverInfo;
  // A mark that is still set belongs to the previous connection. If it stayed, an unexpected loss
  // of the new connection would pass as intended.
  _isManagedDisconnection = false;
  ServersErrorsHandler::Instance().SubscribeToBattleServerConnectionCtrlEvents();
  return true;
}

// Closes the connection and also gives up an attempt that waits for the previous connection to
// close. In the state Disconnecting there are two cases: without a waiting attempt there is
// nothing left to do, with one the listener must still be told. Clearing _isLastConnectionClosing
// means that the next end of a connection is reported to subscribers again.
void BattleServerConnectionController::Disconnect() {
  const bool isNextWaiting = std::exchange(_isLastConnectionClosing, false);
  if (GetState() == PeerState::Disconnected || (GetState() == PeerState::Disconnecting && !isNextWaiting)) return;
  // Set before the listener is called, so that OnDisconnected finds the mark even if the event is
  // raised during that call.
  _isManagedDisconnection = true;
  _battleListener.Disconnect();
}

bool BattleServerConnectionController::FetchServerTime() {
  if (!IsConnected()) return false;
  _battleListener.Peer().FetchServerTimestamp();
  return true;
}

std::string BattleServerConnectionController::GetPeerState() const {
  return Format("{0} ct:{1}", GetState(), _battleListener.Peer().ConnectionTime());
}

std::string BattleServerConnectionController::GetOverallStateDescription() const {
  return Format("{0}, [{1}:{2}]:{3}", GetPeerState(), CurrentServerInfo ? CurrentServerInfo->Host() : "0.0.0.0",
                CurrentServerInfo ? CurrentServerInfo->ID : 0, Ping());
}

void BattleServerConnectionController::OnConnectionError(const std::string& reason) {
  Log::Error("[BattleServerConnectionController.ProcessBattleServerConnectionError()] reason={0}", reason);
  // The room must be saved before the event. A subscriber that reacts by leaving the room resets
  // _currentResponsedRoom, and then there is nothing left to save.
  SaveLastDisconnectedRoomData();
  // If the previous connection was still closing, this error is its end and not that of the new
  // attempt. Using up the flag hides this one error; the next is reported.
  if (!std::exchange(_isLastConnectionClosing, false)) OnConnectionErrorEvent(reason);
  SendNotInBattle();
}

void BattleServerConnectionController::OnDisconnected(const std::string& reason) {
  // This is the awaited end of the previous connection. Subscribers are already waiting for the
  // new one and would take the event for its failure.
  if (std::exchange(_isLastConnectionClosing, false)) return SendNotInBattle();
  // Reading the mark also clears it, so that it covers a single disconnection.
  const bool isManaged = std::exchange(_isManagedDisconnection, false);
  Log::Info("[BattleServerConnectionController.BattleListener_OnDisconnected(...)] reason={0}", reason);
  Log::Write(
      isManaged ? LogLevel::Log : LogLevel::Error,
      Format("[BattleServerConnectionController.ProcessDisconnectedFromBattleServer] _isManagedDisconnection={0}",
             isManaged));
  // Saved before the event for the same reason as in OnConnectionError. After an intended
  // disconnection nothing is saved here, because LeaveRoom has already decided whether the player
  // may return.
  if (!isManaged) SaveLastDisconnectedRoomData();
  OnDisconnectedFromServerEvent(reason, isManaged);
  SendNotInBattle();
}

// Takes back what OnBattleSceneLoaded reported to the clan and social services: zeros replace the
// room's id and the server's address.
void BattleServerConnectionController::SendNotInBattle() {
  constexpr int kNoRoom = 0, kNoServer = 0;
  ClanNetworkManager::Instance().SendMemberChangedState(kNoRoom, kNoServer);
  SocialNetworkManager::Instance().SendMemberChangedState(kNoRoom, kNoServer);
}

// --- Joining a room

bool BattleServerConnectionController::RequestServerConfig() {
  return _battleListener.OperationServerConfig();
}

bool BattleServerConnectionController::SendMatchMakerSignature(int tms, const std::string& signature) {
  // The ID sent is that of the game-logic server, not of the battle server. Both classes have a
  // member called CurrentServerInfo, and the one of GMNetworkManager must be set here.
  return _battleListener.SendMatchMakerSignature(tms, signature, GMNetworkManager::Instance().CurrentServerInfo->ID);
}

bool BattleServerConnectionController::SendMatchMakerDevSignature(int tms, const std::string& signature,
                                                                  int16_t maxPlayers, std::optional<int16_t> roundTime,
                                                                  std::optional<uint8_t> worldType,
                                                                  std::optional<bool> hiddenRoom) {
  return _battleListener.SendMatchMakerDevSignature(tms, signature, GMNetworkManager::Instance().CurrentServerInfo->ID,
                                                    maxPlayers, roundTime, worldType, hiddenRoom);
}

bool BattleServerConnectionController::SendMatchMakerCancel() {
  return _battleListener.SendMatchMakerCancel();
}

void BattleServerConnectionController::SetRandomMapIfNeed(RoomSettingsRequest& roomSettings) {
  // The mode must be settled first, because the random map is chosen for it. Example: a request
  // with NONE and no map becomes TEAM_DEATHMATCH and then gets a map that is allowed in that mode.
  if (roomSettings.GameMode == GameModeType::NONE) roomSettings.GameMode = GameModeType::TEAM_DEATHMATCH;
  if (roomSettings.Map && !roomSettings.Map->IsDefault()) return;
  roomSettings.Map = MapList::GetRandomAllowedMap(roomSettings.GameMode);
  // Reached only if the map was chosen here. The number of players then goes back to the default,
  // whatever the caller asked for; with a map of the caller's own it stays.
  roomSettings.MaxPlayers = Map::AvailPlayers[Map::DefaultPlayerIndex];
}

void BattleServerConnectionController::MakeSquad(const std::string& gameLogicHost, const Squad& squad,
                                                 const std::string& signature, RoomSettingsRequest roomSettings) {
  // Changes the function's own copy, as roomSettings is passed by value.
  SetRandomMapIfNeed(roomSettings);
  Log::Info(
      "[BattleServerConnectionController.MakeSquad(MyRoomSetting)] gameLogicHost={0}, squadID={1}, "
      "roomSettings={2}",
      gameLogicHost, squad.ID, roomSettings);
  // Kept for ProcessOperationError, which reads the connection mode from it. It stays until
  // CleanBattleData, even if this request fails.
  _currentRequestedRoom = roomSettings;
  // The random choice may have found no map for the mode. Report that as an event, because the
  // function returns nothing and the caller waits for OnMakeSquadEvent.
  if (!roomSettings.Map) return OnMakeSquadEvent(ReturnCode::MapNotAllowed, -1, {});
  switch (squad.Type) {
    case Squad::LobbyType::Open:
      _battleListener.SendMakeSquad(gameLogicHost, squad.ID, signature, roomSettings.Serialize());
      break;
    case Squad::LobbyType::Private:
      _battleListener.SendMakeCustomBattleSquad(gameLogicHost, squad.ID, signature, roomSettings.Serialize());
      break;
    default:
      Log::Error("[BSCC.MakeSquad] Unknown squad type={0}", squad.Type);
      OnMakeSquadEvent(ReturnCode::SquadError, -1, {});
  }
}

bool BattleServerConnectionController::JoinSquad(const std::string& gameLogicHost, int battleSquadID) {
  Log::Info("[BattleServerConnectionController.JoinSquad] gameLogicHost={0}, battleSquadID={1} lvl:{2}", gameLogicHost,
            battleSquadID, LocalUser::Level());
  return _battleListener.SendSquadJoin(gameLogicHost, battleSquadID, LocalUser::Level());
}

bool BattleServerConnectionController::JoinRoomDEV(int roomId) {
  return _battleListener.SendJoinRoom(LocalAccount::SessionKey, LocalUser::Level(),
                                      GMNetworkManager::Instance().CurrentServerInfo->HostV4(), roomId);
}

bool BattleServerConnectionController::JoinRoomAsSpectator(int roomID) {
  return _battleListener.SendJoinRoomAsSpectator(roomID);
}

bool BattleServerConnectionController::ReconnectRoom(int roomID) {
  Log::Info("[BattleServerConnectionController.ReconnectRoom] roomID={0}", roomID);
  return _battleListener.SendReconnectRoom(roomID);
}

void BattleServerConnectionController::RequestUsersRoomID(int userID) {
  _battleListener.SendGetUsersRoomID(userID);
}

// Stores the configuration under the current server's host and only then raises the event, so that
// a subscriber can look it up at once.
void BattleServerConnectionController::OnServerConfig(const Dictionary& data) {
  // Raise OnServerConfigReceived even if the configuration is invalid, because a room connector waits for it.
  Log::Guard("BattleServerConfigsController.AddConfig",
             [&] { BattleServerConfigsController::AddConfig(CurrentServerInfo->HostV4(), data, true); });
  LogLifecycle("Server config has been processed. Server={0}", CurrentServerInfo->HostV4());
  OnServerConfigReceived();
}

bool BattleServerConnectionController::EnterRoom(const char* how, const RoomProperties& gameProperties,
                                                 int64_t analyticRoomId, RoomState state, bool isSpectator) {
  // Checked before any member changes, so a refusal leaves the controller as it was. The server
  // already counts the client as a member of the room, hence the request to leave.
  if (!MapList::GetMap(gameProperties.MapSystemName)) {
    _battleListener.SendLeaveRoom();
    return false;
  }
  // A shared pointer, because OnBattleSceneLoaded passes the same room on to the driver.
  _currentResponsedRoom =
      std::make_shared<RoomSettingsResponse>(gameProperties, analyticRoomId, CurrentServerInfo->ID, isSpectator);
  _currentResponsedRoom->UpdateRoomState(state);
  // Starts the watch for interruptions afresh for this room. Example: _lastFrameMSec is 0 at
  // first, so the first NoteInterruption sees a gap of far more than 75,000 ms and sets
  // _hasLostPlace. If the flag stayed set, this room would never be saved.
  _lastFrameMSec = Time::UtcMilliseconds();
  _hasLostPlace = false;
  LogLifecycle("{0}. RoomState={1}, RoomID={2}, Server={3}", how, state, _currentResponsedRoom->RoomID,
               CurrentServerInfo->Name());
  // The first step of the driver's sequence; LoadMap and Begin follow once the room starts.
  BattleDriver::ConfigureGameModePreloaders(*_currentResponsedRoom);
  // Stopped for spectators, too, so that the routine of a previous room does not run on. After a
  // reconnection this also prevents two routines side by side.
  _roomSaving.Stop();
  if (!isSpectator) _roomSaving = StartRoutine(SaveRoomRegularly());
  return true;
}

// Decides whether an error is fatal. The connection mode comes from the last squad that this
// client requested, not from the joined room: if there was no such request since the last cleanup,
// each error is fatal.
void BattleServerConnectionController::ProcessOperationError(OperationCode code, ReturnCode returnCode) {
  Log::Info("[BattleServerConnectionController.BattleListener_OnError(...)] opCode={0}, returnCode={1}", code,
            returnCode);
  // With RoomConnectionMode::Fast the player accepts any room, so the connector tries the next server.
  if (_currentRequestedRoom && _currentRequestedRoom->RoomConnectionMode == RoomConnectionMode::Fast) {
    Log::Error(
        "[BattleServerConnectionController.ProcessError(...)] Error has been ignored. opCode={0}, returnCode={1}", code,
        returnCode);
    return;
  }
  OnOperationErrorEvent(code, returnCode);
  // This counts as an intended disconnection, so OnDisconnected does not save the room for a
  // return.
  Disconnect();
}

// --- In a room

void BattleServerConnectionController::OnFrame() {
  // Runs in every frame, inside and outside of rooms, so that the measured gap is normally one
  // frame long and a large gap means that the program stood still.
  NoteInterruption();
  _driver.Update();
}

// None stands for "no room", so callers can compare states without a null check.
RoomState BattleServerConnectionController::CurrentRoomState() const {
  return _currentResponsedRoom ? _currentResponsedRoom->RoomState : RoomState::None;
}

void BattleServerConnectionController::LoadRoomAppropriateScene() {
  if (!_currentResponsedRoom) return Log::Error("[BattleServerConnectionController.LoadRoomAppropriateScene] No room!");
  LogLifecycle("Load room appropriate scene. {0}", _currentResponsedRoom->MapSystemName);
  // Checked before the map is loaded. The room is left once the player has closed the message, not
  // when it appears.
  if (!GameModeFactory::Has(_currentResponsedRoom->GameMode)) {
    Log::Error("[BattleServerConnectionController.LoadRoomAppropriateScene] Can't play game mode '{0}'!",
               _currentResponsedRoom->GameMode);
    return ShowGameError(
        {.text = "Rooms/txtUnknownMode", .onClosed = {this, &BattleServerConnectionController::LeaveRoomByUser}});
  }
  // After false no callback follows. Without leaving here, the player would stay in a room whose
  // battle never begins.
  if (!_driver.LoadMap(*_currentResponsedRoom, {this, &BattleServerConnectionController::OnBattleSceneLoaded})) {
    LeaveRoomByError("The room has no map");
  }
}

void BattleServerConnectionController::OnBattleSceneLoaded(GameGlobalRoutineHost& routineHost) {
  const RoomSettingsResponse& room = *_currentResponsedRoom;
  LogLifecycle("Battle scene has been loaded. Map={0}", room.MapSystemName);
  // The popup that reported the lost connection was destroyed with the previous scene. Show it again.
  if (!IsConnected()) return ServersErrorsHandler::Instance().ShowBattleConnectionLost("while the map was loading");
  // Begin returns the new battle, and its OnOver event leads to LeaveRoomByTimeout, so a finished
  // battle is left without any action by the player.
  _driver.Begin(_currentResponsedRoom, routineHost)
      .OnOver.Add(this, &BattleServerConnectionController::LeaveRoomByTimeout);

  // Clan and friends are told once the battle has begun, not on joining. The server is given as
  // its IPv4 address in an integer, not as its ID. SendNotInBattle replaces both values with 0
  // when the connection ends.
  const int server = CurrentServerInfo->HostIPV4Integer();
  ClanNetworkManager::Instance().SendMemberChangedState(room.RoomID, server);
  SocialNetworkManager::Instance().SendMemberChangedState(room.RoomID, server);
}

bool BattleServerConnectionController::SendChatMessage(const std::string& msgText, uint8_t team) {
  constexpr uint8_t kNobody = 0;
  // Without a connection the listener is not called and the result is false.
  return IsConnected() && _battleListener.SendChatMessage(msgText, team, kNobody);
}

void BattleServerConnectionController::SendRefreshUserKitsRequest() {
  if (IsConnected()) _battleListener.OperationRequest(OperationCode::RefreshUserKits);
}
