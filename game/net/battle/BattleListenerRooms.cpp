// The listener's operations, responses and events about rooms and squads.
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/operations/RoomOperations.h"

using namespace engine;
using namespace battle;

// --- operations

bool BattleListener::SendMakeSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                                   Dictionary roomProperties) {
  // The fields are filled by position. Host and signature are both strings, so swapping them would
  // still compile.
  return Send(MakeSquadRequest{std::move(roomProperties), serverGameLogicHost, signature, squadId});
}

bool BattleListener::SendMakeCustomBattleSquad(const std::string& serverGameLogicHost, int squadId,
                                               const std::string& signature, Dictionary roomProperties) {
  // The inner braces fill the part that comes first in the record, with the same values in the
  // same order as in SendMakeSquad.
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
  // Team and target are both uint8_t and stand in the opposite order in the record, so the field
  // names prevent a swap.
  return Send(ChatMessageRequest{.Message = message, .TargetActorNr = targetActorId, .Team = team});
}

bool BattleListener::SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId) {
  return Send(MatchMakerRequest{signature, tms, gmSrvId});
}

bool BattleListener::SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                                std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                                std::optional<bool> hiddenRoom) {
  // The inner braces hold the same three values as a MatchMakerRequest. The optional values are
  // passed on as they are, so an empty one stays empty.
  return Send(MatchMakerDevRequest{{signature, tms, gmSrvId}, maxPlayers, roundTime, worldType, hiddenRoom});
}

// --- helpers that raise the listener's event for a message

namespace {

// One entry of a dispatch table. A plain function pointer holds no state, which lets the tables be
// compile-time constants, and is why the listener is passed as an argument.
template <class Code, class Message>
struct Row {
  Code code;
  void (*raise)(BattleListener& listener, const Message& message);
};

// Looks up the message's code from the first row to the last and calls the function found there.
// The result tells whether a row exists, not whether the operation succeeded: a JoinRoom response
// with an error code still returns true. If a code were listed twice, only the first row would
// run.
template <class Code, class Message, size_t size>
bool CallHandlerFrom(const Row<Code, Message> (&list)[size], BattleListener& listener, const Message& message) {
  // The projection compares just the code of each row. A number without an enumerator is no
  // problem here, as it simply matches no row.
  const auto row = std::ranges::find(list, Code{message.code}, &Row<Code, Message>::code);
  if (row == std::end(list)) return false;
  // A handler may destroy the listener during this call, so nothing after it may use the listener.
  row->raise(listener, message);
  return true;
}

// Adapts a member function to the signature of a table entry. The handlers are private, so they
// can only be named inside the class, as RaiseRoomResponse does. Calling them here through the
// pointer needs no access.
template <auto handler, class Message>
void Call(BattleListener& listener, const Message& message) {
  (listener.*handler)(message);
}

// Raises `event` for a response that consists of a return code only.
template <auto event>
void RaiseReturnCode(BattleListener& listener, const OperationResponse& response) {
  (listener.*event)(ReturnCode{response.returnCode});
}

// Raises `succeeded` or `failed` for a response that a room connector waits for. A damaged record or an exception in a
// handler counts as a failure.
template <class Record, auto succeeded, auto failed>
void RaiseResultOrFailure(BattleListener& listener, const OperationResponse& response) {
  const auto fail = [&](ReturnCode code, const std::string& message) {
    // Chosen at compile time by the type of the event. OnMakeSquadFailedEvent takes only a code,
    // so the server's message is dropped for it, while OnJoinRoomFailedEvent gets both.
    if constexpr (std::is_same_v<decltype(failed), Event<ReturnCode> BattleListener::*>) {
      (listener.*failed)(code);
    } else {
      (listener.*failed)(code, message);
    }
  };
  if (const ReturnCode code{response.returnCode}; code != ReturnCode::Ok) return fail(code, response.debugMessage);
  // Without a handler for the success, the record is not decoded and no failure is raised either.
  if (!(listener.*succeeded).HasHandlers()) return;
  // The failure event is raised after this block, so an exception from one of its handlers is not
  // caught here. For example, a response with Ok and a damaged record throws WireError in Decode,
  // is recorded for analytics, and then reaches the failure handlers as UnkownError with an empty
  // message.
  try {
    if ((listener.*succeeded).Raise(Decode<Record>(response.parameters))) return;
  } catch (const WireError& error) {
    // Both squad operations use the same record, so a damaged response to MakeCustomBattleSquad is
    // recorded under "MakeSquad: " as well.
    const bool isSquad = std::is_same_v<Record, SquadOperationResponse>;
    ExceptionAnalytic::Instance().AddException("{0}{1}", isSquad ? "MakeSquad: " : ClassOf<Record>().Name() + "=",
                                               error.what());
  }
  fail(ReturnCode::UnkownError, "");
}

void RaiseServerConfig(BattleListener& listener, const OperationResponse& response) {
  listener.OnOperationResponseServerConfig(response.parameters);
}

void RaiseKitsRefreshed(BattleListener& listener, const OperationResponse&) {
  listener.OnRefreshingUserKitsDoneEvent();
}

// The record is decoded whatever the return code says, and handlers get both. They have to look at
// the code before they rely on the record.
void RaiseUsersRoom(BattleListener& listener, const OperationResponse& response) {
  if (!listener.OnGetUsersRoomIDResponse.HasHandlers()) return;
  listener.OnGetUsersRoomIDResponse(Decode<GetUsersRoomIDResponse>(response.parameters),
                                    ReturnCode{response.returnCode});
}

using EventRow = Row<EventCode, EventData>;

// Raises `event` with single fields of the record instead of the whole record.
template <class Record, auto event, auto... fields>
constexpr EventRow kRaiseWithFields{Record::Code, [](BattleListener& listener, const EventData& message) {
                                      // A damaged record throws here, before the event is raised.
                                      // The fields become the event's arguments in the order
                                      // listed in the table row, which must match the event's
                                      // parameters. Several of them are uint8_t, so the compiler
                                      // would not notice a wrong order.
                                      const auto record = Decode<Record>(message.parameters);
                                      (listener.*event)(record.*fields...);
                                    }};

// For messages that have no event of their own. The row also keeps OnEvent from reporting them as
// unknown.
template <class Record>
constexpr EventRow kLogRecord{Record::Code, [](BattleListener&, const EventData& message) {
                                Log::Info("BattleListener [OnEvent(...)] {0}. {1}", Record::Code,
                                          Decode<Record>(message.parameters));
                              }};

// The key is checked before decoding, and even without handlers, so that a table without it gets
// its own log line. The message counts as handled in that case too, because its row was found.
void RaiseNotification(BattleListener& listener, const EventData& message) {
  if (!message.parameters.Has(ParameterKey::Data)) {
    Log::Error("[BattleListener] tavroEvent.Parameters does not contain key PaktoEventKey.Data for {0}",
               NotificationEvent::Code);
  } else if (listener.OnNotificationEvent.HasHandlers()) {
    listener.OnNotificationEvent(Decode<NotificationEvent>(message.parameters).Data);
  }
}

}  // namespace

