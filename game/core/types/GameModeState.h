#pragma once

#include "engine/base/Enum.h"

// The phases of a battle, announced by the battle server. Most modes use only some of them.
ENGINE_ENUM(GameModeState, uint8_t, None, EquipmentChoosing, Warmup, Round, EndRound, TeamSwapping);
