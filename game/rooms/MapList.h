#pragma once

#include <string_view>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/rooms/Map.h"

struct JSON_MAPS;

// The catalogue of maps.
class MapList : public Singleton<MapList> {
 public:
  // Takes the map document. std::runtime_error, and no change, for one without maps.
  void InitBaseList(const JSON_MAPS& json);

  static const std::vector<MapPtr>& Maps() { return Instance()._maps; }
  // Null when there is none; "Default" is the map that is still to be chosen.
  static MapPtr GetMap(std::string_view systemName);
  // One that the player may enter in this mode, at first those that chance has not led to yet. Null when there is none.
  static MapPtr GetRandomAllowedMap(GameModeType mode);

 private:
  std::vector<MapPtr> _maps;
};
