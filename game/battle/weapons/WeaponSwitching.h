#pragma once

#include <optional>

#include "game/battle/contracts/SlotNumber.h"

class BattleWeapon;
class IWeaponController;
class WeaponSwitchingRules;

// The weapon that a fighter takes when he does not choose one. Both walk the rules' ring from the weapon in hand.
namespace WeaponSwitching {

// One that is better off than the weapon in hand: loaded, or else with a reserve, or else a blade.
std::optional<SlotNumber> GetBestWeaponSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons);
// The next one that can hurt at all.
std::optional<SlotNumber> GetNextSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons);

int CalculateWeaponScore(const WeaponSwitchingRules& rules, const BattleWeapon& weapon);

}  // namespace WeaponSwitching
