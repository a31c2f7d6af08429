#pragma once

#include <string>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/net/battle/state/BotRecords.h"

// The map data of battle servers, from the same documents as the client's.
namespace backend {

// Selects a map by id or name, or any map if both are missing.
struct MapFilter {
  int id = 0;
  std::string name;
};
// Returns the system names of the maps on which a player of this level may play this mode.
std::vector<std::string> AllowedMaps(GameModeType mode, int level, const MapFilter& filter);

// Returns the map's points for bots. Empty if the map has no places.
std::vector<battle::AIPointDataContract> BotsPointsOf(const std::string& map);

}  // namespace backend
