#pragma once

#include <vector>

#include "game/maps/settings/RoomSettings.h"
#include "game/rooms/connectors/BaseRoomConnector.h"

// The attempt behind the battle button. It takes the fastest battle server that takes players, shows it the web
// server's word for the search, and waits there for a room.
class MatchMakerConnector : public BaseRoomConnector {
 public:
  explicit MatchMakerConnector(const RoomSettingsRequest& roomSettings);
  bool Start() override;

 protected:
  void Search() override;
  void SendRequest() final;
  void OnCancelSearchingBtnClickedHandler() override;

  // What the developers' attempts do in their own way.
  virtual void OpenWindow();
  virtual void RequestSignature();
  virtual bool SendSignature2Server();  // whether the server searches from now on

  // Asks for the signature, and then connects.
  void SelectBattleServer(ServerConfigPtr server);

  RoomSettingsRequest _roomSettings;
  int _sigTms = 0;  // when the signature expires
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
  void StayWithServer();
  void StartFromBegin(battle::ReturnCode code);
  void OnMatchMakerCancelResponse(bool canCancel);

  std::vector<ServerConfigPtr> _availServers;  // the fastest first
  size_t _serverIndex = 0;                     // grows with each server that has no place
  ServerConfigPtr _selectedServer;
  bool _hasSpareServer = false;     // takes the place of the selected one, should that be lost before there is a room
  bool _isServerSearching = false;  // only the server can end the search then
  bool _isClosing = false;          // the player has asked for that
  bool _wasSignatureRefused = false;
};

// Makes a room with settings of its own, or enters one from the room list.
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
  ServerConfigPtr _joinSrv;  // null: a room is made
};
