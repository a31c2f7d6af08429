/*
 * Raises the stat maxima of each weapon type one weapon at a time. Lookups read the same map, so
 * they reflect only the weapons processed so far.
 */
#include "game/profile/items/MaxItemsCharacteristics.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/profile/items/Weapon.h"

void MaxItemsCharacteristics::ProcessWeapon(const Weapon& weapon) {
  // The entry is created before the check for disabled weapons. A type with only disabled weapons
  // therefore has zeros, and GetWeaponsValues logs no error for it.
  WeaponsValues& best = _weaponsDict[weapon.WeaponType];
  if (!weapon.IsEnabled) return;
  const Weapon& top = weapon.FullyUpgraded();
  best.MaxPowerPoints = std::max(best.MaxPowerPoints, top.Power);
  best.MaxDamagePoints = std::max(best.MaxDamagePoints, top.Damage);
  best.MaxAccuraryPoints = std::max(best.MaxAccuraryPoints, top.Accuracy);
  best.MaxFireratePoints = std::max(best.MaxFireratePoints, top.Firerate);
  best.MaxRangePoints = std::max(best.MaxRangePoints, top.Range);
}

const MaxItemsCharacteristics::WeaponsValues& MaxItemsCharacteristics::GetWeaponsValues(WeaponType type) {
  // The new entry stays in the map, so the returned reference remains valid and later calls find
  // it.
  const auto [entry, isNew] = _weaponsDict.try_emplace(type);
  if (isNew) engine::Log::Error("[MaxItemsCharacteristics] Cant find values for weapon type = {0}", type);
  return entry->second;
}
