#pragma once

#include <deque>

#include "game/rooms/connectors/HelpedRoomConnector.h"

// The attempts to watch a battle. They need no weapon.

// A room that is known, on its server.
class JoinRoomAsSpectatorConnector : public HelpedRoomConnector {
 public:
  JoinRoomAsSpectatorConnector(ServerConfigPtr server, int roomID);
  bool Start() override;

 private:
  void Search() override { Connect<RoomConnectingByIDHelper>(_server, _roomID); }

  const ServerConfigPtr _server;
  const int _roomID;
};

// The room of a user, on this server.
class FindUsersRoomAndJoinAsSpectatorConnector : public HelpedRoomConnector {
 public:
  FindUsersRoomAndJoinAsSpectatorConnector(ServerConfigPtr server, int userID);
  bool Start() override;

 private:
  void Search() override { Connect<RoomConnectingToUsersRoomHelper>(_server, _userID); }

  const ServerConfigPtr _server;
  const int _userID;
};

// The room of a user, wherever it is: all servers are asked in turn, again and again, until the player cancels.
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
  std::deque<ServerConfigPtr> _serversLeft;  // in this pass
};
