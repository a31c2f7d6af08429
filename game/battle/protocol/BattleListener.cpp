/*
 * Turns calls into operations for a battle server, and its answers, events and status changes into
 * typed events for the rest of the client. Connect starts the peer, and from then on Update must
 * be called regularly, because it services the connection. Operations go out through
 * OperationRequest; their answers arrive later in OnOperationResponse, which sorts them by
 * operation code. The reason for a lost connection is remembered in one status change and reported
 * in a later one.
 */
#include "game/battle/protocol/BattleListener.h"

#include "engine/base/Log.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/realtime/Authentication.h"

using namespace engine;
using namespace battle;
using Key = ParameterKey;

// --- the connection

bool BattleListener::Connect(const std::string& host) {
  return Connect(host, "BATTTLE", AuthenticationTable());
}

bool BattleListener::Connect(const std::string& host, const std::string& appName,
                             const std::optional<Dictionary>& authData) {
  // A peer that is still disconnecting is refused too, so a reconnect has to wait until the old
  // connection has ended. The stored host and application name then still belong to the earlier
  // attempt.
  if (Peer().State() != PeerState::Disconnected) {
    Log::Error(
        "[BattleListener.Connect(string, string)] Already connected to server {0}. Trying to connect to server {1}. "
        "Peer.PeerState={2}",
        _host, host, Peer().State());
    return false;
  }
  // Stored before the peer starts, so that status messages name the host of this attempt. They
  // keep these values even if the peer refuses.
  _host = host;
  _appName = appName;
  if (!Peer().Connect(host, appName, authData)) {
    Log::Error("[BattleListener] Not connected. Should generated ServerConnectionError from peerStatus");
    return false;
  }
  // Nothing in this class sets it back. Update therefore goes on servicing the peer after a
  // disconnect, and the final status change can still be delivered.
  _gameRuns = true;
  return true;
}

void BattleListener::Disconnect() {
  const PeerState state = Peer().State();
  // The test only keeps the log free of repeated entries. The base class is called in every state.
  if (state != PeerState::Disconnected && state != PeerState::Disconnecting) {
    Log::Info("DISCONNECT! [BattleListener] Host={0}, AppName={1}, Type={2}", _host, _appName, TypeName());
  }
  Listener::Disconnect();
}

void BattleListener::Update() {
  if (_gameRuns) Service();
}

void BattleListener::OnStatusChanged(StatusCode statusCode) {
  // An end is told in two steps. The failure codes only record the cause, and the Disconnect
  // status that follows reports it. Raising an event for both would tell listeners twice about the
  // same end.
  switch (statusCode) {
    case StatusCode::Connect:
      // Clears a cause left over from an earlier attempt, so that a later wanted disconnect is not
      // reported as a failure.
      _endReason = StatusCode::Disconnect;
      return OnConnected();
    case StatusCode::SecurityExceptionOnConnect:
    case StatusCode::ExceptionOnConnect:
    case StatusCode::Exception:
    case StatusCode::TimeoutDisconnect:
    case StatusCode::DisconnectByServer:
    case StatusCode::DisconnectByServerUserLimit:
    case StatusCode::DisconnectByServerLogic:
      _endReason = statusCode;
      return;
    case StatusCode::Disconnect:
      Log::Info("[BattleListener.OnStatusChanged(StatusCode)] Disconnect... host={0}, statusCode={1}", _host,
                _endReason);
      // The exchange hands over the cause and resets it in one step, before any listener runs.
      // After TimeoutDisconnect, for example, OnEnded gets that code, and the next end without a
      // recorded cause gets plain Disconnect.
      return OnEnded(std::exchange(_endReason, StatusCode::Disconnect));
    default:
      Log::Error("[BattleListener.OnStatusChanged(StatusCode)] Unknown StatusCode. peer.state={0}, statusCode={1}",
                 Peer().State(), statusCode);
  }
}

// Raises exactly one of the two events, with the reason as text. ExceptionOnConnect goes to
// OnConnectionErrorEvent, TimeoutDisconnect to OnDisconnectedEvent.
void BattleListener::OnEnded(StatusCode reason) {
  (IsConnectionError(reason) ? OnConnectionErrorEvent
                             : OnDisconnectedEvent)(Format("[BL.OnStatusChanged] {0}", reason));
}

