#pragma once

#include "game/core/types/GameModeType.h"
#include "game/rooms/Map.h"

// What a player's level opens.
namespace AccessLimiter {

bool IsGameModeAccessible(GameModeType mode, int playerLevel);
// The right to make maps opens all of them.
inline bool IsMapAccessible(const Map& map, int playerLevel, bool isAdmin) {
  return isAdmin || playerLevel >= map.NeedLvl;
}

}  // namespace AccessLimiter
