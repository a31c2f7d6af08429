#include "game/ui/menu/items/WeaponCharacteristics.h"

#include "engine/base/Format.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

constexpr float kMaxMoveSpeed = 20;

float RoundedUp(float value) {
  // A sum such as 24 * 1.1 + 0.6 must not count as more than 27.
  return std::ceil(value - 0.001f);
}

bool IsBlade(const Weapon& weapon) {
  return weapon.WeaponType == WeaponType::ONE_HANDED_COLD_ARMS || weapon.WeaponType == WeaponType::TWO_HANDED_COLD_ARMS;
}

}  // namespace

WeaponFigures::WeaponFigures(const Weapon& weapon, const WeaponPartSlot& parts)
    : power(RoundedUp(weapon.Power + parts.TotalPowerPoints())),
      damage(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Damage, parts.TotalDamagePercent()))),
      firerate(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Firerate, parts.TotalFireratePercent()))),
      accuracy(RoundedUp(Weapon::CalculateIncreasedValueByPercent(weapon.Accuracy, parts.TotalAccuracyPoints()))),
      range(RoundedUp(weapon.Range + parts.TotalRangePoints())),
      moveSpeed(weapon.MoveSpeed),
      magazine(RoundedUp(static_cast<float>(weapon.LoadedAmmo) + parts.TotalAdditionalAmmo())),
      reserve(RoundedUp(static_cast<float>(weapon.TotalAmmo - weapon.LoadedAmmo) + parts.TotalAmmoTotalPercent() -
                        parts.TotalAdditionalAmmo())) {}

WeaponFigures::WeaponFigures(const Weapon& weapon) : WeaponFigures(weapon, WeaponCharacteristics::PartsOf(weapon)) {}

const WeaponPartSlot& WeaponCharacteristics::PartsOf(const Weapon& weapon) {
  return weapon.IsBuyed ? weapon.FittedParts() : weapon.IncludedPartsSlot;
}

std::vector<ItemCharacteristic> WeaponCharacteristics::Rows(const Weapon& weapon, const WeaponFigures& its,
                                                            const WeaponFigures* other) {
  const auto& best = ShopManager::Instance().MaxItemsCharacteristics.GetWeaponsValues(weapon.WeaponType);
  std::vector<ItemCharacteristic> rows;
  const auto add = [&](std::string_view term, float WeaponFigures::*figure, float maximum) {
    const std::optional<float> compared = other ? std::optional(other->*figure) : std::nullopt;
    rows.push_back({term, its.*figure, std::max({maximum, its.*figure, compared.value_or(0)}), compared});
  };
  add("Items/txtPower", &WeaponFigures::power, best.MaxPowerPoints);
  add("Items/txtDamage", &WeaponFigures::damage, best.MaxDamagePoints);
  if (IsBlade(weapon)) {
    add("Items/txtMoveSpeed", &WeaponFigures::moveSpeed, kMaxMoveSpeed);
    return rows;
  }
  add("Items/txtFirerate", &WeaponFigures::firerate, best.MaxFireratePoints);
  add("Items/txtAccuracy", &WeaponFigures::accuracy, best.MaxAccuraryPoints);
  add("Items/txtRange", &WeaponFigures::range, best.MaxRangePoints);
  const float most = Weapon::CalculateIncreasedValueByPercent(static_cast<float>(weapon.TotalAmmo),
                                                              weapon.MaxGivenTotalAmmoPercentByWeaponPart());
  rows.push_back({.term = "Items/txtAmmo",
                  .value = its.magazine + its.reserve,
                  .maximum = std::max(most, its.magazine + its.reserve),
                  .text = Format("{0}/{1}", its.magazine, its.reserve)});
  return rows;
}
