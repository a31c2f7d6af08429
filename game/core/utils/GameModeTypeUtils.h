#pragma once

#include <string>

#include "game/core/types/GameModeType.h"

namespace GameModeTypeUtils {

// Whether every player fights alone. Some values of GameModeType are neither such a mode nor a team mode.
bool IsAllAgainstAllMode(GameModeType mode);
bool IsTeamMode(GameModeType mode);
// Returns a term such as "Modes/title_BOMB".
std::string GameModeLocaliaztionTerm(GameModeType t);

}  // namespace GameModeTypeUtils
