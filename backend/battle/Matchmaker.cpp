#include "backend/battle/Matchmaker.h"

#include "game/net/battle/Messages.h"
#include "game/net/battle/RoomRecords.h"

namespace backend {

namespace {

// Whether the party has players of both teams or, in a mode without teams, more than one player.
bool HasOpponents(const Party& party) {
  const Party::Seat& first = party.seats.front();
  return std::ranges::any_of(party.seats, [&](const Party::Seat& seat) {
    return seat.user != first.user && (!seat.team || seat.team != first.team);
  });
}

}  // namespace

int Matchmaker::Search(Party party, ConnectedPlayer& player, BattleTime now) {
  _parties.push_back({std::move(party), ++_lastParty, player.UserID(), now});
  Join(_lastParty, player);
  return _lastParty;
}

RoomCriteria* Matchmaker::CriteriaOf(int partyId, int user) {
  const auto party = std::ranges::find(_parties, partyId, &Waiting::id);
  const bool isAwaited = party != _parties.end() && std::ranges::count(party->seats, user, &Party::Seat::user) > 0;
  return isAwaited ? &party->criteria : nullptr;
}

void Matchmaker::Join(int partyId, ConnectedPlayer& player) {
  for (Party::Seat& seat : std::ranges::find(_parties, partyId, &Waiting::id)->seats) {
    if (seat.user != player.UserID()) continue;
    seat.player = &player;
    seat.hasJoined = true;
    return;
  }
}

void Matchmaker::RemoveUser(int user) {
  for (Waiting& party : _parties) {
    for (Party::Seat& seat : party.seats) {
      if (seat.user != user || !seat.player) continue;
      // Disconnects the client that has started this search, because it would wait for a room for ever.
      std::exchange(seat.player, nullptr)->connection->Disconnect(engine::StatusCode::DisconnectByServerLogic);
    }
  }
}

void Matchmaker::Cancel(const ConnectedPlayer& player) {
  for (Waiting& party : _parties) {
    for (Party::Seat& seat : party.seats) {
      if (seat.player == &player) seat.player = nullptr;
    }
  }
}

int Matchmaker::CountSeats() const {
  int count = 0;
  for (const Waiting& party : _parties) {
    count += std::ranges::count_if(party.seats, [](const Party::Seat& seat) { return seat.player || !seat.hasJoined; });
  }
  return count;
}

int Matchmaker::CountSeekers(const RoomCriteria& criteria) const {
  int count = 0;
  for (const Waiting& party : _parties) {
    const auto isInCriteria = [&](const std::string& map) { return std::ranges::count(party.criteria.maps, map) > 0; };
    if (party.wantsOwnRoom || party.criteria.mode != criteria.mode || std::ranges::none_of(criteria.maps, isInCriteria))
      continue;
    count +=
        static_cast<int>(std::ranges::count_if(party.seats, [](const Party::Seat& seat) { return !!seat.player; }));
  }
  return count;
}

void Matchmaker::Tick(BattleTime now) {
  _parties.remove_if([&](Waiting& party) {
    const auto isAbsent = [](const Party::Seat& seat) { return !seat.player; };
    if (isAbsent(*std::ranges::find(party.seats, party.leader, &Party::Seat::user))) {
      RejectParty(party);
      return true;
    }
    if (!IsReady(party, now)) return false;
    const bool hadOpponents = HasOpponents(party);
    std::erase_if(party.seats, isAbsent);
    // Nobody else can join a custom game, so it does not begin if all opponents are missing.
    const bool isDeserted = party.wantsOwnRoom && hadOpponents && !HasOpponents(party);
    isDeserted ? RejectParty(party) : Place(party, now);
    return true;
  });
}

// Tells those who are still waiting that the squad does not exist, because its leader has cancelled the search, or its
// custom game has no opponents.
void Matchmaker::RejectParty(const Party& party) {
  for (const Party::Seat& seat : party.seats) {
    if (seat.player)
      seat.player->connection->Send(ResponseOf(battle::JoinSquadResponse{}, battle::ReturnCode::SquadNotExist));
  }
}

bool Matchmaker::IsReady(const Waiting& party, BattleTime now) const {
  // A player who has entered too many rooms in a short time must wait before he can enter the next one.
  const auto mayArrive = [](const Party::Seat& seat) { return !seat.player || seat.player->rateLimits->MayArrive(); };
  if (!std::ranges::all_of(party.seats, mayArrive)) return false;
  const bool areAllThere = std::ranges::all_of(party.seats, &Party::Seat::hasJoined);
  return now.MSecSince(party.since) >= (areAllThere ? _settings.searchMSec : _settings.squadWaitMSec);
}

void Matchmaker::Place(const Party& party, BattleTime now) {
  const int size = static_cast<int>(party.seats.size());
  Room* room = party.wantsOwnRoom ? nullptr : _rooms.FindPlace(party.criteria, size);
  if (!room)
    room = &_rooms.Open(party.criteria, party.wantsOwnRoom ? Room::Access::OnRequest : Room::Access::Matched, now);
  const std::optional<BattleTeam> common = room->FindPlace(size);
  for (const Party::Seat& seat : party.seats) {
    // If neither team has enough places for the whole squad, its members are split between the two teams.
    const std::optional<BattleTeam> team = seat.team ? seat.team : common ? common : room->FindPlace(1);
    seat.player->rateLimits->LimitArrivals();
    room->Enter(*seat.player, team.value_or(BattleTeam::None));
  }
}

}  // namespace backend
