#pragma once

#include <vector>

#include "game/maps/settings/RoomSettings.h"
#include "game/rooms/connectors/BaseRoomConnector.h"

// Searches for a battle after the player has pressed the battle button. Chooses the fastest battle server that accepts
// players, sends it a signature issued by the web server, and waits until this server has found a room.
class MatchMakerConnector : public BaseRoomConnector {
 public:
  explicit MatchMakerConnector(const RoomSettingsRequest& roomSettings);
  bool Start() override;

 protected:
  void Search() override;
  void SendRequest() final;
  void OnCancelSearchingBtnClickedHandler() override;

  // The steps that MatchMakerConnectorDev replaces.
  virtual void OpenWindow();
  virtual void RequestSignature();
  virtual bool SendSignature2Server();  // returns whether the server searches for a room from now on

  // Requests a signature from the web server, and then connects to `server`.
  void SelectBattleServer(ServerConfigPtr server);

  RoomSettingsRequest _roomSettings;
  int _sigTms = 0;  // when the signature expires: Unix seconds on the web server's clock
  std::string _sig;

 private:
  void OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers);
  void SelectListedServer();
  void OnReadyMMSignature(int tms, const std::string& sig);
  void ConnectToSelectedServer();
  void OnMatchMakerServerResponse(battle::ReturnCode code);
  void TryNextServer();
  void OnConnectionErrorEvent(const std::string& reason) override;
  void OnDisconnectedWhileSearching(const std::string& reason, bool isManagedDisconnection);
  void ReplaceLostServer(const std::string& reason);
  void DropSpareServer();
  void StartFromBegin(battle::ReturnCode code);
  void OnMatchMakerCancelResponse(bool canCancel);

  std::vector<ServerConfigPtr> _availServers;  // sorted by ping
  size_t _serverIndex = 0;                     // index of the server to try; incremented when a server is full
  ServerConfigPtr _selectedServer;
  bool _hasSpareServer = false;     // whether to try another server if the connection to this one is lost
  bool _isServerSearching = false;  // the server is searching for a room, and has to confirm a cancellation
  bool _isClosing = false;          // the player has cancelled
  bool _wasSignatureRefused = false;
};

// Creates a room with the given settings, or enters one from the room list.
class MatchMakerConnectorDev : public MatchMakerConnector {
 public:
  using MatchMakerConnector::MatchMakerConnector;
  MatchMakerConnectorDev(int roomId, ServerConfigPtr srv);

 private:
  void OpenWindow() override;
  void Search() override;
  void RequestSignature() override;
  bool SendSignature2Server() override;

  int _joinRoomId = 0;
  ServerConfigPtr _joinSrv;  // null: create a room
};
