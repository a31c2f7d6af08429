#pragma once

#include <list>
#include <optional>
#include <vector>

#include "backend/battle/Rooms.h"

namespace backend {

// Players who want to play in one room: a single player or a squad.
struct Party {
  struct Seat {
    int user = 0;
    std::optional<BattleTeam> team;  // the player's team in a custom game; empty: the server chooses it
    engine::Ref<ConnectedPlayer> player;
    bool hasJoined = false;  // whether the player was ever in the party; if he has left it again, `player` is null
  };
  std::vector<Seat> seats;
  RoomCriteria criteria;
  bool wantsOwnRoom = false;  // whether the party gets a new room of its own, even if another room has free places
};

// Finds rooms for searching players, and opens one if no room has a place.
class Matchmaker {
 public:
  Matchmaker(Rooms& rooms, const BattleSettings& settings) : _rooms(rooms), _settings(settings) {}

  // Starts a search for this party, which must have a seat for `player`. Returns the party's id. The other members need
  // it to join.
  int Search(Party party, ConnectedPlayer& player, BattleTime now);
  // Returns the criteria of the party with this id, or null if it does not exist or has no seat for this user.
  RoomCriteria* CriteriaOf(int partyId, int user);
  void Join(int partyId, ConnectedPlayer& player);  // joins a party in which the player has a seat
  void Cancel(const ConnectedPlayer& player);
  void RemoveUser(int user);

  void Tick(BattleTime now);
  int CountSeats() const;
  // Counts the searching players who could play in a room with these criteria.
  int CountSeekers(const RoomCriteria& criteria) const;
  bool IsEmpty() const { return _parties.empty(); }

 private:
  struct Waiting : Party {
    int id = 0;
    int leader = 0;  // user id of the player who started the search; the party cannot play without him
    BattleTime since;
  };
  static void RejectParty(const Party& party);
  bool IsReady(const Waiting& party, BattleTime now) const;
  void Place(const Party& party, BattleTime now);

  Rooms& _rooms;
  const BattleSettings& _settings;
  std::list<Waiting> _parties;  // searching parties, in the order of their searches
  int _lastParty = 0;
};

}  // namespace backend
