#pragma once

#include "engine/base/Log.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/realtime/Listener.h"

namespace battle {
struct JoinRoomResponse;
struct JoinRoomAsSpectatorResponse;
struct ReconnectRoomResponse;
struct SquadOperationResponse;
struct GetUsersRoomIDResponse;
struct GameModeUniqueOperationResponse;
#define BATTLE_EVENT(Name, Record) struct Record;
#define BATTLE_RESPONSE(Name, Record) struct Record;
#include "game/net/battle/FightMessages.inl"
}  // namespace battle

// The client's end of a connection to a battle server. Sends records, and raises an event for each record received.
// Records are only decoded if their event has handlers. For a damaged record no event is raised; the peer logs it.
//
//   listener.OnReloadWeaponResponse.Add(this, &WeaponController::OnReloaded);
//   listener.Send(battle::ReloadWeaponRequest{.WpnID = id, .TimeWhenReloadingWasStarted = now});
//
// Include the header of the records that you use; README.md lists them.
class BattleListener : public Listener {
 public:
  using Listener::Listener;

  // Connects to the server's battle application as the signed-in player. `host` is "host:port".
  bool Connect(const std::string& host);
  // Returns false if there is a connection or a pending attempt. After Disconnect, the attempt starts once the previous
  // connection has ended.
  bool Connect(const std::string& host, const std::string& appName,
               const std::optional<engine::Dictionary>& authData) override;
  void Disconnect() override;
  // Services the peer. Does nothing before the first connection attempt.
  virtual void Update();
  bool GameRuns() const { return _gameRuns; }
  bool IsJoinedToLobby() const { return _isJoinedToLobby; }
  int Ping() const { return Peer().RoundTripTime(); }  // milliseconds

  // --- Operations. Each returns whether the peer accepted the message.
  // Sends any record of operations/ or modes/ModeRequests.h.
  template <class Request>
  bool Send(const Request& request);
  bool OperationRequest(battle::OperationCode operationCode, const engine::Dictionary& data2send = {},
                        battle::Delivery delivery = {});

