#pragma once

#include <string>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/net/battle/state/BotRecords.h"

// What battle servers know about the maps. It comes from the same documents as in the client.
namespace backend {

// Selects a map by id, by name or by both. Selects all maps if neither is set.
struct MapFilter {
  int id = 0;
  std::string name;
};
// Returns the system names of the maps on which a player of this level may play this mode.
std::vector<std::string> AllowedMaps(GameModeType mode, int level, const MapFilter& filter);

// Returns the points of the map that bots use to find their way. Empty if the map has no such data.
std::vector<battle::AIPointDataContract> BotsPointsOf(const std::string& map);

}  // namespace backend
