/*
 * Names the two teams of a battle in one byte, with 255 for no team.
 */
#pragma once

#include "engine/base/Enum.h"

ENGINE_ENUM(BattleTeam, uint8_t, Swat = 1, Terror = 2, None = 255);
