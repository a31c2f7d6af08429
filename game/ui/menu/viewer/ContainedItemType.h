#pragma once

#include "engine/base/Enum.h"

// The kind of object that a viewer shows. The values differ from those of CCItemType, such as for weapon parts.
ENGINE_ENUM(ContainedItemType, int32_t, None = 0, Weapon = 1, Wear = 3, Grenade = 7, Character = 8, Boosters = 9,
            KillStreak = 10, WeaponPart = 11, WeaponUpgrade = 12, WeaponPartBullets = 13, Chest = 14);
