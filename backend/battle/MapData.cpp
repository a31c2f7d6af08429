/*
 * Answers which maps suit a mode, level and filter, and where bots can walk on a map.
 */
#include "backend/battle/MapData.h"

#include "backend/rules/Documents.h"
#include "engine/json/Json.h"
#include "game/core/types/GameModes.h"
#include "game/maps/MapPlaces.h"
#include "game/records/SettingRecords.h"

using namespace engine;
using namespace battle;

namespace backend {

std::vector<std::string> AllowedMaps(GameModeType mode, int level, const MapFilter& filter) {
  // Parsed on the first call and then kept for the life of the process.
  static const std::vector<JSON_MapBase> maps = FromJson<JSON_MAPS>(DocumentText("CRCD3")).d;
  std::vector<std::string> allowed;
  if (level < GameModeFacts::Of(mode).neededLevel) return allowed;
  for (const JSON_MapBase& map : maps) {
    const bool isWished = (filter.id == 0 || map.i == filter.id) && (filter.name.empty() || map.n == filter.name);
    // `m` holds one bit per mode, so a map can support several. A map without `ena` is left out
    // even if the filter names it.
    if (isWished && map.ena && (map.m & static_cast<int>(mode)) != 0 && level >= map.nlvl) allowed.push_back(map.n);
  }
  return allowed;
}

std::vector<AIPointDataContract> BotsPointsOf(const std::string& map) {
  const MapPlaces* const places = MapPlaces::Of(map);
  return places ? places->BotPoints : std::vector<AIPointDataContract>();
}

}  // namespace backend
