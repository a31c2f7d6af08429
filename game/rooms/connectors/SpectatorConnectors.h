#pragma once

#include <deque>

#include "game/rooms/connectors/HelpedRoomConnector.h"

// The attempts to watch a battle. They do not check for a weapon.

// Watches a certain room.
class JoinRoomAsSpectatorConnector : public HelpedRoomConnector {
 public:
  JoinRoomAsSpectatorConnector(ServerConfigPtr server, int roomID);
  bool Start() override;

 private:
  void Search() override { Connect<RoomConnectingByIDHelper>(_server, _roomID); }

  const ServerConfigPtr _server;
  const int _roomID;
};

// Watches the room in which a user plays on `server`.
class FindUsersRoomAndJoinAsSpectatorConnector : public HelpedRoomConnector {
 public:
  FindUsersRoomAndJoinAsSpectatorConnector(ServerConfigPtr server, int userID);
  bool Start() override;

 private:
  void Search() override { Connect<RoomConnectingToUsersRoomHelper>(_server, _userID); }

  const ServerConfigPtr _server;
  const int _userID;
};

// Watches the room in which a user plays on any server. Asks all servers in turn, and repeats that until the player
// cancels.
class FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector : public HelpedRoomConnector {
 public:
  explicit FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector(int userID);
  bool Start() override;

 private:
  void Search() override;
  void AskNextServer();
  void OnHelperSucceeded() override;
  void OnHelperFailed(const RoomConnectingHelper& helper, const std::string& error) override;

  const int _userID;
  std::deque<ServerConfigPtr> _serversLeft;  // servers that have not been asked yet in this round
};
