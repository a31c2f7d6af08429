#include "backend/battle/Rooms.h"

#include "backend/battle/modes/ModeTuning.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "game/core/types/GameModes.h"

using namespace engine;

namespace backend {

namespace {

// Movement settings that each room sends to its clients. With a negative MOTOR_PREDICTION, the player moves without
// delay when he presses a key.
battle::GameParameterDataContract GameParameters() {
  return {.TRANSFORM_PER_SECOND = BattleTime::kTickMSec,
          .ENABLE_JUMP = true,
          .MOTOR_PREDICTION = -100,
          .MOTOR_PREDICTION_SMOOTH = 1,
          .ENABLE_WEAPON_AUTO_SWITCH = true,
          .ENABLE_CROUCH = true,
          .MOVE_ROTATION_DATA_SEND_KOEF = 256,
          .Run_Delay = 0.15f,
          .RESPAWN_SHIELD = 4,
          .RESPAWN_SHIELD_DEATHMATCH = 2,
          .ENABLE_SIM_TICK = true};
}

int SecondsOf(const RoomCriteria& criteria, const BattleSettings& settings) {
  if (settings.battleSeconds > 0) return std::min<int>(settings.battleSeconds, std::numeric_limits<int16_t>::max());
  return 60 * (criteria.minutes > 0 ? criteria.minutes : GameModeFacts::Of(criteria.mode).minutes);
}

int16_t LimitOf(const RoomCriteria& criteria, const BattleSettings& settings) {
  constexpr int kMaxKills = 500;
  const GameModeFacts& facts = GameModeFacts::Of(criteria.mode);
  if (settings.battleKills > 0) {
    // A battle ends when a team has this many points or, without teams, when a fighter has this many kills.
    // `battleKills` is converted to the right unit.
    const bool hasTeams = facts.sides == GameModeFacts::Sides::Teams;
    const float worth = hasTeams ? ModeTuning::RewardsOf(criteria.mode).at(RewardType::Kill).TeamPoint : 1;
    return std::min(settings.battleKills, kMaxKills) * std::max(static_cast<int>(worth), 1);
  }
  // Clients request a limit for every custom game, also in modes that have none.
  if (criteria.fragLimit <= 0 || facts.limit == 0) return facts.limit;
  // A custom game pays the same rewards as others, so its kill limit cannot be lower than the mode's lowest one.
  return std::max(criteria.fragLimit, std::ranges::min(facts.fragLimits));
}

std::string MapOf(const RoomCriteria& criteria, const BattleSettings& settings) {
  if (std::ranges::find(criteria.maps, settings.map) != criteria.maps.end()) return settings.map;
  return criteria.maps[Random::Range(0, static_cast<int>(criteria.maps.size()))];
}

}  // namespace

Room& Rooms::Open(const RoomCriteria& criteria, Room::Access access, BattleTime now) {
  const int id = _nextId++, seconds = SecondsOf(criteria, _settings);
  const battle::RoomProperties properties{.GameMode = criteria.mode,
                                          .TimeLimit = static_cast<int16_t>((seconds + 59) / 60),
                                          .FragLimit = LimitOf(criteria, _settings),
                                          .FriendlyFire = criteria.hasFriendlyFire,
                                          .UserLvlMax = std::numeric_limits<int16_t>::max(),
                                          .MapSystemName = MapOf(criteria, _settings),
                                          .MaxPlayers = criteria.maxPlayers,
                                          .RoomID = id,
                                          .AIMode = criteria.bots,
                                          .GameParam = GameParameters()};
  if (criteria.isHidden) access = Room::Access::Hidden;
  return *(_rooms[id] = std::make_unique<Room>(properties, seconds * 1000, access, _settings, _accountClient, now));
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

Room* Rooms::FindPlace(const RoomCriteria& criteria, int players) const {
  Room* fullest = nullptr;
  for (const auto& [id, room] : _rooms) {
    const battle::RoomProperties& is = room->Properties();
    if (room->GetAccess() != Room::Access::Matched || is.GameMode != criteria.mode) continue;
    if (std::ranges::count(criteria.maps, is.MapSystemName) == 0 || !room->FindPlace(players)) continue;
    if (!fullest || room->CountPlayers() > fullest->CountPlayers()) fullest = room.get();
  }
  return fullest;
}

void Rooms::RemoveUser(int user, const Room* except) {
  for (const auto& [id, room] : _rooms) {
    if (room.get() != except) room->RemoveUser(user);
  }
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
    // An exception in one room does not stop the others.
    Log::Guard("Room", [&] { room.Tick(now); });
    if (room.TakeChange() && room.GetAccess() != Room::Access::Hidden) changed.push_back(entry->first);
    entry = room.GetState() == Room::State::Closed ? _rooms.erase(entry) : std::next(entry);
  }
  return changed;
}

}  // namespace backend
