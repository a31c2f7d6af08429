#pragma once

#include <map>

#include "game/core/types/WeaponType.h"

class Weapon;

// The best that the catalogue's items reach: the full length of the bars that show their stats.
class MaxItemsCharacteristics {
 public:
  struct WeaponsValues {
    float MaxPowerPoints = 0, MaxDamagePoints = 0, MaxAccuraryPoints = 0, MaxFireratePoints = 0, MaxRangePoints = 0;
  };

  // Counts an enabled weapon as it is at the top of its upgrades.
  void ProcessWeapon(const Weapon& weapon);
  // Zeros, with an error the first time, for a type that no weapon has.
  const WeaponsValues& GetWeaponsValues(WeaponType type);

  int GrenadeDamage = 0;
  int HealBoosterValue = 0;

 private:
  std::map<WeaponType, WeaponsValues> _weaponsDict;
};