// Timeouts and disconnects by the server are not counted as connection errors, so listeners hear
// of them as ordinary disconnects.
bool BattleListener::IsConnectionError(StatusCode reason) {
  return reason == StatusCode::SecurityExceptionOnConnect || reason == StatusCode::ExceptionOnConnect ||
         reason == StatusCode::Exception;
}

// --- operations

bool BattleListener::OperationRequest(OperationCode operationCode, const Dictionary& data2send) {
  // The result says only whether the peer took the operation. Whether the server carried it out
  // comes with the answer.
  return Peer().OpCustom(operationCode, data2send, true);
}

// The properties are passed by value, so the three keys are added to this copy and the caller's
// dictionary is not touched. Both kinds of squad differ only in the operation code.
bool BattleListener::SendSquad(OperationCode code, const std::string& serverGameLogicHost, int squadId,
                               const std::string& signature, Dictionary roomProperties) {
  roomProperties.Set(Key::ServerLogic, serverGameLogicHost);
  roomProperties.Set(Key::Signature, signature);
  roomProperties.Set(Key::SquadId, squadId);
  return OperationRequest(code, roomProperties);
}
bool BattleListener::SendMakeSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                                   Dictionary roomProperties) {
  return SendSquad(OperationCode::MakeSquad, serverGameLogicHost, squadId, signature, std::move(roomProperties));
}
bool BattleListener::SendMakeCustomBattleSquad(const std::string& serverGameLogicHost, int squadId,
                                               const std::string& signature, Dictionary roomProperties) {
  return SendSquad(OperationCode::MakeCustomBattleSquad, serverGameLogicHost, squadId, signature,
                   std::move(roomProperties));
}

bool BattleListener::SendSquadJoin(const std::string& serverGameLogicHost, int squadId, int16_t ulvl) {
  // The squad knows the room.
  constexpr int kNoRoom = -1;
  // The game id is still sent, with -1 in place of a room.
  return OperationRequest(OperationCode::JoinSquad, {{Key::ServerLogic, serverGameLogicHost},
                                                     {Key::UserLevel, ulvl},
                                                     {Key::GameId, kNoRoom},
                                                     {Key::SquadId, squadId}});
}

bool BattleListener::SendJoinRoom(const std::string& userAuthKey, int16_t ulvl, const std::string& serverGameLogicId,
                                  int roomId) {
  return OperationRequest(OperationCode::JoinRoom, {{Key::AuthKey, userAuthKey},
                                                    {Key::UserLevel, ulvl},
                                                    {Key::ServerLogic, serverGameLogicId},
                                                    {Key::GameId, roomId}});
}

bool BattleListener::SendReconnectRoom(int roomId) {
  Log::Info("[SendReconnectRoom] roomId={0}, host={1}", roomId, _host);
  return OperationRequest(OperationCode::Reconnect, {{Key::GameId, roomId}});
}

bool BattleListener::SendJoinRoomAsSpectator(int roomId) {
  return OperationRequest(OperationCode::JoinRoomAsSpectator, {{Key::GameId, roomId}});
}

bool BattleListener::SendGetUsersRoomID(int userID) {
  // This operation uses the plain number 0 as its key, not a ParameterKey. The matchmaker
  // operations below do likewise.
  return OperationRequest(OperationCode::GetUsersRoomID, {{0, userID}});
}

bool BattleListener::SendChatMessage(const std::string& message, uint8_t team, uint8_t targetActorId) {
  Dictionary data{{Key::Data, message}};
  // A zero is expressed by leaving the key out. A message to team 2 with target 0 carries only the
  // text and the team.
  if (targetActorId != 0) data.Set(Key::TargetActorNr, targetActorId);
  if (team != 0) data.Set(Key::Team, team);
  return OperationRequest(OperationCode::ChatMessage, data);
}

void BattleListener::SendLeaveRoom() {
  OperationRequest(OperationCode::Leave);
}

bool BattleListener::SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId) {
  // Keys 0, 1 and 10 have the same meaning in the developer variant below, which adds 20 to 23. A
  // change to one has to be made in both.
  return OperationRequest(OperationCode::MatchMaker, {{0, signature}, {1, tms}, {10, gmSrvId}});
}