// --- the handler of each response and event

bool BattleListener::RaiseRoomResponse(const OperationResponse& response) {
  using enum OperationCode;
  using Self = BattleListener;
  // Creating and joining a room share this function, so their listeners can't tell from the event
  // which of the two was answered.
  constexpr auto kHandleJoin =
      &RaiseResultOrFailure<JoinRoomResponse, &Self::OnJoinRoomEvent, &Self::OnJoinRoomFailedEvent>;
  constexpr auto kHandleSquad =
      &RaiseResultOrFailure<SquadOperationResponse, &Self::OnMakeSquadEvent, &Self::OnMakeSquadFailedEvent>;
  // An operation about rooms needs a row here, or its response ends up as an unknown code in
  // OnOperationResponse. The table is static and constant, so it outlives a listener that is
  // destroyed by one of its handlers.
  static constexpr Row<OperationCode, OperationResponse> kResponseHandlers[] = {
      {JoinLobby, &Call<&Self::HandleOnJoinLobbyOperationResponse>},
      {ServerConfig, &RaiseServerConfig},
      {MatchMaker, &RaiseReturnCode<&Self::OnMatchMakerResponse>},
      {MatchMakerDev, &RaiseReturnCode<&Self::OnMatchMakerResponse>},
      {MatchMakerCancel, &RaiseReturnCode<&Self::OnMatchMakerCancelResponse>},
      {MakeSquad, kHandleSquad},
      {MakeCustomBattleSquad, kHandleSquad},
      {JoinSquad, &Call<&Self::HandleOnJoinSquadResponse>},
      {CreateRoom, kHandleJoin},
      {JoinRoom, kHandleJoin},
      {JoinRoomAsSpectator, &RaiseResultOrFailure<JoinRoomAsSpectatorResponse, &Self::OnJoinRoomAsSpectatorEvent,
                                                  &Self::OnJoinRoomAsSpectatorFailedEvent>},
      {Reconnect,
       &RaiseResultOrFailure<ReconnectRoomResponse, &Self::OnReconnectRoomEvent, &Self::OnReconnectRoomFailedEvent>},
      {GetUsersRoomID, &RaiseUsersRoom},
      {RefreshUserKits, &RaiseKitsRefreshed},
      {Leave, &RaiseReturnCode<&Self::OnLeftRoomEvent>}};
  return CallHandlerFrom(kResponseHandlers, *this, response);
}

bool BattleListener::RaiseRoomEvent(const EventData& event) {
  using Self = BattleListener;
  // The rows with fields list them in the order of the event's parameters: for a chat message the
  // sender, the text, the team and the target.
  static constexpr EventRow kEvents[] = {
      kRaiseWithFields<RoomStateUpdatedEvent, &Self::OnChangedRoomStateEvent, &RoomStateUpdatedEvent::RoomState>,
      kRaiseWithFields<ActorLeaveEvent, &Self::OnActorLeaveRoomEvent, &ActorLeaveEvent::ActorNr>,
      kRaiseWithFields<ChatEvent, &Self::OnChatMessageEvent, &ChatEvent::ActorNr, &ChatEvent::Message, &ChatEvent::Team,
                       &ChatEvent::TargetActorNr>,
      {NotificationEvent::Code, &RaiseNotification},
      kLogRecord<JoinSquadEvent>,
      kLogRecord<LeaveSquadEvent>};
  return CallHandlerFrom(kEvents, *this, event);
}

// Decodes the record for failures too, as the log line prints it. If decoding throws, the flag
// keeps its value and neither event is raised.
void BattleListener::HandleOnJoinLobbyOperationResponse(const OperationResponse& response) {
  const auto record = Decode<JoinLobbyResponse>(response.parameters);
  const ReturnCode returnCode{response.returnCode};
  // Set before the events are raised, so that a handler that calls IsJoinedToLobby gets the new
  // state. A refused attempt clears the flag.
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
    // Not const, because the secrets must be taken out of each player's table before the record is
    // logged.
    auto record = Decode<JoinSquadResponse>(response.parameters);
    for (Dictionary& player : record.Players) player = WithoutSecrets(player);
    Log::Info("Battle {0}", record);
  } catch (const WireError& error) {
    // The record is needed only for the log, so a damaged one is noted for analytics and does not
    // fail the join.
    ExceptionAnalytic::Instance().AddException("JoinSquad: {0}", error.what());
  }
}
