#pragma once

#include <string>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/net/battle/state/BotRecords.h"

// What battle servers know of maps: the same documents as the client's.
namespace backend {

// One map by its id or by its name; with neither, any.
struct MapFilter {
  int id = 0;
  std::string name;
};
// The system names of those on which a player of this level may play this mode.
std::vector<std::string> AllowedMaps(GameModeType mode, int level, const MapFilter& filter);

// None for a map that has no places.
std::vector<battle::AIPointDataContract> BotsPointsOf(const std::string& map);

}  // namespace backend