bool BattleListener::SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                                std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                                std::optional<bool> hiddenRoom) {
  return OperationRequest(
      OperationCode::MatchMakerDev,
      {{0, signature}, {1, tms}, {10, gmSrvId}, {20, maxPlayers}, {21, roundTime}, {22, worldType}, {23, hiddenRoom}});
}

// --- answers

namespace {

// Reads the answer to a room operation and hands it on. One that cannot be handled is a failure, whoever is to blame.
template <class Record>
void HandleRoomResponse(const OperationResponse& response, const char* name, const Event<const Record&>& succeeded,
                        const std::function<void(ReturnCode, const std::string&)>& failed) {
  // There are three outcomes. A refusal by the server goes to `failed` with the server's message.
  // Without listeners, a success is dropped unread. Otherwise the record is read and raised, and
  // if that throws or Raise returns false, `failed` is called with UnkownError and an empty
  // message.
  const auto returnCode = static_cast<ReturnCode>(response.returnCode);
  if (returnCode != ReturnCode::Ok) return failed(returnCode, response.debugMessage);
  if (!succeeded.HasHandlers()) return;
  try {
    // Reading the record is inside the try block as well, so a malformed answer ends as a failure
    // instead of an exception in the network code. A listener may have seen the success before
    // `failed` follows, so handlers must cope with both.
    if (succeeded.Raise(ReadRecord<Record>(response.parameters))) return;
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException("{0}{1}", name, error.what());
  }
  failed(ReturnCode::UnkownError, "");
}

}  // namespace

void BattleListener::OnOperationResponse(const OperationResponse& response) {
  const auto code = static_cast<OperationCode>(response.code);
  const auto returnCode = static_cast<ReturnCode>(response.returnCode);
  switch (code) {
    case OperationCode::JoinSquad:
      // Who is let in hears of the room when the squad's battle begins.
      if (returnCode != ReturnCode::Ok) {
        // A refusal is only logged here; no event of its own is raised for it.
        Log::Error("ERROR! [BattleListener.HandleOnJoinSquadResponse] opResponse={0}", response);
      }
      break;
    case OperationCode::MakeSquad:
    case OperationCode::MakeCustomBattleSquad:
      // The failure event for squads takes only the code, so the lambda drops the server's
      // message.
      HandleRoomResponse(response, "MakeSquad: ", OnMakeSquadEvent,
                         [this](ReturnCode failure, const std::string&) { OnMakeSquadFailedEvent(failure); });
      break;
    case OperationCode::ServerConfig:
      OnOperationResponseServerConfig(response.parameters);
      break;
    case OperationCode::RefreshUserKits:
      OnRefreshingUserKitsDoneEvent();
      break;
    case OperationCode::CreateRoom:
    case OperationCode::JoinRoom:
      // Both operations lead into a room and share one answer. std::function copies what it is
      // given, so std::cref makes it refer to the event itself and to its current listeners.
      HandleRoomResponse(response, "JoinRoomResponse=", OnJoinRoomEvent, std::cref(OnJoinRoomFailedEvent));
      break;
    case OperationCode::JoinLobby:
      if (returnCode == ReturnCode::Ok) {
        OnJoinLobbyEvent();
      } else {
        // The record is read only for the log entry; listeners get just the return code.
        Log::Error("[BattleListener.HandleOnJoinLobbyOperationResponse(...)] Cant join lobby! opResponse={0}",
                   ReadRecord<JoinLobbyResponse>(response.parameters));
        OnJoinLobbyFailedEvent(returnCode);
      }
      break;
    case OperationCode::JoinRoomAsSpectator:
      HandleRoomResponse(response, "JoinRoomAsSpectatorResponse=", OnJoinRoomAsSpectatorEvent,
                         std::cref(OnJoinRoomAsSpectatorFailedEvent));
      break;
    case OperationCode::GetUsersRoomID:
      if (OnGetUsersRoomIDResponse.HasHandlers()) {
        // The return code goes along with the record, so the listener has to check it before using
        // the data.
        OnGetUsersRoomIDResponse(ReadRecord<GetUsersRoomIDResponse>(response.parameters), returnCode);
      }
      break;
    case OperationCode::MatchMakerDev:
    case OperationCode::MatchMaker:
      OnMatchMakerResponse(returnCode);
      break;
    case OperationCode::MatchMakerCancel:
      OnMatchMakerCancelResponse(returnCode);
      break;
    case OperationCode::Reconnect:
      HandleRoomResponse(response, "ReconnectRoomResponse=", OnReconnectRoomEvent,
                         std::cref(OnReconnectRoomFailedEvent));
      break;
    case OperationCode::Leave:
      OnLeftRoomEvent(returnCode);
      break;
    default:
      Log::Error(
          "[BattleListener.OnOperationResponse(...)] Unknown OperationCode = {0}, returnCode={1}! opResponse={2}", code,
          returnCode, response);
  }
  // Comes after the switch, so that the operation's own failure event is raised first and the
  // general one second. A listener to both hears of the same failure twice.
  if (returnCode == ReturnCode::GameLogicError) HandleGameLogicServerError(response);
}

