#pragma once

#include <list>
#include <optional>
#include <vector>

#include "backend/battle/Rooms.h"

namespace backend {

// Players who want into one room: somebody alone, or a squad.
struct Party {
  struct Seat {
    int user = 0;
    std::optional<BattleTeam> team;  // in a room of their own; else the rules put them all into one team
    engine::Ref<ConnectedPlayer> player;
    bool hasCome = false;  // and has gone again if there is no player
  };
  std::vector<Seat> seats;
  RoomCriteria criteria;
  bool wantsOwnRoom = false;  // else any room of this mode and map will do
};

// Finds rooms for those who search, and opens one where none has a place.
class Matchmaker {
 public:
  Matchmaker(Rooms& rooms, const BattleSettings& settings) : _rooms(rooms), _settings(settings) {}

  // The player has a seat in the party. Returns the number by which the others join it.
  int Search(Party party, ConnectedPlayer& player, BattleTime now);
  // Null when no such party waits for this user.
  RoomCriteria* CriteriaOf(int partyId, int user);
  void Join(int partyId, ConnectedPlayer& player);  // one that waits for him
  void Cancel(const ConnectedPlayer& player);
  void RemoveUser(int user);

  void Tick(BattleTime now);
  int CountSeats() const;
  int CountSeekers(const RoomCriteria& criteria) const;  // who would take the same room
  bool IsEmpty() const { return _parties.empty(); }

 private:
  struct Waiting : Party {
    int id = 0;
    int leader = 0;  // without whom the others go nowhere
    BattleTime since;
  };
  static void SendHome(const Party& party);
  bool IsReady(const Waiting& party, BattleTime now) const;
  void Place(const Party& party, BattleTime now);

  Rooms& _rooms;
  const BattleSettings& _settings;
  std::list<Waiting> _parties;  // the first to come is the first to be placed
  int _lastParty = 0;
};

}  // namespace backend
