#pragma once

#include <map>
#include <memory>
#include <vector>

#include "backend/battle/Room.h"

namespace backend {

// The properties of the room that players search for. If several rooms or maps have them, the server chooses one.
struct RoomCriteria {
  GameModeType mode = GameModeType::TEAM_DEATHMATCH;
  std::vector<std::string> maps;  // system names of the acceptable maps; never empty
  int16_t maxPlayers = 10;
  int16_t minutes = 0, fragLimit = 0;  // 0: the mode's default
  bool hasFriendlyFire = false;
  BattleAIMode bots = BattleAIMode::None;
  bool isHidden = false;  // whether the room is not listed, and other players cannot join it by its id
};

// Opens, finds and advances the rooms of one battle server.
class Rooms {
 public:
  // Room ids start at `firstId`.
  Rooms(int firstId, const BattleSettings& settings, AccountClient& accountClient)
      : _settings(settings), _accountClient(accountClient), _nextId(firstId) {}

  Room& Open(const RoomCriteria& criteria, Room::Access access, BattleTime now);
  Room* Find(int id) const;
  Room* FindUser(int user) const;  // the room where the user has a place, even if disconnected
  // Returns the matchmaker's fullest room that meets the criteria and has places for `players` more players, or null.
  Room* FindPlace(const RoomCriteria& criteria, int players) const;
  void RemoveUser(int user, const Room* except);

  const std::map<int, std::unique_ptr<Room>>& All() const { return _rooms; }
  int CountPlayers() const;

  // Returns the ids of listed rooms that have changed or closed since the last call.
  std::vector<int> Tick(BattleTime now);

 private:
  const BattleSettings& _settings;
  AccountClient& _accountClient;
  std::map<int, std::unique_ptr<Room>> _rooms;
  int _nextId;
};

}  // namespace backend