void BattleListener::HandleGameLogicServerError(const OperationResponse& response) {
  using gamelogic::GameLogicOperationReturnCode;
  constexpr int kGameLogicCode = 14;
  // None is what listeners get when the answer has no parameters at all. If there are parameters
  // but key 14 is missing, the error is logged and no event is raised.
  auto gameLogicCode = GameLogicOperationReturnCode::None;
  if (!response.parameters.Empty()) {
    if (!response.parameters.Has(kGameLogicCode)) {
      Log::Error("[BattleListener.HandleGameLogicServerError(...)] Game logic server error! opResponse={0}", response);
      return;
    }
    // Its low byte counts.
    gameLogicCode = static_cast<GameLogicOperationReturnCode>(response.parameters.Get<int16_t>(kGameLogicCode));
  }
  const auto code = static_cast<OperationCode>(response.code);
  Log::Error(
      "[BattleListener.HandleGameLogicServerError(...)] Game logic server error! GameLogicOperationReturnCode={0}, "
      "OperationCode={1}, returnCode={2}, opResponse={3}",
      gameLogicCode, code, ReturnCode::GameLogicError, response);
  OnGameLogicServerErrorEvent(code, ReturnCode::GameLogicError, gameLogicCode);
}

// --- events

void BattleListener::OnEvent(const EventData& event) {
  const Dictionary& parameters = event.parameters;
  const auto code = static_cast<EventCode>(event.code);
  switch (code) {
    case EventCode::WorldState:
      if (OnWorldStateEvent.HasHandlers()) {
        // The world state is nested: the outer parameters hold a dictionary under Data, and the
        // record is read from that inner one.
        OnWorldStateEvent(ReadRecord<WorldStateEvent>(parameters.Get<Dictionary>(Key::Data)));
      }
      return;
    case EventCode::NotificationEvent:
      // Missing data is logged even if nobody listens. With the data present, the dictionary is
      // passed on unread, and the listener has to interpret it.
      if (!parameters.Has(Key::Data)) {
        Log::Error("[BattleListener] tavroEvent.Parameters does not contain key PaktoEventKey.Data for {0}", code);
      } else if (OnNotificationEvent.HasHandlers()) {
        OnNotificationEvent(parameters.Get<Dictionary>(Key::Data));
      }
      return;
    case EventCode::Chat:
      // An event without an actor number is given actor 0 rather than being rejected.
      return OnChatMessageEvent(static_cast<uint8_t>(parameters.GetOr(Key::ActorNr, 0)),
                                parameters.Get<std::string>(Key::Data), parameters.Get<uint8_t>(Key::Team),
                                parameters.Get<uint8_t>(Key::TargetActorNr));
    case EventCode::RoomStateUpdated:
      return OnChangedRoomStateEvent(parameters.Get<RoomState>(Key::RoomState));
    case EventCode::Leave:
      return OnActorLeaveRoomEvent(static_cast<uint8_t>(parameters.GetOr(Key::ActorNr, 0)));
    // A named code below RoomStateUpdated is ignored silently. One without a name, or one above
    // that limit with no case here, is logged as unknown. A new event with a high code therefore
    // needs its own case.
    default:
      // The others are the fight's, and nobody listens to them.
      if (code < EventCode::RoomStateUpdated && !EnumName(code).empty()) return;
      Log::Error("[BattleListener.OnEvent] Unknown event from server {0}", event.code);
  }
}
