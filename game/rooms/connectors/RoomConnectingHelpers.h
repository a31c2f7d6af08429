#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

namespace battle {
struct GetUsersRoomIDResponse;
}

// Does the network's part of one job on one battle server: it connects and enters a room. It shows nothing and loads
// nothing, and it is started once.
class RoomConnectingHelper : public engine::Object {
 public:
  // Whether the controller is in the room now; else what the player may be told. Comes once, perhaps inside Connect.
  using WorkDone = engine::Callback<const RoomConnectingHelper&, bool, const std::string&>;

  void Connect();
  // Hears and reports nothing more. The connection stays as it is.
  void Dispose() { ExpireRefs(); }

  const ServerConfigPtr Server;
  // The server does not allow this player to watch, so asking again is no use.
  bool IsForbidden() const { return _isForbidden; }

 protected:
  // `subject` says in the texts what is looked for: "RoomID=5".
  RoomConnectingHelper(const char* name, ServerConfigPtr server, std::string subject, WorkDone onWorkDone);

  virtual void OnConnectedToServerHandler() = 0;
  void JoinAsSpectator(int roomID);
  void Succeed() { Finish(true, ""); }
  // Closes the connection. The step's name is for the log.
  void Fail(const char* step, const std::string& error);

  bool _isForbidden = false;

 private:
  void OnConnected();
  void Finish(bool result, const std::string& error);

  const char* const _name;
  const std::string _subject;
  const WorkDone _onWorkDone;
};

// Enters a room whose id is known, as a spectator.
class RoomConnectingByIDHelper : public RoomConnectingHelper {
 public:
  RoomConnectingByIDHelper(ServerConfigPtr server, int roomID, WorkDone onWorkDone);

 private:
  void OnConnectedToServerHandler() override { JoinAsSpectator(_roomID); }
  const int _roomID;
};

// Asks the server where a user plays, and enters that room as a spectator.
class RoomConnectingToUsersRoomHelper : public RoomConnectingHelper {
 public:
  RoomConnectingToUsersRoomHelper(ServerConfigPtr server, int userID, WorkDone onWorkDone);

 private:
  void OnConnectedToServerHandler() override;
  void OnGetUsersRoomIDResponse(const battle::GetUsersRoomIDResponse& r, battle::ReturnCode rc);
  const int _userID;
};

// Takes the player's place in a room again, once the server has greeted him in its lobby.
class RoomsReconnectingHelper : public RoomConnectingHelper {
 public:
  RoomsReconnectingHelper(ServerConfigPtr battleServer, int roomID, WorkDone onWorkDone);

 private:
  void OnConnectedToServerHandler() override;
  void OnJoinedToLobbyHandler(battle::ReturnCode rc);
  void OnReconnectedToRoomHandler(battle::ReturnCode rc, const std::string& debugMsg);
  const int _roomID;
};
