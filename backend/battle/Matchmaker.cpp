#include "backend/battle/Matchmaker.h"

namespace backend {

int Matchmaker::Search(Party party, Guest& guest, BattleTime now) {
  _parties.push_back({std::move(party), ++_lastParty, now});
  Join(_lastParty, guest);
  return _lastParty;
}

bool Matchmaker::Join(int partyId, Guest& guest) {
  const auto party = std::ranges::find(_parties, partyId, &Waiting::id);
  if (party == _parties.end()) return false;
  const auto seat = std::ranges::find(party->seats, guest.UserID(), &Party::Seat::user);
  if (seat == party->seats.end()) return false;
  // Nobody searches twice, whichever connection he has used.
  for (Waiting& other : _parties) {
    for (Party::Seat& taken : other.seats) {
      if (taken.user == seat->user) taken.guest = nullptr;
    }
  }
  seat->guest = &guest;
  seat->hasCome = true;
  return true;
}

void Matchmaker::Cancel(const Guest& guest) {
  for (Waiting& party : _parties) {
    for (Party::Seat& seat : party.seats) {
      if (seat.guest == &guest) seat.guest = nullptr;
    }
  }
}

int Matchmaker::CountSeats() const {
  int count = 0;
  for (const Waiting& party : _parties) {
    count += std::ranges::count_if(party.seats, [](const Party::Seat& seat) { return seat.guest || !seat.hasCome; });
  }
  return count;
}

void Matchmaker::Tick(BattleTime now) {
  _parties.remove_if([&](Waiting& party) {
    const auto isAbsent = [](const Party::Seat& seat) { return !seat.guest; };
    if (std::ranges::all_of(party.seats, isAbsent)) return true;
    if (!IsReady(party, now)) return false;
    std::erase_if(party.seats, isAbsent);
    Place(party, now);
    return true;
  });
}

bool Matchmaker::IsReady(const Waiting& party, BattleTime now) const {
  const bool areAllThere = std::ranges::all_of(party.seats, &Party::Seat::hasCome);
  return now.MSecSince(party.since) >= (areAllThere ? _settings.searchTime : _settings.squadWaitTime);
}

void Matchmaker::Place(const Party& party, BattleTime now) {
  for (const Party::Seat& seat : party.seats) _rooms.RemoveUser(seat.user);
  const int size = static_cast<int>(party.seats.size());
  Room* room = party.wantsOwnRoom ? nullptr : _rooms.FindPlace(party.order, size);
  if (!room)
    room = &_rooms.Open(party.order, party.wantsOwnRoom ? Room::Access::OnRequest : Room::Access::Matched, now);
  const std::optional<BattleTeam> common = room->FindPlace(size);
  for (const Party::Seat& seat : party.seats) {
    // A squad that is larger than a team is shared out.
    const std::optional<BattleTeam> team = seat.team ? seat.team : common ? common : room->FindPlace(1);
    room->Enter(*seat.guest, team.value_or(BattleTeam::None));
  }
}

}  // namespace backend
