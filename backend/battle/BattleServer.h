#pragma once

#include "backend/battle/AccountLimits.h"
#include "backend/battle/AccountService.h"
#include "backend/battle/Matchmaker.h"
#include "backend/battle/RoomList.h"
#include "backend/battle/Tickets.h"

namespace backend {

struct MapFilter;

// The door of one battle server. It lets signed-in players in, leads them to a room by whichever way they ask for, and
// passes all else that they say on to that room. "BATTTLE" is the application for this; "ROOMS" lists the rooms, and
// "PING" says whether the server takes players.
class BattleServer : public engine::Object {
 public:
  // The server's applications lead here from now on: it must end first.
  BattleServer(int id, engine::Server& server, const Tickets& tickets, AccountClient& accountClient,
               AccountLimits& accountLimits);

  // Runs the steps of the matchmaker and the rooms that are due.
  void Advance();
  int MSecToNextStep() const;
  // Before it is told anything: its clock stands still while nobody is there.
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

  // Each of these has answered where it returns nothing.
  using Result = std::optional<ReturnCode>;
  // Who sees a whole battle, or joins whom he likes, could help his friends.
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

  // The criteria for this mode, on any map that the player may enter and that he has not ruled out.
  RoomCriteria CriteriaOf(const ConnectedPlayer& player, GameModeType mode, const MapFilter& map) const;
  // Why so many more cannot be taken for such a room, or Ok.
  ReturnCode CheckCriteria(const RoomCriteria& criteria, int players) const;
  void Withdraw(ConnectedPlayer& player);  // ends his search and leaves his room
  // An account is in one place only, on whichever server and connection. `goal`: where it keeps the place that it has.
  void LeaveOtherRooms(ConnectedPlayer& player, const Room* goal = nullptr);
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
