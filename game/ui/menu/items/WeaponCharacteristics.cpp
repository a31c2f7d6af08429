/*
 * Computes the numbers and bar lengths that describe a weapon. A DisplayedWeaponStats combines the
 * weapon's own values with those of its parts, and BestOfType or Reachable supplies a second set
 * that stands for full bars. Rows then pairs the two, optionally with a third set to compare with,
 * and picks the rows that suit the weapon's type.
 */
#include "game/ui/menu/items/WeaponCharacteristics.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

constexpr float kMaxMoveSpeed = 20, kMaxAccuracy = 100;

float RoundedUp(float value) {
  // The tolerance prevents a sum such as 24 * 1.1 + 0.6, which is slightly above 27, from being rounded up to 28.
  return std::ceil(value - 0.001f);
}

// Parts may add more than a weapon lacks.
float AccuracyOf(const Weapon& weapon, float percent) {
  // The limit is applied after rounding, so the result is at most 100 whatever the parts add.
  return std::min(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Accuracy, percent)), kMaxAccuracy);
}

// Returns the number of rounds with the parts' changes, rounded as battle servers do it.
float RoundsOf(int count, float percent, float additional = 0) {
  // Rounds to the nearest number, unlike the other characteristics. For 30 rounds, 10 percent and
  // 2 additional ones, the result is 33 + 2 = 35.
  return static_cast<float>(RoundToInt(static_cast<float>(count) * (1 + percent * 0.01f) + additional));
}

float MaxReserve(const Weapon& weapon) {
  return RoundedUp(Weapon::CalculateIncreasedValueByPercent(static_cast<float>(weapon.TotalAmmo),
                                                            weapon.MaxGivenTotalAmmoPercentByWeaponPart()));
}

}  // namespace

// `reserve` is computed from `magazine`, so `magazine` must stay declared before it in the struct:
// members are initialised in that order. With 30 loaded of 120 rounds and parts that add 10
// percent, the magazine is 33 and the reserve 132 - 33 = 99. Additional rounds enlarge only the
// magazine, so 2 of them give 35 and 97.
DisplayedWeaponStats::DisplayedWeaponStats(const Weapon& weapon, const WeaponPartSlot& parts)
    : power(RoundedUp(weapon.Power + parts.TotalPowerPoints())),
      damage(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Damage, parts.TotalDamagePercent()))),
      firerate(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Firerate, parts.TotalFireratePercent()))),
      accuracy(AccuracyOf(weapon, parts.TotalAccuracyPoints())),
      range(RoundedUp(weapon.Range + parts.TotalRangePoints())),
      moveSpeed(weapon.MoveSpeed),
      magazine(RoundsOf(weapon.LoadedAmmo, parts.TotalAmmoTotalPercent(), parts.TotalAdditionalAmmo())),
      reserve(RoundsOf(weapon.TotalAmmo, parts.TotalAmmoTotalPercent()) - magazine) {}

DisplayedWeaponStats::DisplayedWeaponStats(const Weapon& weapon)
    : DisplayedWeaponStats(weapon, WeaponCharacteristics::PartsOf(weapon)) {}

const WeaponPartSlot& WeaponCharacteristics::PartsOf(const Weapon& weapon) {
  return weapon.IsBuyed ? weapon.FittedParts() : weapon.IncludedPartsSlot;
}

DisplayedWeaponStats WeaponCharacteristics::BestOfType(const Weapon& weapon) {
  const auto& best = ShopManager::Instance().MaxItemsCharacteristics.GetWeaponsValues(weapon.WeaponType);
  // Starts as the weapon's own stats, of which only `moveSpeed` remains after the assignments
  // below.
  DisplayedWeaponStats full(weapon);
  full.power = best.MaxPowerPoints;
  full.damage = best.MaxDamagePoints;
  full.firerate = best.MaxFireratePoints;
  full.accuracy = best.MaxAccuraryPoints;
  full.range = best.MaxRangePoints;
  // The reserve set next already holds the total number of rounds. Rows adds both fields, so a
  // magazine here would be counted twice.
  full.magazine = 0;
  full.reserve = MaxReserve(weapon);
  return full;
}

DisplayedWeaponStats WeaponCharacteristics::Reachable(const Weapon& weapon) {
  const Weapon& top = weapon.FullyUpgraded();
  const auto raised = [](float value, float percent) {
    return RoundedUp(Weapon::CalculateIncreasedValueByPercent(value, percent));
  };
  // The base values come from the fully upgraded weapon, but the limits of what parts can add are
  // asked of `weapon` itself, except for the ammunition.
  DisplayedWeaponStats full(top);
  full.power = RoundedUp(top.Power + weapon.MaxGivenPowerPercentByWeaponPart());
  full.damage = raised(top.Damage, weapon.MaxGivenDamagePercentByWeaponPart());
  full.firerate = raised(top.Firerate, weapon.MaxGivenFireratePercentByWeaponPart());
  full.accuracy = AccuracyOf(top, weapon.MaxGivenAccuraryPointsByWeaponPart());
  full.range = RoundedUp(top.Range + weapon.MaxGivenRangePointsByWeaponPart());
  full.magazine = 0;
  full.reserve = MaxReserve(top);
  return full;
}

std::vector<ItemCharacteristic> WeaponCharacteristics::Rows(const Weapon& weapon, const DisplayedWeaponStats& its,
                                                            const DisplayedWeaponStats* other,
                                                            const DisplayedWeaponStats& full) {
  std::vector<ItemCharacteristic> rows;
  // The pointer to member selects the same characteristic from all the sets, so a row can't mix
  // two of them.
  const auto add = [&](std::string_view term, float DisplayedWeaponStats::*stat) {
    const std::optional<float> compared = other ? std::optional(other->*stat) : std::nullopt;
    // The maximum is never below a value in the row. With 80 for a full bar, 85 for the weapon and
    // 90 for the compared one, it becomes 90.
    rows.push_back({term, its.*stat, std::max({full.*stat, its.*stat, compared.value_or(0)}), compared});
  };
  add("Items/txtPower", &DisplayedWeaponStats::power);
  add("Items/txtDamage", &DisplayedWeaponStats::damage);
  if (WeaponTypeHelper::IsCloseCombatWeapon(weapon.WeaponType)) {
    add("Items/txtMoveSpeed", &DisplayedWeaponStats::moveSpeed);
    // BestOfType keeps the weapon's own speed, which would make every bar full. The fixed minimum
    // of 20 shows a speed of 5 as a quarter, unless the compared weapon is faster than 20.
    rows.back().maximum = std::max(rows.back().maximum, kMaxMoveSpeed);
    return rows;
  }
  add("Items/txtFirerate", &DisplayedWeaponStats::firerate);
  add("Items/txtAccuracy", &DisplayedWeaponStats::accuracy);
  add("Items/txtRange", &DisplayedWeaponStats::range);
  // The bar covers magazine and reserve together, while the text shows them apart: 33 and 99 give
  // a value of 132. This row ignores `other`, so it has no compared value.
  rows.push_back({.term = "Items/txtAmmo",
                  .value = its.magazine + its.reserve,
                  .maximum = std::max(full.magazine + full.reserve, its.magazine + its.reserve),
                  .text = Format("{0}/{1}", its.magazine, its.reserve)});
  return rows;
}
