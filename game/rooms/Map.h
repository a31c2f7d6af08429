#pragma once

#include <array>
#include <memory>
#include <string>

#include "game/core/types/GameModeType.h"

struct JSON_MapBase;

// A map that battles take place on. Whoever uses one holds it; the catalogue may be replaced.
class Map {
 public:
  explicit Map(const JSON_MapBase& json);
  // Stands for a map that is still to be chosen.
  static std::shared_ptr<const Map> GetDefaultMap();

  int MapID = 0;
  std::string SystemName;  // also of its scene
  int ModesMask = 0;       // GameModeType bits
  bool IsEnabled = false;  // may be offered
  int NeedLvl = 0;         // of the player
  // The room sizes that are offered, in decimal, and which one is usual.
  static constexpr std::array<const char*, 6> AvailPlayers = {"2", "4", "6", "8", "10", "30"};
  static constexpr int DefaultPlayerIndex = 3;

  bool IsDefault() const { return SystemName == "Default"; }
  // Every bit of the mode; NONE is allowed everywhere.
  bool HaveMode(GameModeType mode) const { return (ModesMask & static_cast<int>(mode)) == static_cast<int>(mode); }
  std::string ToString() const;
};

using MapPtr = std::shared_ptr<const Map>;
