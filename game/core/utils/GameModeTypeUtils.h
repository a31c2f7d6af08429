#pragma once

#include <string>

#include "game/core/types/GameModeType.h"

namespace GameModeTypeUtils {

// Everybody fights for himself. A mode may be neither this nor a team mode.
bool IsAllAgainstAllMode(GameModeType mode);
bool IsTeamMode(GameModeType mode);
// "Modes/title_BOMB".
std::string GameModeLocaliaztionTerm(GameModeType t);

}  // namespace GameModeTypeUtils
