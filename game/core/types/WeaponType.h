/*
 * Numbers the weapon types, which must fit into one byte, and tells melee weapons from the rest.
 */
#pragma once

#include "engine/base/Enum.h"

ENGINE_ENUM(WeaponType, uint8_t, NONE = 0, ONE_HANDED_COLD_ARMS = 1, TWO_HANDED_COLD_ARMS = 2, HAND_GUN = 3,
            MACHINE_GUN = 4, FLAMER = 5, GATLING_GUN = 6, SHOT_GUN = 7, ROCKET_LAUNCHER = 8, GRENADE_LAUNCHER = 9,
            SNIPER_RIFLE = 10, SNOW_GUN = 11, ACID_THROWER = 12, ELECTRO_SHOCKER = 13, BIO_SHOCKER = 14,
            ROCKET_HOMING_LAUNCHER = 15, GRENADE = 16, SUB_MACHINE_GUN = 17, HAND_GUN_SHIELD = 18,
            TURRET_MACHINE_GUN = 102, GAME_MODE_SILENT = 208, GAME_MODE_BOMB = 209);

namespace WeaponTypeHelper {
// Tests for the two cold-arms types by name, so a new melee type returns false until it is added
// here.
constexpr bool IsCloseCombatWeapon(WeaponType type) {
  return type == WeaponType::ONE_HANDED_COLD_ARMS || type == WeaponType::TWO_HANDED_COLD_ARMS;
}
}  // namespace WeaponTypeHelper
