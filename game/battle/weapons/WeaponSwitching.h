#pragma once

#include <optional>

#include "game/battle/contracts/SlotNumber.h"

class BattleWeapon;
class IWeaponController;
class WeaponSwitchingRules;

// Chooses the next weapon when the player has not chosen one. Both functions follow the slot order of `rules`, starting
// at the current weapon.
namespace WeaponSwitching {

// Returns the slot of the best weapon. Loaded weapons are preferred, then weapons that only have ammunition in reserve,
// then melee weapons. Empty if the current weapon is the best one.
std::optional<SlotNumber> GetBestWeaponSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons);
// The next weapon that is usable at all: it has ammunition, or is a melee weapon.
std::optional<SlotNumber> GetNextSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons);

int CalculateWeaponScore(const WeaponSwitchingRules& rules, const BattleWeapon& weapon);

}  // namespace WeaponSwitching
