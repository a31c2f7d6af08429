// The listener's operations, answers and events about rooms and squads.
#include "game/battle/protocol/BattleListener.h"
#include "game/battle/protocol/RoomRecords.h"
#include "game/battle/protocol/events/RoomEvents.h"
#include "game/battle/protocol/operations/RoomOperations.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;
using namespace battle;

// --- operations

bool BattleListener::SendMakeSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                                   Dictionary roomProperties) {
  return Send(MakeSquadRequest{std::move(roomProperties), serverGameLogicHost, signature, squadId});
}

bool BattleListener::SendMakeCustomBattleSquad(const std::string& serverGameLogicHost, int squadId,
                                               const std::string& signature, Dictionary roomProperties) {
  return Send(MakeCustomBattleSquadRequest{{std::move(roomProperties), serverGameLogicHost, signature, squadId}});
}

bool BattleListener::SendSquadJoin(const std::string& serverGameLogicHost, int squadId, int16_t ulvl) {
  return Send(JoinSquadRequest{.ServerLogic = serverGameLogicHost, .UserLevel = ulvl, .SquadId = squadId});
}

bool BattleListener::SendJoinRoom(const std::string& userAuthKey, int16_t ulvl, const std::string& serverGameLogicId,
                                  int roomId) {
  return Send(JoinRoomRequest{userAuthKey, ulvl, serverGameLogicId, roomId});
}

bool BattleListener::SendReconnectRoom(int roomId) {
  Log::Info("[SendReconnectRoom] roomId={0}, host={1}", roomId, _host);
  return Send(ReconnectRequest{roomId});
}

bool BattleListener::SendJoinRoomAsSpectator(int roomId) {
  return Send(JoinRoomAsSpectatorRequest{roomId});
}

bool BattleListener::SendGetUsersRoomID(int userID) {
  return Send(GetUsersRoomIDRequest{userID});
}

bool BattleListener::SendChatMessage(const std::string& message, uint8_t team, uint8_t targetActorId) {
  return Send(ChatMessageRequest{.Message = message, .TargetActorNr = targetActorId, .Team = team});
}

bool BattleListener::SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId) {
  return Send(MatchMakerRequest{signature, tms, gmSrvId});
}

bool BattleListener::SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                                std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                                std::optional<bool> hiddenRoom) {
  return Send(MatchMakerDevRequest{{signature, tms, gmSrvId}, maxPlayers, roundTime, worldType, hiddenRoom});
}

// --- answers

namespace {

// Somebody waits for each of these answers, so one that is damaged or that a handler fails on is a failure, not
// silence.
template <class Record, class Failed>
void HandleRoomResponse(const OperationResponse& response, const char* name, const Event<const Record&>& succeeded,
                        const Failed& failed) {
  if (const ReturnCode code{response.returnCode}; code != ReturnCode::Ok) return failed(code, response.debugMessage);
  if (!succeeded.HasHandlers()) return;
  try {
    if (succeeded.Raise(Decode<Record>(response.parameters))) return;
  } catch (const WireError& error) {
    ExceptionAnalytic::Instance().AddException("{0}{1}", name, error.what());
  }
  failed(ReturnCode::UnkownError, "");
}

}  // namespace

bool BattleListener::RaiseRoomResponse(const OperationResponse& response) {
  const ReturnCode returnCode{response.returnCode};
  switch (OperationCode{response.code}) {
    case OperationCode::JoinSquad:
      HandleOnJoinSquadResponse(response);
      break;
    case OperationCode::MakeSquad:
    case OperationCode::MakeCustomBattleSquad:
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
      HandleRoomResponse(response, "JoinRoomResponse=", OnJoinRoomEvent, OnJoinRoomFailedEvent);
      break;
    case OperationCode::JoinLobby:
      HandleOnJoinLobbyOperationResponse(response);
      break;
    case OperationCode::JoinRoomAsSpectator:
      HandleRoomResponse(response, "JoinRoomAsSpectatorResponse=", OnJoinRoomAsSpectatorEvent,
                         OnJoinRoomAsSpectatorFailedEvent);
      break;
    case OperationCode::GetUsersRoomID:
      if (OnGetUsersRoomIDResponse.HasHandlers()) {
        OnGetUsersRoomIDResponse(Decode<GetUsersRoomIDResponse>(response.parameters), returnCode);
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
      HandleRoomResponse(response, "ReconnectRoomResponse=", OnReconnectRoomEvent, OnReconnectRoomFailedEvent);
      break;
    case OperationCode::Leave:
      OnLeftRoomEvent(returnCode);
      break;
    default:
      return false;
  }
  return true;
}

void BattleListener::HandleOnJoinLobbyOperationResponse(const OperationResponse& response) {
  const auto record = Decode<JoinLobbyResponse>(response.parameters);
  const ReturnCode returnCode{response.returnCode};
  _isJoinedToLobby = returnCode == ReturnCode::Ok;
  if (_isJoinedToLobby) return OnJoinLobbyEvent();
  Log::Error("[BattleListener.HandleOnJoinLobbyOperationResponse(...)] Cant join lobby! opResponse={0}", record);
  OnJoinLobbyFailedEvent(returnCode);
}

void BattleListener::HandleOnJoinSquadResponse(const OperationResponse& response) {
  if (const ReturnCode returnCode{response.returnCode}; returnCode != ReturnCode::Ok) {
    Log::Error("ERROR! [BattleListener.HandleOnJoinSquadResponse] opResponse={0}", WithoutSecrets(response));
    return OnJoinSquadFailedEvent(returnCode);
  }
  try {
    auto record = Decode<JoinSquadResponse>(response.parameters);
    for (Dictionary& player : record.Players) player = WithoutSecrets(player);
    Log::Info("Battle {0}", record);
  } catch (const WireError& error) {
    ExceptionAnalytic::Instance().AddException("JoinSquad: {0}", error.what());
  }
}

// --- events

bool BattleListener::RaiseRoomEvent(const EventData& event) {
  const Dictionary& parameters = event.parameters;
  switch (EventCode{event.code}) {
    case NotificationEvent::Code:
      if (!parameters.Has(ParameterKey::Data)) {
        Log::Error("[BattleListener] tavroEvent.Parameters does not contain key PaktoEventKey.Data for {0}",
                   NotificationEvent::Code);
      } else if (OnNotificationEvent.HasHandlers()) {
        OnNotificationEvent(Decode<NotificationEvent>(parameters).Data);
      }
      break;
    case ChatEvent::Code: {
      const auto chat = Decode<ChatEvent>(parameters);
      OnChatMessageEvent(chat.ActorNr, chat.Message, chat.Team, chat.TargetActorNr);
      break;
    }
    case JoinSquadEvent::Code:
      Log::Info("BattleListener [OnEvent(...)] JoinSquad. {0}", Decode<JoinSquadEvent>(parameters));
      break;
    case LeaveSquadEvent::Code:
      Log::Info("BattleListener [OnEvent(...)] LeaveSquad. {0}", Decode<LeaveSquadEvent>(parameters));
      break;
    case RoomStateUpdatedEvent::Code:
      OnChangedRoomStateEvent(Decode<RoomStateUpdatedEvent>(parameters).RoomState);
      break;
    case ActorLeaveEvent::Code:
      OnActorLeaveRoomEvent(Decode<ActorLeaveEvent>(parameters).ActorNr);
      break;
    default:
      return false;
  }
  return true;
}