  bool OperationServerConfig() { return OperationRequest(battle::OperationCode::ServerConfig); }
  bool SendJoinLobby() { return OperationRequest(battle::OperationCode::JoinLobby); }
  // `roomProperties` come from RoomSettingsRequest::Serialize.
  bool SendMakeSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                     engine::Dictionary roomProperties);
  bool SendMakeCustomBattleSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                                 engine::Dictionary roomProperties);
  bool SendSquadJoin(const std::string& serverGameLogicHost, int squadId, int16_t ulvl);
  bool SendJoinRoom(const std::string& userAuthKey, int16_t ulvl, const std::string& serverGameLogicId, int roomId);
  bool SendReconnectRoom(int roomId);
  bool SendJoinRoomAsSpectator(int roomId);
  bool SendGetUsersRoomID(int userID);
  // `team` 0: all teams. `targetActorId` 0: no particular player.
  bool SendChatMessage(const std::string& message, uint8_t team, uint8_t targetActorId);
  void SendLeaveRoom() { OperationRequest(battle::OperationCode::Leave); }
  // `tms` is the time when the signature expires, `gmSrvId` the id of the client's game-logic server.
  bool SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId);
  bool SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                  std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                  std::optional<bool> hiddenRoom);
  bool SendMatchMakerCancel() { return OperationRequest(battle::OperationCode::MatchMakerCancel); }

  // --- Events about joining rooms and squads
  engine::Event<> OnJoinLobbyEvent;
  engine::Event<battle::ReturnCode> OnJoinLobbyFailedEvent;
  engine::Event<const battle::JoinRoomResponse&> OnJoinRoomEvent;
  engine::Event<const battle::JoinRoomAsSpectatorResponse&> OnJoinRoomAsSpectatorEvent;
  engine::Event<const battle::ReconnectRoomResponse&> OnReconnectRoomEvent;
  // The second argument is the server's message. The return code UnkownError means that the server agreed, but its
  // response is damaged or a handler has thrown. OnMakeSquadFailedEvent uses it in the same way.
  engine::Event<battle::ReturnCode, const std::string&> OnJoinRoomFailedEvent, OnJoinRoomAsSpectatorFailedEvent,
      OnReconnectRoomFailedEvent;
  engine::Event<const battle::SquadOperationResponse&> OnMakeSquadEvent;
  engine::Event<battle::ReturnCode> OnMakeSquadFailedEvent;
  engine::Event<battle::ReturnCode> OnJoinSquadFailedEvent;  // after a success, OnJoinRoomEvent is raised instead
  engine::Event<const battle::GetUsersRoomIDResponse&, battle::ReturnCode> OnGetUsersRoomIDResponse;
  engine::Event<battle::ReturnCode> OnMatchMakerResponse, OnMatchMakerCancelResponse;
  engine::Event<const engine::Dictionary&> OnOperationResponseServerConfig;
  // An operation failed because the battle server got an error from the game-logic server. Raised after the operation's
  // own event.
  engine::Event<battle::OperationCode, battle::ReturnCode, gamelogic::GameLogicOperationReturnCode>
      OnGameLogicServerErrorEvent;

  // --- Events in a room
  engine::Event<RoomState> OnChangedRoomStateEvent;
  // Sender's actor number, text, team, target's actor number.
  using ChatMessageReceived = engine::Event<uint8_t, const std::string&, uint8_t, uint8_t>;
  ChatMessageReceived OnChatMessageEvent;
  engine::Event<uint8_t> OnActorLeaveRoomEvent;
  engine::Event<const engine::Dictionary&> OnNotificationEvent;  // the argument is NotificationEvent::Data
  engine::Event<> OnRefreshingUserKitsDoneEvent;
  engine::Event<battle::ReturnCode> OnLeftRoomEvent;

  // --- Events about the fight
  // The record is null if the return code is an error, or if there is no record for the operation's type.
  engine::Event<const battle::GameModeUniqueOperationResponse*> OnGameModeUniqueOperationResponse;
#define BATTLE_EVENT(Name, Record) engine::Event<const battle::Record&> Name;
#define BATTLE_RESPONSE(Name, Record) engine::Event<const battle::Record&> Name;
#include "game/net/battle/FightMessages.inl"

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;

 protected:
  virtual void OnConnected() {
    OnConnectedEvent();
  }
  // Called when the connection or the attempt has ended. `reason` is StatusCode::Disconnect if the client closed it.
  virtual void OnEnded(engine::StatusCode reason);
  // Whether `reason` means that the connection could not be established, or failed.
  static bool IsConnectionError(engine::StatusCode reason);

 private:
  // Each of these four functions handles one group of messages, and returns false for all other messages.
  bool RaiseFightEvent(const engine::EventData& event);
  bool RaiseFightResponse(const engine::OperationResponse& response);
  bool RaiseRoomEvent(const engine::EventData& event);
  bool RaiseRoomResponse(const engine::OperationResponse& response);
  void HandleOnJoinLobbyOperationResponse(const engine::OperationResponse& response);
  void HandleOnJoinSquadResponse(const engine::OperationResponse& response);
  void HandleGameLogicServerError(const engine::OperationResponse& response);

  std::string _host, _appName;  // address and application of the last connection attempt
  bool _gameRuns = false, _isJoinedToLobby = false;
  // Why the connection is ending. The peer reports the reason before the status Disconnect, which triggers OnEnded.
  engine::StatusCode _endReason = engine::StatusCode::Disconnect;
};

template <class Request>
bool BattleListener::Send(const Request& request) {
  if constexpr (requires { Request::IsLogged; }) engine::Log::Info("[BattleListener.Send] {0}", request);
  battle::Delivery delivery;
  if constexpr (requires { Request::SentAs; }) delivery = Request::SentAs;
  return OperationRequest(Request::Code, Encode(request), delivery);
}
