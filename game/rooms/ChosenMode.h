#pragma once

#include "game/core/types/GameModeType.h"

// The mode that the player chose last in the battle-modes window; the menu's battle buttons start it. NONE, which means
// any mode, if the player has not chosen yet or the chosen mode is not open here.
namespace ChosenMode {

GameModeType Get();
void Set(GameModeType mode);

}  // namespace ChosenMode
