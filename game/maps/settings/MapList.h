#pragma once

#include <string_view>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/maps/settings/Map.h"

struct JSON_MAPS;

// The catalogue of maps.
class MapList : public Singleton<MapList> {
 public:
  // Takes the map document. std::runtime_error, and no change, for one without maps.
  void InitBaseList(const JSON_MAPS& json);

  static const std::vector<MapPtr>& Maps() { return Instance()._maps; }  // in the document's order
  static bool IsMapIndexValid(int index) { return index >= 0 && index < std::ssize(Maps()); }
  const MapPtr& operator[](int index) const { return _maps.at(index); }

  // Null when there is none; "Default" is the map that is still to be chosen.
  static MapPtr GetMap(std::string_view systemName);
  // The term of its name; empty when there is no such map.
  static std::string GetMapName(std::string_view sceneName);

  // The enabled maps that have this mode.
  static std::vector<MapPtr> GetAllowedMaps(GameModeType mode);
  static bool HaveAnySuitableMap(GameModeType mode) { return !GetAllowedMaps(mode).empty(); }
  // One that the player may enter in this mode, at first those that chance has not led to yet. Null when there is none.
  static MapPtr GetRandomAllowedMap(GameModeType mode);

  void UnloadResource();  // the icons, when a battle begins

 private:
  std::vector<MapPtr> _maps;
};
