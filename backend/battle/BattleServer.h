#pragma once

#include "backend/battle/AccountLimits.h"
#include "backend/battle/AccountService.h"
#include "backend/battle/Matchmaker.h"
#include "backend/battle/RoomList.h"
#include "backend/battle/Tickets.h"

namespace backend {

struct MapFilter;

// Accepts the clients of one battle server. There are three applications. "BATTTLE" authenticates players, places them
// in rooms, and forwards their other operations to the room. "ROOMS" sends the list of rooms. "PING" replies whether
// the server accepts players.
class BattleServer : public engine::Object {
 public:
  // Registers the applications at `server`. `server` must be destroyed before this object.
  BattleServer(int id, engine::Server& server, const Tickets& tickets, AccountClient& accountClient,
               AccountLimits& accountLimits);

  // Runs the due steps of the matchmaker and the rooms.
  void Advance();
  int MSecToNextStep() const;
  // Call it before the server handles received messages. If nobody is playing or searching, it restarts the clock if
  // necessary, and skips the steps that were missed.
  void WakeUp();

  BattleSettings settings;
  const Rooms& AllRooms() const { return _rooms; }

 private:
  using Request = engine::OperationRequest;
  using ReturnCode = battle::ReturnCode;

  void Step(BattleTime time);
  engine::StatusCode Authenticate(engine::ServerClient& client);
  void Serve(ConnectedPlayer& player, const Request& request);
  engine::OperationResponse Availability(uint8_t code) const;

  // The result to send to the client. Empty if the function has already sent a response.
  using Result = std::optional<ReturnCode>;
  // Whether the player may list, join and watch rooms of his choice. Most players may not, because they could help
  // their friends that way.
  bool MayChooseRooms(const ConnectedPlayer& player) const {
    return player.dossier.choosesRooms || !settings.checksRights;
  }
  Result SendConfig(ConnectedPlayer& player, const Request& request);
  Result Match(ConnectedPlayer& player, const Request& request);
  Result MakeDevRoom(ConnectedPlayer& player, const Request& request);
  Result CancelMatch(ConnectedPlayer& player, const Request& request);
  Result MakeSquad(ConnectedPlayer& player, const Request& request);
  Result JoinSquad(ConnectedPlayer& player, const Request& request);
  Result JoinRoom(ConnectedPlayer& player, const Request& request);
  Result Reconnect(ConnectedPlayer& player, const Request& request);
  Result Watch(ConnectedPlayer& player, const Request& request);
  Result FindUsersRoom(ConnectedPlayer& player, const Request& request);
  Result Leave(ConnectedPlayer& player, const Request& request);

  // Returns the criteria for a room with this mode, on the maps that match `map` and are open at the player's level.
  RoomCriteria CriteriaOf(const ConnectedPlayer& player, GameModeType mode, const MapFilter& map) const;
  // Returns Ok if a room for these criteria can take `players` more players, otherwise the reason why it cannot.
  ReturnCode CheckCriteria(const RoomCriteria& criteria, int players) const;
  void Withdraw(ConnectedPlayer& player);  // cancels the search and leaves the room
  // Removes the player from all other rooms and searches, on all servers and connections. If he already has a place in
  // the room `goal`, he keeps it.
  void LeaveOtherRooms(ConnectedPlayer& player, const Room* goal = nullptr);
  bool TakesPlayers() const;
  bool IsIdle() const { return _rooms.All().empty() && _matchmaker.IsEmpty(); }
  BattleTime Now() const { return BattleTime::Of(_server.TimeInMilliseconds()); }

  const int _id;
  engine::Server& _server;
  const Tickets& _tickets;
  AccountClient& _accountClient;
  AccountLimits& _accountLimits;
  Rooms _rooms;
  Matchmaker _matchmaker{_rooms, settings};
  RoomList _list{_rooms};
  BattleTime _lastTick;
};

}  // namespace backend
