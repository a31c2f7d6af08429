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

// This folder is the connection to a battle server: entering a room, staying in it and leaving it, and the servers'
// errors.

class Squad;

// The client's one connection to a battle server, from the search for a room to the end of the battle.
//
// It has no patience of its own: the room connectors choose the server, wait, cancel and try again. They connect, send
// what their way into a room needs, and follow the events. When the room plays, they call LoadRoomAppropriateScene;
// from then on its BattleDriver runs the battle, until one of the ways out is taken.
class BattleServerConnectionController : public SceneSingleton<BattleServerConnectionController> {
 public:
  // --- For the owner of all connections
  void Init();
  void InitializeSingleton() override { Init(); }
  void Restart();  // hears the server, and of the purchases that change the kits
  void Dispose();  // cleans the battle, disconnects, and hears nothing more

  // --- The connection. Each attempt ends in one of the first two events, and each connection in one of the last two.
  // False without a game-logic connection, or when the attempt could not start. While the connection before is closing,
  // the attempt begins after its end, of which nobody hears then.
  bool Connect(const ServerConfigPtr& serverInfo);
  void Disconnect();
  engine::PeerState GetState() const { return _battleListener.Peer().State(); }
  bool IsConnected() const { return GetState() == engine::PeerState::Connected; }
  int Ping() const { return _battleListener.Ping(); }  // milliseconds
  // The machine may have slept: compares the clocks anew.
  bool FetchServerTime();
  std::string GetPeerState() const;
  std::string GetOverallStateDescription() const;
  ServerConfigPtr CurrentServerInfo;  // of the last attempt that started

  engine::Event<> OnConnectedToServerEvent;
  engine::Event<const std::string&> OnConnectionErrorEvent;  // the reason
  // The reason, and whether this side wanted it.
  engine::Event<const std::string&, bool> OnDisconnectedFromServerEvent;

  // --- The way into a room. Each answers whether it was sent; what comes of it is told by the events.
  bool RequestServerConfig();
  // The signature comes from MatchmakerSignature, with the time when it expires.
  bool SendMatchMakerSignature(int tms, const std::string& signature);
  bool SendMatchMakerDevSignature(int tms, const std::string& signature, int16_t maxPlayers,
                                  std::optional<int16_t> roundTime = {}, std::optional<uint8_t> worldType = {},
                                  std::optional<bool> hiddenRoom = {});
  bool SendMatchMakerCancel();
  // What the settings leave open is chosen here.
  void MakeSquad(const std::string& gameLogicHost, const Squad& squad, const std::string& signature,
                 RoomSettingsRequest roomSettings);
  bool JoinSquad(const std::string& gameLogicHost, int battleSquadID);
  bool JoinRoomDEV(int roomId);
  bool JoinRoomAsSpectator(int roomID);
  bool ReconnectRoom(int roomID);
  void RequestUsersRoomID(int userID);

  engine::Event<> OnServerConfigReceived;  // see BattleServerConfigsController
  engine::Event<battle::ReturnCode> OnJoinedToLobbyEvent;
  engine::Event<battle::ReturnCode> OnMatchMakerResponse;
  engine::Event<bool> OnMatchMakerCancelResponse;  // whether the search has ended
  // The squad's number on the battle server, -1 after a failure, and its data.
  engine::Event<battle::ReturnCode, int, const engine::Dictionary&> OnMakeSquadEvent;
  engine::Event<battle::ReturnCode> OnJoinSquadFailedEvent;
  engine::Event<const battle::GetUsersRoomIDResponse&, battle::ReturnCode> OnGetUsersRoomIDResponse;
  // With the server's message.
  engine::Event<battle::ReturnCode, const std::string&> OnJoinedToRoomEvent, OnReconnectedToRoomEvent;
  // What failed for good: the connection ends.
  engine::Event<battle::OperationCode, battle::ReturnCode> OnOperationErrorEvent;
  engine::Event<battle::OperationCode, battle::ReturnCode, gamelogic::GameLogicOperationReturnCode>
      OnGameLogicServerErrorEvent;

  // --- In a room
  using RoomPtr = std::shared_ptr<RoomSettingsResponse>;
  const RoomPtr& CurrentResponsedRoom() const { return _currentResponsedRoom; }  // null outside of rooms
  bool IsUserNowInBattle() const { return _currentResponsedRoom != nullptr; }
  RoomState CurrentRoomState() const;
  engine::Event<RoomState> OnRoomStateChangedEvent;

  // The room plays: its map is loaded and the battle begins.
  void LoadRoomAppropriateScene();
  BattleManager* Battle() const { return _driver.Battle(); }  // null until then

  bool SendChatMessage(const std::string& msgText, uint8_t team = 0);  // whether it went out; team 0: to all
  BattleListener::ChatMessageReceived OnChatMessageEvent;
  void SendRefreshUserKitsRequest();
  engine::Event<> OnRefreshingUserKitsDoneEvent;

  // --- The ways out
  void LeaveRoomByUser();
  void LeaveRoomByTimeout();  // the battle is over
  void LeaveRoomByError(const std::string& reason);
  void LeaveRoomBySearchingOrCreatingTimeout();
  void LeaveRoomFromWaitingForAnotherPlayersStucking();
  void LeaveRoomWithoutDisconnecting();

  engine::Event<battle::ReturnCode> OnLeftRoomEvent;  // the server's answer
  engine::Event<> OnBattleLeftByUserEvent;            // while the battle is still there
  engine::Event<> OnControllerDisposedEvent;

  // --- A player who lost a running battle may come back to it within a minute.
  struct LastDisconnectedRoom {
    int BattleServerID, RoomID;
    float SecondsLeft;  // to go back
  };
  static std::optional<LastDisconnectedRoom> TryGetLastDisconnectedRoomData();
  static void CleanLastDisconnectedRoomData();

  void OnPhysicsStep() override { _driver.FixedUpdate(); }
  void OnFrame() override { _driver.Update(); }
  void OnLateFrame() override { _driver.LateUpdate(); }
  void OnQuit() override;

 private:
  void OnConnectionError(const std::string& reason);
  void OnDisconnected(const std::string& reason);
  void TellFriendsOfNoBattle();
  // False when the client cannot play there; the server is told.
  bool EnterRoom(const char* how, const battle::RoomProperties& gameProperties, int64_t analyticRoomId, RoomState state,
                 bool isSpectator);
  void OnServerConfig(const engine::Dictionary& data);
  void ProcessOperationError(battle::OperationCode code, battle::ReturnCode returnCode);
  static void SetRandomMapIfNeed(RoomSettingsRequest& roomSettings);

  void OnBattleSceneLoaded(GameGlobalRoutineHost& routineHost);

  struct WayOut;
  void LeaveRoom(const WayOut& way);
  void BattleEndDataToAnalytic(int leave) const;
  void CleanBattleData();
  void SaveLastDisconnectedRoomData() const;
  engine::Routine NoteRoom();

  BattleListener _battleListener{engine::PeerProtocol::Udp};
  engine::Subscriptions _subscriptions;
  bool _isManagedDisconnection = false;   // this side has hung up, and the end is still to come
  bool _isLastConnectionClosing = false;  // and the next one waits for that

  std::optional<RoomSettingsRequest> _currentRequestedRoom;  // of the last squad
  RoomPtr _currentResponsedRoom;
  engine::RoutineHandle _notingRoom;
  BattleDriver _driver{_battleListener};
};
