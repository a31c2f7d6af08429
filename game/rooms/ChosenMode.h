#pragma once

#include "game/core/types/GameModeType.h"

// The mode that the player last chose in the battle-modes window. The menu's battle buttons search for a battle of this
// mode. NONE means any mode. It is returned if the player has not chosen yet, or cannot play the chosen mode on this
// server.
namespace ChosenMode {

GameModeType Get();
void Set(GameModeType mode);

}  // namespace ChosenMode
