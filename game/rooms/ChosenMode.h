#pragma once

#include "game/core/types/GameModeType.h"

// What this player chose last in the battle-modes window, and the menu's battle buttons start; at first NONE, which is
// any mode, as it is where his choice is closed to him.
namespace ChosenMode {

GameModeType Get();
void Set(GameModeType mode);

}  // namespace ChosenMode
