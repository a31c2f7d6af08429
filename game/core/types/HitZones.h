#pragma once

#include "engine/base/Enum.h"

// What a shot hit.
ENGINE_ENUM(ShotTargetType, uint8_t, NONE = 0, PLAYER = 1, PLAYER_ITEM = 2, GATES = 4, WALLS = 5, BATTLE_UNIT = 6);

// The hit zones of a fighter. They use the upper half of a byte; the ShotTargetType uses the lower half. EMPTY also
// uses a bit of the lower half.
ENGINE_ENUM(PlayerHitZone, uint8_t, BASE = 0, NUTS = 16, HEAD = 32, LEFT_HAND = 48, RIGHT_HAND = 64, LEFT_LEG = 80,
            RIGHT_LEG = 96, EMPTY = 97);

// The material of a surface.
ENGINE_ENUM(WallHitZone, uint8_t, NONE, METAL, WOOD, STONE, GRASS, GLASS, FABRIC, PLAST);
