#pragma once

#include "game/core/types/GameModes.h"
#include "game/net/battle/RoomRecords.h"

// The properties of a battle on Harbor before the first player joins.
inline battle::RoomProperties HarborRoom(GameModeType mode) {
  return {.GameMode = mode,
          .FragLimit = GameModeFacts::Of(mode).limit,
          .MapSystemName = "Harbor",
          .MaxPlayers = 10,
          .GameParam = battle::GameParameterDataContract{.RESPAWN_SHIELD = 4, .RESPAWN_SHIELD_DEATHMATCH = 2}};
}
