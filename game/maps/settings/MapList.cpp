/*
 * Holds the catalogue of maps and picks maps from it. InitBaseList replaces the whole list, and
 * the lookups and filters read whichever list is current. The random choice filters by mode and
 * level, then prefers maps that are not yet noted in a preference. Maps already handed out outlive
 * a replacement of the catalogue, because ownership is shared.
 */
#include "game/maps/settings/MapList.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "game/core/utils/UtilsLists.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"

using namespace engine;

namespace {

// Preference with the system names of the maps already returned by GetRandomAllowedMap, each followed by ";".
constexpr const char* kPlayedMaps = "PlayedMaps";

std::vector<MapPtr> GetUnplayedMaps(const std::vector<MapPtr>& maps) {
  // The leading ";" gives each stored name a separator on both sides, so only whole names match:
  // with "Port2;" stored, ";Port2;" is found but ";Port;" is not.
  const std::string played = ";" + Preferences::GetString(kPlayedMaps);
  std::vector<MapPtr> unplayed;
  std::ranges::copy_if(maps, std::back_inserter(unplayed), [&](const MapPtr& map) {
    return played.find(";" + map->SystemName + ";") == std::string::npos;
  });
  // Once each candidate has been played, the record starts afresh. It is shared by all modes, so
  // this also forgets maps played in other modes. The empty result tells the caller to choose from
  // all candidates.
  if (unplayed.empty()) Preferences::SetString(kPlayedMaps, "");
  return unplayed;
}

}  // namespace

void MapList::InitBaseList(const JSON_MAPS& json) {
  if (json.d.empty()) throw std::runtime_error("[MapList] InitBaseList json is null or empty");
  std::vector<MapPtr> maps;
  for (const JSON_MapBase& map : json.d) maps.push_back(std::make_shared<Map>(map));
  // Replaced only after the new list is complete, so an exception while building it leaves the old
  // catalogue in place.
  _maps = std::move(maps);
}

MapPtr MapList::GetMap(std::string_view systemName) {
  if (systemName == "Default") return Map::GetDefaultMap();
  const auto found = std::ranges::find(Maps(), systemName, [](const MapPtr& map) { return map->SystemName; });
  return found != Maps().end() ? *found : nullptr;
}

std::string MapList::GetMapName(std::string_view sceneName) {
  const MapPtr map = GetMap(sceneName);
  return map ? map->NameLocTerm() : "";
}

std::vector<MapPtr> MapList::GetAllowedMaps(GameModeType mode) {
  std::vector<MapPtr> allowed = Maps();
  std::erase_if(allowed, [&](const MapPtr& map) { return !map->IsEnabled || !map->HaveMode(mode); });
  return allowed;
}

MapPtr MapList::GetRandomAllowedMap(GameModeType mode) {
  const int level = LocalUser::Level();
  const bool isAdmin = LocalUser::Permission().CreateMap;
  std::vector<MapPtr> allowed = GetAllowedMaps(mode);
  // The mode check is the same for each map, so a mode closed to the player empties the list and
  // the result is null.
  std::erase_if(allowed, [&](const MapPtr& map) {
    return map->IsDefault() || !AccessLimiter::IsMapAccessible(*map, level, isAdmin) ||
           !AccessLimiter::IsGameModeAccessible(mode, level);
  });
  // NONE has no bits that a map could lack, so the first count covers all enabled maps.
  Log::Info(
      "[Map.GetRandomAllowedMap] Instance MapList _enabledMaps.Count={0}, allMaps.Count={1} UserLvl={2} "
      "LocalUser.Permission.CreateMap={3}",
      GetAllowedMaps(GameModeType::NONE).size(), allowed.size(), level, isAdmin);
  if (allowed.empty()) return nullptr;
  const std::vector<MapPtr> unplayed = GetUnplayedMaps(allowed);
  const MapPtr map = Utils::PickRandomly(unplayed.empty() ? allowed : unplayed);
  // The preference is read again because GetUnplayedMaps may have just cleared it; this map is
  // then the first of the new record.
  Preferences::SetString(kPlayedMaps, Preferences::GetString(kPlayedMaps) + map->SystemName + ";");
  return map;
}

void MapList::UnloadResource() {
  for (const MapPtr& map : _maps) map->UnloadAsset();
}
