#pragma once

#include <vector>

#include "game/ui/menu/items/ItemCharacteristics.h"

class Weapon;
class WeaponPartSlot;

// The characteristics of a weapon with a set of parts, rounded up for display.
struct DisplayedWeaponStats {
  DisplayedWeaponStats(const Weapon& weapon, const WeaponPartSlot& parts);
  // Uses the parts that the player has attached, or for a weapon that he does not own, the included ones.
  explicit DisplayedWeaponStats(const Weapon& weapon);

  float power, damage, firerate, accuracy, range;
  float moveSpeed;  // shown for knives and other blades
  float magazine, reserve;
};

namespace WeaponCharacteristics {

const WeaponPartSlot& PartsOf(const Weapon& weapon);
// --- Values of full bars
DisplayedWeaponStats BestOfType(const Weapon& weapon);  // the best values of all weapons of this type, with upgrades
DisplayedWeaponStats Reachable(const Weapon& weapon);  // the values of this weapon with all upgrades and the best parts

// The characteristics for a panel or popup. `other` has the values to compare with, or is null.
std::vector<ItemCharacteristic> Rows(const Weapon& weapon, const DisplayedWeaponStats& its,
                                     const DisplayedWeaponStats* other, const DisplayedWeaponStats& full);

}  // namespace WeaponCharacteristics
