#pragma once

#include <memory>
#include <optional>

#include "game/battle/connection/BattleDriver.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/servers/ServerConfig.h"

// This folder has the connection to a battle server: joining a room, staying in it and leaving it, and the handling of
// server errors.

class Squad;

// The client's only connection to a battle server, from the search for a room to the end of the battle.
//
// It has no timeouts of its own: the room connectors choose the server, wait, cancel and retry. They call Connect, send
// the requests that lead into a room, and subscribe to the events. When the room starts, they call
// LoadRoomAppropriateScene. From then on the BattleDriver runs the battle, until one of the functions under "Leaving"
// is called.
class BattleServerConnectionController : public SceneSingleton<BattleServerConnectionController> {
 public:
  // --- Called by the owner of all connections
  void Init();
  void InitializeSingleton() override { Init(); }
  void Restart();  // subscribes to the server's events, and to purchases that change the kits
  void Dispose();  // cleans up the battle, disconnects and unsubscribes

  // --- The connection. Each attempt raises OnConnectedToServerEvent or OnConnectionErrorEvent. The end of a connection
  // raises OnConnectionErrorEvent or OnDisconnectedFromServerEvent.

  // Returns false without a game-logic connection, or if the attempt could not start. If the previous connection is
  // still closing, the attempt starts afterwards, and no event reports the end of the previous connection.
  bool Connect(const ServerConfigPtr& serverInfo);
  void Disconnect();
  engine::PeerState GetState() const { return _battleListener.Peer().State(); }
  bool IsConnected() const { return GetState() == engine::PeerState::Connected; }
  int Ping() const { return _battleListener.Ping(); }  // milliseconds
  // Synchronises the clock again, for example after the computer was asleep.
  bool FetchServerTime();
  std::string GetPeerState() const;
  std::string GetOverallStateDescription() const;
  ServerConfigPtr CurrentServerInfo;  // server of the latest connection attempt

  engine::Event<> OnConnectedToServerEvent;
  engine::Event<const std::string&> OnConnectionErrorEvent;  // the argument is the reason
  // The arguments: the reason, and whether the client closed the connection itself.
  engine::Event<const std::string&, bool> OnDisconnectedFromServerEvent;

  // --- Joining a room. Each function returns whether the request was sent; the result arrives as an event.
  bool RequestServerConfig();
  // Sends the permission to search for a battle. `signature` comes from MatchmakerSignature, `tms` is the time at which
  // it expires.
  bool SendMatchMakerSignature(int tms, const std::string& signature);
  bool SendMatchMakerDevSignature(int tms, const std::string& signature, int16_t maxPlayers,
                                  std::optional<int16_t> roundTime = {}, std::optional<uint8_t> worldType = {},
                                  std::optional<bool> hiddenRoom = {});
  bool SendMatchMakerCancel();
  // Requests a new squad. Chooses the values that are missing in `roomSettings`, such as the map.
  void MakeSquad(const std::string& gameLogicHost, const Squad& squad, const std::string& signature,
                 RoomSettingsRequest roomSettings);
  bool JoinSquad(const std::string& gameLogicHost, int battleSquadID);
  bool JoinRoomDEV(int roomId);
  bool JoinRoomAsSpectator(int roomID);
  bool ReconnectRoom(int roomID);
  void RequestUsersRoomID(int userID);

  engine::Event<> OnServerConfigReceived;  // the configuration is in BattleServerConfigsController
  engine::Event<battle::ReturnCode> OnJoinedToLobbyEvent;
  engine::Event<battle::ReturnCode> OnMatchMakerResponse;
  engine::Event<bool> OnMatchMakerCancelResponse;  // whether the search has been cancelled
  // The squad's id on the battle server (-1 after a failure), and its data.
  engine::Event<battle::ReturnCode, int, const engine::Dictionary&> OnMakeSquadEvent;
  engine::Event<battle::ReturnCode> OnJoinSquadFailedEvent;
  engine::Event<const battle::GetUsersRoomIDResponse&, battle::ReturnCode> OnGetUsersRoomIDResponse;
  // The string is the server's message.
  engine::Event<battle::ReturnCode, const std::string&> OnJoinedToRoomEvent, OnReconnectedToRoomEvent;
  // Raised for fatal errors. The connection is closed afterwards.
  engine::Event<battle::OperationCode, battle::ReturnCode> OnOperationErrorEvent;
  engine::Event<battle::OperationCode, battle::ReturnCode, gamelogic::GameLogicOperationReturnCode>
      OnGameLogicServerErrorEvent;

