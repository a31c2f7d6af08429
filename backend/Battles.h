#pragma once

#include <map>
#include <memory>

#include "backend/Application.h"
#include "game/battle/protocol/RoomRecords.h"

namespace backend {

// The rooms of one battle server. "BATTTLE" leads players into them and out again, "ROOMS" lists them, and "PING" says
// that the server takes players.
class Battles : public Application {
 public:
  explicit Battles(Accounts& accounts);
  ~Battles() override;

  // Instead of the base's: to one server only, with all three applications.
  void AddTo(engine::Server& server);

  // The signed text that lets a player look for a battle until this time, in seconds since 1970.
  static std::string Admit(Accounts& accounts, const Account& player, GameModeType mode, int map, int until);

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  struct Room {
    battle::RoomProperties properties;
    RoomState state = RoomState::WaitingPlayer;
    int startTime = 0;           // on the server's clock
    std::map<int, int> players;  // by actor number; who loses the connection keeps the place
    double lastSeen = 0;         // when a player was connected, in seconds on the real clock
  };
  class RoomList;

  // One that plays this, with a free place; null when no map allows it. Zeros leave the choice to the server.
  Room* FindRoom(GameModeType mode, int map);
  void Enter(engine::ServerClient& client, const Account& account, Room& room);
  void Leave(const Account& account);
  void RemoveForgottenRooms();

  Room* RoomOf(const Account& account);
  static int ActorOf(const Room& room, const Account& account);  // 0: not in this room
  static bool IsFull(const Room& room) { return std::ssize(room.players) >= room.properties.MaxPlayers; }
  void TellRoom(const Room& room, battle::EventCode code, const engine::Dictionary& parameters) const;
  static engine::Array RowOf(const Room& room);

  engine::Server* _server = nullptr;
  std::unique_ptr<RoomList> _list;
  std::map<int, Room> _rooms;
  static inline int _lastRoom = 0;  // no two servers have a room of one id
};

}  // namespace backend
