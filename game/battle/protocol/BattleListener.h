#pragma once

#include "game/battle/protocol/RoomRecords.h"
#include "game/net/gamelogic/GameLogicProtocol.h"
#include "game/net/realtime/Listener.h"

// The client's end of a connection to a battle server: its operations as calls, its answers and events as records.
// A record is built only where somebody listens.
class BattleListener : public Listener {
 public:
  using Listener::Listener;

  // To the fights' application, as the signed-in player. `host` is "host:port".
  bool Connect(const std::string& host);
  // Refused unless the peer is disconnected.
  bool Connect(const std::string& host, const std::string& appName,
               const std::optional<engine::Dictionary>& authData) override;
  void Disconnect() override;
  // Services the peer, once a connection was ever started.
  virtual void Update();
  bool GameRuns() const { return _gameRuns; }
  int Ping() const { return Peer().RoundTripTime(); }  // milliseconds

  // --- Operations. Each answers whether the peer took it.
  bool OperationRequest(battle::OperationCode operationCode, const engine::Dictionary& data2send = {});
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
  void SendLeaveRoom();
  // `tms` is when the signature expires, `gmSrvId` the game-logic server that the player is connected to.
  bool SendMatchMakerSignature(int tms, const std::string& signature, int gmSrvId);
  bool SendMatchMakerDevSignature(int tms, const std::string& signature, int gmSrvId, int16_t maxPlayers,
                                  std::optional<int16_t> roundTime, std::optional<uint8_t> worldType,
                                  std::optional<bool> hiddenRoom);
  bool SendMatchMakerCancel() { return OperationRequest(battle::OperationCode::MatchMakerCancel); }

  // --- Answers
  engine::Event<> OnJoinLobbyEvent;
  engine::Event<battle::ReturnCode> OnJoinLobbyFailedEvent;
  engine::Event<const battle::JoinRoomResponse&> OnJoinRoomEvent, OnJoinRoomAsSpectatorEvent;
  engine::Event<const battle::ReconnectRoomResponse&> OnReconnectRoomEvent;
  // With the server's message. Also after the event of a success that could not be handled.
  engine::Event<battle::ReturnCode, const std::string&> OnJoinRoomFailedEvent, OnJoinRoomAsSpectatorFailedEvent,
      OnReconnectRoomFailedEvent;
  engine::Event<battle::ReturnCode> OnLeftRoomEvent;
  engine::Event<const battle::SquadOperationResponse&> OnMakeSquadEvent;
  engine::Event<battle::ReturnCode> OnMakeSquadFailedEvent;
  engine::Event<const battle::GetUsersRoomIDResponse&, battle::ReturnCode> OnGetUsersRoomIDResponse;
  engine::Event<battle::ReturnCode> OnMatchMakerResponse, OnMatchMakerCancelResponse;
  engine::Event<const engine::Dictionary&> OnOperationResponseServerConfig;
  engine::Event<> OnRefreshingUserKitsDoneEvent;
  // Any operation that failed because the battle server got an error from the game-logic server.
  engine::Event<battle::OperationCode, battle::ReturnCode, gamelogic::GameLogicOperationReturnCode>
      OnGameLogicServerErrorEvent;

  // --- Events
  engine::Event<RoomState> OnChangedRoomStateEvent;
  // Sender's actor, text, team, target's actor.
  using ChatMessageReceived = engine::Event<uint8_t, const std::string&, uint8_t, uint8_t>;
  ChatMessageReceived OnChatMessageEvent;
  engine::Event<uint8_t> OnActorLeaveRoomEvent;
  engine::Event<const engine::Dictionary&> OnNotificationEvent;  // see battle::NotificationType
  engine::Event<const battle::WorldStateEvent&> OnWorldStateEvent;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;

 protected:
  virtual void OnConnected() { OnConnectedEvent(); }
  // The connection or the attempt is over. `reason` is StatusCode::Disconnect where this side wanted it.
  virtual void OnEnded(engine::StatusCode reason);
  // The connection never stood, or broke off.
  static bool IsConnectionError(engine::StatusCode reason);

 private:
  bool SendSquad(battle::OperationCode code, const std::string& serverGameLogicHost, int squadId,
                 const std::string& signature, engine::Dictionary roomProperties);
  void HandleGameLogicServerError(const engine::OperationResponse& response);

  std::string _host, _appName;  // of the last attempt that started
  bool _gameRuns = false;
  engine::StatusCode _endReason = engine::StatusCode::Disconnect;  // the end itself follows
};
