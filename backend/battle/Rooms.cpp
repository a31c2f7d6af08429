#include "backend/battle/Rooms.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "game/core/types/GameModes.h"

using namespace engine;

namespace backend {

namespace {

// What every room tells its clients of the way they move.
battle::GameParameterDataContract GameParameters() {
  return {.TRANSFORM_PER_SECOND = BattleTime::kTickMSec,
          .ENABLE_JUMP = true,
          .ENABLE_WEAPON_AUTO_SWITCH = true,
          .ENABLE_CROUCH = true,
          .RESPAWN_SHIELD = 4,
          .RESPAWN_SHIELD_DEATHMATCH = 2};
}

}  // namespace

Room& Rooms::Open(const RoomOrder& order, Room::Access access, BattleTime now) {
  const int id = _nextId++;
  const battle::RoomProperties properties{
      .GameMode = order.mode,
      .TimeLimit = order.minutes,
      .FragLimit = order.fragLimit > 0 ? order.fragLimit : GameModeFacts::Of(order.mode).fragLimits.front(),
      .FriendlyFire = order.hasFriendlyFire,
      .UserLvlMax = std::numeric_limits<int16_t>::max(),
      .MapSystemName = order.maps[Random::Range(0, static_cast<int>(order.maps.size()))],
      .MaxPlayers = order.maxPlayers,
      .RoomID = id,
      .AIMode = order.bots,
      .GameParam = GameParameters()};
  return *(_rooms[id] =
               std::make_unique<Room>(properties, order.isHidden ? Room::Access::Hidden : access, _settings, now));
}

Room* Rooms::Find(int id) const {
  const auto found = _rooms.find(id);
  return found != _rooms.end() ? found->second.get() : nullptr;
}

Room* Rooms::FindUser(int user) const {
  for (const auto& [id, room] : _rooms) {
    if (room->FindUser(user)) return room.get();
  }
  return nullptr;
}

Room* Rooms::FindPlace(const RoomOrder& order, int players) const {
  Room* fullest = nullptr;
  for (const auto& [id, room] : _rooms) {
    const battle::RoomProperties& is = room->Properties();
    if (room->GetAccess() != Room::Access::Matched || is.GameMode != order.mode) continue;
    if (std::ranges::count(order.maps, is.MapSystemName) == 0 || !room->FindPlace(players)) continue;
    if (!fullest || room->CountPlayers() > fullest->CountPlayers()) fullest = room.get();
  }
  return fullest;
}

void Rooms::RemoveUser(int user) {
  if (Room* const room = FindUser(user)) room->RemoveUser(user);
}

int Rooms::CountPlayers() const {
  int count = 0;
  for (const auto& [id, room] : _rooms) count += room->CountPlayers();
  return count;
}

std::vector<int> Rooms::Tick(BattleTime now) {
  std::vector<int> changed;
  for (auto entry = _rooms.begin(); entry != _rooms.end();) {
    Room& room = *entry->second;
    // What goes wrong in one room does not stop the others.
    Log::Guard("Room", [&] { room.Tick(now); });
    if (room.TakeChange() && room.GetAccess() != Room::Access::Hidden) changed.push_back(entry->first);
    entry = room.GetState() == Room::State::Closed ? _rooms.erase(entry) : std::next(entry);
  }
  return changed;
}

}  // namespace backend
