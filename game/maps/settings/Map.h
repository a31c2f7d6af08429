#pragma once

#include <array>
#include <memory>
#include <string>

#include "game/core/types/GameModeType.h"

class Ico;
struct JSON_MapBase;

// A map for battles. Store it as a MapPtr, because the catalogue may be replaced.
class Map {
 public:
  explicit Map(const JSON_MapBase& json);
  ~Map();
  // Placeholder for a map that is chosen later.
  static std::shared_ptr<const Map> GetDefaultMap();

  int MapID = 0;
  std::string SystemName;  // also the name of its scene and icon
  int ModesMask = 0;       // GameModeType bits
  bool IsEnabled = false;  // players can only choose enabled maps
  int NeedLvl = 0;         // minimum player level
  // The room sizes to choose from, and the index of the default.
  static constexpr std::array<int16_t, 6> AvailPlayers = {2, 4, 6, 8, 10, 30};
  static constexpr int DefaultPlayerIndex = 3;

  bool IsDefault() const { return SystemName == "Default"; }
  bool IsLocked() const;  // whether the local user's level is too low for the map
  // True if the map has all bits of `mode`, so always for NONE.
  bool HaveMode(GameModeType mode) const { return (ModesMask & static_cast<int>(mode)) == static_cast<int>(mode); }
  std::string NameLocTerm() const { return "Maps/map_" + SystemName + "_name"; }

  ::Ico& Ico() const;
  void UnloadAsset() const;

  bool operator==(const Map& other) const { return SystemName == other.SystemName; }
  // The order in lists: the placeholder, open maps, locked maps; within these, by minimum level.
  bool operator<(const Map& other) const;
  std::string ToString() const;

 private:
  mutable std::unique_ptr<::Ico> _ico;  // created on first use
};

using MapPtr = std::shared_ptr<const Map>;
