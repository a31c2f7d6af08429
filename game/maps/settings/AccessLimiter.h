#pragma once

#include "game/core/types/GameModeType.h"
#include "game/core/types/WindowType.h"

class Map;

// What a player's level opens.
namespace AccessLimiter {

inline bool areAllModesOpen = false;  // the servers have said so at the login: maps, too

// `neededLevel` becomes 0 for a mode that does not depend on the level.
bool IsGameModeAccessible(GameModeType mode, int playerLevel, int& neededLevel);
bool IsGameModeAccessible(GameModeType mode, int playerLevel);
int GetGameModeNeededLvl(GameModeType mode);
int GetNeededLevel(GameModeType mode, const Map& map);  // for both
// Such a mode is shown as unavailable, though it may be accessible.
bool IsGameModeUnderDevelopment(GameModeType mode);

constexpr int kSeasonPassLevel = 3;  // the server also refuses a season pass below this player level

// The right to make maps opens all of them.
bool IsMapAccessible(const Map& map, int playerLevel, bool isAdmin);

// `neededLvl` stays as it is for a window that is open to all.
bool IsWindowAccessible(WindowType wt, int playerLevel, int& neededLvl);

}  // namespace AccessLimiter
