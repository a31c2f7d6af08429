#pragma once

#include "game/core/types/GameModeType.h"
#include "game/core/types/WindowType.h"

class Map;

// Which modes, maps and windows are open at a player's level.
namespace AccessLimiter {

inline bool areAllModesOpen = false;  // set by the login's reply; also opens all maps

// Sets `neededLevel` to the level from which players can choose the mode, or to 0 if the level does not matter.
bool IsGameModeAccessible(GameModeType mode, int playerLevel, int& neededLevel);
bool IsGameModeAccessible(GameModeType mode, int playerLevel);
int GetGameModeNeededLvl(GameModeType mode);
int GetNeededLevel(GameModeType mode, const Map& map);  // level needed for both the mode and the map
// Whether the menu shows the mode as unavailable, even if it is accessible.
bool IsGameModeUnderDevelopment(GameModeType mode);

constexpr int kSeasonPassLevel = 3;  // minimum player level for a season pass; the server checks it, too

// `isAdmin` is the player's permission CreateMap, which opens all maps.
bool IsMapAccessible(const Map& map, int playerLevel, bool isAdmin);

// Sets `neededLvl` to the level from which players can open the window. Does not change it if the level does not
// matter.
bool IsWindowAccessible(WindowType wt, int playerLevel, int& neededLvl);

}  // namespace AccessLimiter
