/*
 * Answers whether a player's level opens a mode, a map or a window. Mode rules come from
 * GameModeFacts, map rules from the map's NeedLvl, and window rules from a table of levels. The
 * shared flag areAllModesOpen lifts the level conditions of modes and maps, but not those of
 * windows. No result is stored, so each call reflects the flag at that moment.
 */
#include "game/maps/settings/AccessLimiter.h"

#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/Map.h"

namespace AccessLimiter {

bool IsGameModeAccessible(GameModeType mode, int playerLevel, int& neededLevel) {
  const GameModeFacts& facts = GameModeFacts::Of(mode);
  const bool isByLevel = facts.gate == GameModeFacts::Gate::Level;
  // With the flag set, the needed level becomes 0, which opens level-gated modes from level 0. A
  // mode whose gate is neither Level nor Open stays closed even then.
  neededLevel = isByLevel && !areAllModesOpen ? facts.neededLevel : 0;
  return isByLevel ? playerLevel >= neededLevel : facts.gate == GameModeFacts::Gate::Open;
}

bool IsGameModeAccessible(GameModeType mode, int playerLevel) {
  int neededLevel = 0;
  return IsGameModeAccessible(mode, playerLevel, neededLevel);
}

// Ignores the gate, so it can return a level above 0 even for a mode that is not opened by level.
int GetGameModeNeededLvl(GameModeType mode) {
  return areAllModesOpen ? 0 : GameModeFacts::Of(mode).neededLevel;
}

int GetNeededLevel(GameModeType mode, const Map& map) {
  // The stricter condition wins: a mode from level 3 on a map from level 5 needs level 5.
  return areAllModesOpen ? 0 : std::max(GetGameModeNeededLvl(mode), map.NeedLvl);
}

bool IsGameModeUnderDevelopment(GameModeType mode) {
  return GameModeFacts::Of(mode).isUnderDevelopment;
}

bool IsMapAccessible(const Map& map, int playerLevel, bool isAdmin) {
  return isAdmin || areAllModesOpen || playerLevel >= map.NeedLvl;
}

bool IsWindowAccessible(WindowType wt, int playerLevel, int& neededLvl) {
  const std::pair<WindowType, int> gates[] = {{WindowType::ClanSearch, Configuration::MinLevelToEnterClan},
                                              {WindowType::ClanTopList, Configuration::MinLevelToEnterClan},
                                              {WindowType::ClanMenu, Configuration::MinLevelToEnterClan},
                                              {WindowType::ClanInfo, Configuration::MinLevelToEnterClan},
                                              {WindowType::RatingSelection, Configuration::MinLevelToUseLeagerboards},
                                              {WindowType::BlackMarket, Configuration::MinLevelToUseBlackMarket},
                                              {WindowType::SquadWindow, Configuration::MinLevelToUseSquads},
                                              {WindowType::Friends, Configuration::MinLevelToUseFriends},
                                              {WindowType::AbilityWindow, Configuration::MinLevelToUseAbilities},
                                              {WindowType::SeasonPass, kSeasonPassLevel}};
  for (const auto& [window, level] : gates) {
    if (window != wt) continue;
    // Set on refusal too, so the caller can tell the player which level is missing.
    neededLvl = level;
    return playerLevel >= level;
  }
  return true;
}

}  // namespace AccessLimiter
