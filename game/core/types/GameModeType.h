#pragma once

#include "engine/base/Enum.h"

// The game modes as flags. Sent as 32-bit values.
ENGINE_ENUM(GameModeType, int32_t, NONE = 0, DEATHMATCH = 1, TEAM_DEATHMATCH = 2, CAPTURE_THE_FLAG = 4,
            CONTROL_POINTS = 8, DEATHMATCH_KNIVES = 16, ZOMBIE = 32, GUN_GAME = 64, PICK_WEAPON = 128, BOMB = 256,
            CS_TEAM_DEATHMATCH = 512, CS_BOMB = 1024, CS_DEATHMATCH = 2048, CS_BOMB_FAST = 4096, DEADLINE_RUSH = 8192,
            MONEY_BAG = 16384, SHORT_TEAM_DEATHMATCH = 32768, TUTORIAL = 2147483647);

// Where the bots of a battle are simulated: by the client of its only player, by the clients of all players, or by the
// server.
ENGINE_ENUM(BattleAIMode, int32_t, None, SinglePlayerAI, MultiPlayerAI, ServerAI);
