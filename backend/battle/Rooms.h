#pragma once

#include <map>
#include <memory>
#include <vector>

#include "backend/battle/Room.h"

namespace backend {

// The room that somebody asks for. What he leaves open, the server chooses.
struct RoomCriteria {
  GameModeType mode = GameModeType::TEAM_DEATHMATCH;
  std::vector<std::string> maps;  // any of these, by system name; never none
  int16_t maxPlayers = 10;
  int16_t minutes = 0, fragLimit = 0;  // 0: the mode's usual ones
  bool hasFriendlyFire = false;
  BattleAIMode bots = BattleAIMode::None;
  bool isHidden = false;  // from the list, and from those who would join by its id
};

// The rooms of one battle server: opens them, finds them, and lets each of them advance.
class Rooms {
 public:
  // Room ids count from `firstId`.
  Rooms(int firstId, const BattleSettings& settings, AccountClient& accountClient)
      : _settings(settings), _accountClient(accountClient), _nextId(firstId) {}

  Room& Open(const RoomCriteria& criteria, Room::Access access, BattleTime now);
  Room* Find(int id) const;
  Room* FindUser(int user) const;  // where he has a place, connected or not
  // The fullest room of the matchmaker that meets the criteria and has a place for so many; null when there is none.
  Room* FindPlace(const RoomCriteria& criteria, int players) const;
  void RemoveUser(int user, const Room* except);

  const std::map<int, std::unique_ptr<Room>>& All() const { return _rooms; }
  int CountPlayers() const;

  // Returns the ids of the listed rooms that have changed or closed since the last time.
  std::vector<int> Tick(BattleTime now);

 private:
  const BattleSettings& _settings;
  AccountClient& _accountClient;
  std::map<int, std::unique_ptr<Room>> _rooms;
  int _nextId;
};

}  // namespace backend
