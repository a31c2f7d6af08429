#pragma once

#include <vector>

#include "game/ui/menu/items/ItemCharacteristics.h"

class Weapon;
class WeaponPartSlot;

// What a weapon can do with a set of parts, as the player reads it: rounded up.
struct DisplayedWeaponStats {
  DisplayedWeaponStats(const Weapon& weapon, const WeaponPartSlot& parts);
  // With the parts that the player has fitted, or that it comes with.
  explicit DisplayedWeaponStats(const Weapon& weapon);

  float power, damage, firerate, accuracy, range;
  float moveSpeed;  // counts for blades
  float magazine, reserve;
};

namespace WeaponCharacteristics {

const WeaponPartSlot& PartsOf(const Weapon& weapon);
// The full length of the bars.
DisplayedWeaponStats BestOfType(const Weapon& weapon);  // what any weapon of its type reaches by upgrades
DisplayedWeaponStats Reachable(const Weapon& weapon);   // how far upgrades and the best parts bring this one
// The rows of a panel. `other` is what the weapon is compared with, or null. A blade has no ammunition.
std::vector<ItemCharacteristic> Rows(const Weapon& weapon, const DisplayedWeaponStats& its,
                                     const DisplayedWeaponStats* other, const DisplayedWeaponStats& full);

}  // namespace WeaponCharacteristics
