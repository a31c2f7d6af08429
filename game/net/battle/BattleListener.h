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

// The client's end of a connection to a battle server: it sends records, and raises an event for each that arrives. A
// record is decoded only where somebody listens. One that is damaged raises nothing: the peer logs it and reads on.
//
//   listener.OnReloadWeaponResponse.Add(this, &WeaponController::OnReloaded);
//   listener.Send(battle::ReloadWeaponRequest{.WpnID = id, .TimeWhenReloadingWasStarted = now});
//
// Include the header of the records that you use; README.md says where they are.
class BattleListener : public Listener {
 public:
  using Listener::Listener;

  // To the fights' application, as the signed-in player. `host` is "host:port".
  bool Connect(const std::string& host);
  // Refused while another connection stands or is being made. After Disconnect it begins when that one has ended.
  bool Connect(const std::string& host, const std::string& appName,
               const std::optional<engine::Dictionary>& authData) override;
  void Disconnect() override;
  // Services the peer, once a connection was ever started.
  virtual void Update();
  bool GameRuns() const { return _gameRuns; }
  bool IsJoinedToLobby() const { return _isJoinedToLobby; }
  int Ping() const { return Peer().RoundTripTime(); }  // milliseconds

  // --- Operations. Each answers whether the peer took it.
  // Any record of operations/ or modes/ModeRequests.h.
  template <class Request>
  bool Send(const Request& request);
  bool OperationRequest(battle::OperationCode operationCode, const engine::Dictionary& data2send = {},
                        battle::Delivery delivery = {});

  bool OperationServerConfig() { return OperationRequest(battle::OperationCode::ServerConfig); }
  bool SendJoinLobby() { return OperationRequest(battle::OperationCode::JoinLobby); }
  // The room's settings go along; see RoomSettingsRequest::Serialize.
  bool SendMakeSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                     engine::Dictionary roomProperties);
  bool SendMakeCustomBattleSquad(const std::string& serverGameLogicHost, int squadId, const std::string& signature,
                                 engine::Dictionary roomProperties);
  bool SendSquadJoin(const std::string& serverGameLogicHost, int squadId, int16_t ulvl);
  bool SendJoinRoom(const std::string& userAuthKey, int16_t ulvl, const std::string& serverGameLogicId, int roomId);
  bool SendReconnectRoom(int roomId);
  bool SendJoinRoomAsSpectator(int roomId);
  bool SendGetUsersRoomID(int userID);
  // Team 0: to all. Target 0: to nobody in particular.
  bool SendChatMessage(const std::string& message, uint8_t team, uint8_t targetActorId);
  void SendLeaveRoom() { OperationRequest(battle::OperationCode::Leave); }
  // `tms` is when the signature expires, `gmSrvId` the game-logic server that the player is connected to.
  bool SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId);
  bool SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                  std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                  std::optional<bool> hiddenRoom);
  bool SendMatchMakerCancel() { return OperationRequest(battle::OperationCode::MatchMakerCancel); }

  // --- On the way into a room
  engine::Event<> OnJoinLobbyEvent;
  engine::Event<battle::ReturnCode> OnJoinLobbyFailedEvent;
  engine::Event<const battle::JoinRoomResponse&> OnJoinRoomEvent;
  engine::Event<const battle::JoinRoomAsSpectatorResponse&> OnJoinRoomAsSpectatorEvent;
  engine::Event<const battle::ReconnectRoomResponse&> OnReconnectRoomEvent;
  // With the server's message. UnkownError here and for squads: the server agreed, but its answer is damaged
  // or a handler has failed on it.
  engine::Event<battle::ReturnCode, const std::string&> OnJoinRoomFailedEvent, OnJoinRoomAsSpectatorFailedEvent,
      OnReconnectRoomFailedEvent;
  engine::Event<const battle::SquadOperationResponse&> OnMakeSquadEvent;
  engine::Event<battle::ReturnCode> OnMakeSquadFailedEvent;
  engine::Event<battle::ReturnCode> OnJoinSquadFailedEvent;  // who is let in hears next of the room
  engine::Event<const battle::GetUsersRoomIDResponse&, battle::ReturnCode> OnGetUsersRoomIDResponse;
  engine::Event<battle::ReturnCode> OnMatchMakerResponse, OnMatchMakerCancelResponse;
  engine::Event<const engine::Dictionary&> OnOperationResponseServerConfig;
  // Any operation that failed because the battle server got an error from the game-logic server. After its own event.
  engine::Event<battle::OperationCode, battle::ReturnCode, gamelogic::GameLogicOperationReturnCode>
      OnGameLogicServerErrorEvent;

  // --- In a room
  engine::Event<RoomState> OnChangedRoomStateEvent;
  // Sender's actor, text, team, target's actor.
  using ChatMessageReceived = engine::Event<uint8_t, const std::string&, uint8_t, uint8_t>;
  ChatMessageReceived OnChatMessageEvent;
  engine::Event<uint8_t> OnActorLeaveRoomEvent;
  engine::Event<const engine::Dictionary&> OnNotificationEvent;  // see battle::NotificationType
  engine::Event<> OnRefreshingUserKitsDoneEvent;
  engine::Event<battle::ReturnCode> OnLeftRoomEvent;

  // --- In the fight
  // Null: the operation itself failed, or its type has no answer.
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
  // The connection or the attempt is over. `reason` is StatusCode::Disconnect where this side wanted it.
  virtual void OnEnded(engine::StatusCode reason);
  // The connection never stood, or broke off.
  static bool IsConnectionError(engine::StatusCode reason);

 private:
  // False for a message of another kind.
  bool RaiseFightEvent(const engine::EventData& event);
  bool RaiseFightResponse(const engine::OperationResponse& response);
  bool RaiseRoomEvent(const engine::EventData& event);
  bool RaiseRoomResponse(const engine::OperationResponse& response);
  void HandleOnJoinLobbyOperationResponse(const engine::OperationResponse& response);
  void HandleOnJoinSquadResponse(const engine::OperationResponse& response);
  void HandleGameLogicServerError(const engine::OperationResponse& response);

  std::string _host, _appName;  // of the last attempt that started
  bool _gameRuns = false, _isJoinedToLobby = false;
  engine::StatusCode _endReason = engine::StatusCode::Disconnect;  // the end itself follows
};

template <class Request>
bool BattleListener::Send(const Request& request) {
  if constexpr (requires { Request::IsLogged; }) engine::Log::Info("[BattleListener.Send] {0}", request);
  battle::Delivery delivery;
  if constexpr (requires { Request::SentAs; }) delivery = Request::SentAs;
  return OperationRequest(Request::Code, Encode(request), delivery);
}
