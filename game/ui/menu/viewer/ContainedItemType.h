#pragma once

#include "engine/base/Enum.h"

// What a viewer of the menu shows. WeaponPart is not the number that CCItemType gives parts.
ENGINE_ENUM(ContainedItemType, int32_t, None = 0, Weapon = 1, Wear = 3, Grenade = 7, Character = 8, Boosters = 9,
            KillStreak = 10, WeaponPart = 11, WeaponUpgrade = 12, WeaponPartBullets = 13, Chest = 14);
