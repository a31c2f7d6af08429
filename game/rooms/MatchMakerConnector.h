#pragma once

#include <memory>

#include "game/net/battle/BattleServerConnectionController.h"

// Leads the player from the menu into a battle: it takes the fastest battle server that takes players, shows it the web
// server's word for the search, and waits there for a room that plays. Then the battle begins, and the search is over.
// Leaving ends it, too.
class MatchMakerConnector : public engine::Object {
 public:
  // Ends the search before. What fails is shown.
  static void ConnectToRoom(const RoomSettingsRequest& roomSettings);

 private:
  explicit MatchMakerConnector(const RoomSettingsRequest& roomSettings);

  void OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers);
  void OnReadyMMSignature(int tms, const std::string& sig);
  void OnConnectedToServerEvent();
  void SendSignature2Server();
  void OnMatchMakerServerResponse(battle::ReturnCode code);
  void OnJoinedToRoomEvent(battle::ReturnCode rc, const std::string& debugMsg);
  void ProcessRoomState(RoomState rs);
  void ShowErrorPopup(const std::string& msg);
  static void Dispose() { _currentConnector.reset(); }

  static inline std::unique_ptr<MatchMakerConnector> _currentConnector;  // null while nobody searches

  BattleServerConnectionController& _battle;
  const RoomSettingsRequest _roomSettings;
  ServerConfigPtr _battleServer;
  int _sigTms = 0;  // when the signature expires
  std::string _sig;
};
