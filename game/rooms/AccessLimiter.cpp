/*
 * Decides whether a player's level opens a game mode, by comparing it with the threshold for that
 * mode.
 */
#include "game/rooms/AccessLimiter.h"

#include "game/core/services/StaticAndConstItems.h"

bool AccessLimiter::IsGameModeAccessible(GameModeType mode, int playerLevel) {
  using namespace StaticAndConstItems;
  switch (mode) {
    // These two ignore the level, so they are open even at level 0.
    case GameModeType::NONE:
    case GameModeType::SHORT_TEAM_DEATHMATCH:
      return true;
    case GameModeType::DEATHMATCH:
      return playerLevel >= DM_GAME_MODE_NEED_LVL;
    case GameModeType::TEAM_DEATHMATCH:
      return playerLevel >= TEAM_DEATHMATCH_GAME_MODE_NEED_LVL;
    case GameModeType::CONTROL_POINTS:
      return playerLevel >= CONTROL_POINT_GAME_MODE_NEED_LVL;
    case GameModeType::DEATHMATCH_KNIVES:
      return playerLevel >= DM_KNIFE_GAME_MODE_NEED_LVL;
    case GameModeType::GUN_GAME:
      return playerLevel >= GUNGAME_GAME_MODE_NEED_LVL;
    case GameModeType::PICK_WEAPON:
      return playerLevel >= DEATHMATCH_PICK_WEAPON_MODE_NEED_LVL;
    case GameModeType::BOMB:
      return playerLevel >= BOMB_GAME_MODE_NEED_LVL;
    // These modes share a fixed threshold: level 1 opens them, level 0 does not.
    case GameModeType::CS_TEAM_DEATHMATCH:
    case GameModeType::CS_BOMB:
    case GameModeType::CS_DEATHMATCH:
    case GameModeType::CS_BOMB_FAST:
    case GameModeType::DEADLINE_RUSH:
    case GameModeType::MONEY_BAG:
      return playerLevel >= 1;
    // A value without a case, such as a stored number cast to the enum, is closed at every level,
    // so a new mode needs its own case.
    default:
      return false;
  }
}
