#pragma once

#include <string_view>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/maps/settings/Map.h"

struct JSON_MAPS;

// The catalogue of maps.
class MapList : public Singleton<MapList> {
 public:
  // Replaces the catalogue. Throws std::runtime_error and changes nothing if `json` has no maps.
  void InitBaseList(const JSON_MAPS& json);

  static const std::vector<MapPtr>& Maps() { return Instance()._maps; }  // in the document's order
  static bool IsMapIndexValid(int index) { return index >= 0 && index < std::ssize(Maps()); }
  const MapPtr& operator[](int index) const { return _maps.at(index); }

  // Returns null if there is no such map. "Default" returns Map::GetDefaultMap().
  static MapPtr GetMap(std::string_view systemName);
  // Returns the localisation term of the map's name, or an empty string if there is no such map.
  static std::string GetMapName(std::string_view sceneName);

  // Returns the enabled maps that have this mode.
  static std::vector<MapPtr> GetAllowedMaps(GameModeType mode);
  static bool HaveAnySuitableMap(GameModeType mode) { return !GetAllowedMaps(mode).empty(); }
  // Returns a random map that the player may enter in this mode, preferably one not returned before; null if there is
  // none.
  static MapPtr GetRandomAllowedMap(GameModeType mode);

  void UnloadResource();  // unloads the icons; called when a battle starts

 private:
  std::vector<MapPtr> _maps;
};
