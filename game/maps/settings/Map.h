#pragma once

#include <array>
#include <memory>
#include <string>

#include "game/core/types/GameModeType.h"

class Ico;
struct JSON_MapBase;

// A map that battles take place on. Whoever uses one holds it; the catalogue may be replaced.
class Map {
 public:
  explicit Map(const JSON_MapBase& json);
  ~Map();
  // Stands for a map that is still to be chosen.
  static std::shared_ptr<const Map> GetDefaultMap();

  int MapID = 0;
  std::string SystemName;  // also of its scene and its icon
  int ModesMask = 0;       // GameModeType bits
  bool IsEnabled = false;  // may be offered
  int NeedLvl = 0;         // of the player
  // The room sizes that are offered, and which one is usual.
  static constexpr std::array<int16_t, 6> AvailPlayers = {2, 4, 6, 8, 10, 30};
  static constexpr int DefaultPlayerIndex = 3;

  bool IsDefault() const { return SystemName == "Default"; }
  bool IsLocked() const;  // to the local user
  // Every bit of the mode; NONE is allowed everywhere.
  bool HaveMode(GameModeType mode) const { return (ModesMask & static_cast<int>(mode)) == static_cast<int>(mode); }
  std::string NameLocTerm() const { return "Maps/map_" + SystemName + "_name"; }

  ::Ico& Ico() const;
  void UnloadAsset() const;

  bool operator==(const Map& other) const { return SystemName == other.SystemName; }
  // As lists show them: the placeholder, the open maps, the locked ones, each by the level that it needs.
  bool operator<(const Map& other) const;
  std::string ToString() const;

 private:
  mutable std::unique_ptr<::Ico> _ico;  // made on first use
};

using MapPtr = std::shared_ptr<const Map>;
