#pragma once

#include <map>

#include "game/core/types/WeaponType.h"

class Weapon;

// The best stats of all items in the catalogue, which correspond to full stat bars.
class MaxItemsCharacteristics {
 public:
  struct WeaponsValues {
    float MaxPowerPoints = 0, MaxDamagePoints = 0, MaxAccuraryPoints = 0, MaxFireratePoints = 0, MaxRangePoints = 0;
  };

  // Updates the best stats with those of the weapon's highest upgrade. Ignores disabled weapons.
  void ProcessWeapon(const Weapon& weapon);
  // Returns zeros if there is no weapon of this type, and logs an error the first time.
  const WeaponsValues& GetWeaponsValues(WeaponType type);

  int GrenadeDamage = 0;
  int HealBoosterValue = 0;

 private:
  std::map<WeaponType, WeaponsValues> _weaponsDict;
};
