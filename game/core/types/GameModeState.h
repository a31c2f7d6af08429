#pragma once

#include "engine/base/Enum.h"

// The phases of a battle. The battle server announces each; a mode knows only some.
ENGINE_ENUM(GameModeState, uint8_t, None, EquipmentChoosing, Warmup, Round, EndRound, TeamSwapping);