  // --- In a room
  using RoomPtr = std::shared_ptr<RoomSettingsResponse>;
  const RoomPtr& CurrentResponsedRoom() const { return _currentResponsedRoom; }  // null outside of rooms
  bool IsUserNowInBattle() const { return _currentResponsedRoom != nullptr; }
  RoomState CurrentRoomState() const;
  engine::Event<RoomState> OnRoomStateChangedEvent;

  // Called when the room has started: loads the map and begins the battle.
  void LoadRoomAppropriateScene();
  BattleManager* Battle() const { return _driver.Battle(); }  // null until the battle begins

  // Returns whether the message was sent. Team 0: to all players.
  bool SendChatMessage(const std::string& msgText, uint8_t team = 0);
  BattleListener::ChatMessageReceived OnChatMessageEvent;
  void SendRefreshUserKitsRequest();
  engine::Event<> OnRefreshingUserKitsDoneEvent;

  // --- Leaving
  void LeaveRoomByUser();
  void LeaveRoomByTimeout();  // called when the battle is over
  void LeaveRoomByError(const std::string& reason);
  void LeaveRoomBySearchingOrCreatingTimeout();
  void LeaveRoomFromWaitingForAnotherPlayersStucking();
  void LeaveRoomWithoutDisconnecting();

  engine::Event<battle::ReturnCode> OnLeftRoomEvent;  // the server's reply
  engine::Event<> OnBattleLeftByUserEvent;            // raised before the battle is cleaned up
  engine::Event<> OnControllerDisposedEvent;

  // --- Reconnecting. A player who lost the connection to a running battle can return within a minute.
  struct LastDisconnectedRoom {
    int BattleServerID, RoomID;
    float SecondsLeft;  // until the player can no longer return
  };
  static std::optional<LastDisconnectedRoom> TryGetLastDisconnectedRoomData();
  static void CleanLastDisconnectedRoomData();

  void OnPhysicsStep() override { _driver.FixedUpdate(); }
  void OnFrame() override;
  void OnLateFrame() override { _driver.LateUpdate(); }
  void OnQuit() override;

 private:
  void OnConnectionError(const std::string& reason);
  void OnDisconnected(const std::string& reason);
  void SendNotInBattle();
  // Stores the room that the client has joined. If the client does not know the room's map, leaves the room again and
  // returns false.
  bool EnterRoom(const char* how, const battle::RoomProperties& gameProperties, int64_t analyticRoomId, RoomState state,
                 bool isSpectator);
  void OnServerConfig(const engine::Dictionary& data);
  void ProcessOperationError(battle::OperationCode code, battle::ReturnCode returnCode);
  static void SetRandomMapIfNeed(RoomSettingsRequest& roomSettings);

  void OnBattleSceneLoaded(GameGlobalRoutineHost& routineHost);

  struct LeaveOptions;
  void LeaveRoom(const LeaveOptions& options);
  void BattleEndDataToAnalytic(int leave) const;
  void CleanBattleData();
  void NoteInterruption();
  void SaveLastDisconnectedRoomData();
  engine::Routine SaveRoomRegularly();

  BattleListener _battleListener{engine::PeerProtocol::Udp};
  engine::Subscriptions _subscriptions;
  // The client has closed the connection, but the disconnect event is still pending.
  bool _isManagedDisconnection = false;
  bool _isLastConnectionClosing = false;  // the next attempt waits for the end of the previous connection

  std::optional<RoomSettingsRequest> _currentRequestedRoom;  // room settings of the last squad that this client created
  RoomPtr _currentResponsedRoom;
  engine::RoutineHandle _roomSaving;
  int64_t _lastFrameMSec = 0;  // UTC
  // Whether the server no longer keeps the player's place, because the game was suspended for too long.
  bool _hasLostPlace = false;
  BattleDriver _driver{_battleListener};
};
