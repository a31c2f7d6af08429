#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

namespace battle {
struct GetUsersRoomIDResponse;
}

// Connects to one battle server and enters a room there. Has no user interface and loads no scene. Each instance is
// used once.
class RoomConnectingHelper : public engine::Object {
 public:
  // Receives the helper, whether the player has entered the room, and otherwise an error text for the player. Called
  // once, possibly inside Connect.
  using WorkDone = engine::Callback<const RoomConnectingHelper&, bool, const std::string&>;

  void Connect();
  // Drops all subscriptions; the callback is not called any more. Does not close the connection.
  void Dispose() { ExpireRefs(); }

  const ServerConfigPtr Server;
  // Whether the server does not allow this player to watch. Repeating the request is then useless.
  bool IsForbidden() const { return _isForbidden; }

 protected:
  // `subject` names the room or user in error texts, such as "RoomID=5".
  RoomConnectingHelper(const char* name, ServerConfigPtr server, std::string subject, WorkDone onWorkDone);

  virtual void OnConnectedToServerHandler() = 0;
  void JoinAsSpectator(int roomID);
  void Succeed() { Finish(true, ""); }
  // Closes the connection and reports the failure. `step` is only logged.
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

// Returns to the player's place in a room. The server accepts that only after it has let the client into its lobby.
class RoomsReconnectingHelper : public RoomConnectingHelper {
 public:
  RoomsReconnectingHelper(ServerConfigPtr battleServer, int roomID, WorkDone onWorkDone);

 private:
  void OnConnectedToServerHandler() override;
  void OnJoinedToLobbyHandler(battle::ReturnCode rc);
  void OnReconnectedToRoomHandler(battle::ReturnCode rc, const std::string& debugMsg);
  const int _roomID;
};
