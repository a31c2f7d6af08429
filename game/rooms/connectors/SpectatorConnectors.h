#pragma once

#include <deque>

#include "game/rooms/connectors/HelpedRoomConnector.h"

// The connectors for spectators. A spectator's kit need not have a weapon.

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

// Watches the room in which a user plays on any server. Asks the servers one after the other. If the user is on none of
// them, starts again, until the player cancels.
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
  std::deque<ServerConfigPtr> _serversLeft;  // servers still to be asked before the search starts again
};
