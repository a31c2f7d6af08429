#pragma once

#include <map>

#include "game/core/types/WeaponType.h"

class Weapon;

// The highest value of each stat among the catalogue's items. A stat bar is full at this value.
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
