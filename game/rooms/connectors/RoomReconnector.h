#pragma once

#include "game/rooms/connectors/HelpedRoomConnector.h"

// Returns to a battle after a lost connection. The battle's server still keeps the player's place.
class RoomReconnector : public HelpedRoomConnector {
 public:
  RoomReconnector(int battleServerID, int roomID);
  bool Start() override;

 private:
  void Search() override;
  void OnHelperFailed(const RoomConnectingHelper& helper, const std::string& error) override;

  const int _battleServerID, _roomID;
  ServerConfigPtr _battleServerConfig;
};
