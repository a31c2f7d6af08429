#pragma once

#include <array>
#include <string_view>

#include "game/core/types/WeaponType.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/items/WeaponPartSlot.h"

class LocalWeaponPartSlot;
struct JSON_Weapon;

// A weapon of the catalogue. Its stats are only for display; the battle server has the values for calculating hits.
class Weapon : public CCRentableItem, public IPartOfAssemblage {
 public:
  Weapon() = default;
  explicit Weapon(const JSON_Weapon& json);

  CCItemType ItemType() const override { return CCItemType::WEAPON; }
  std::string ResourceMenuModelPath() const override { return "menu/" + SystemName; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;

  // Removes "_Sup" from the name, because these variants of a weapon have the same model.
  static std::string GetModelNameBySystemName(std::string systemName);
  std::string ModelName;
  ::WeaponType WeaponType = ::WeaponType::NONE;
  int Slot = 0;  // slot in a kit: 1 main weapon, 2 sidearm, 3 melee weapon

  // --- Stats
  bool CanCompareWith(const Weapon& other) const { return WeaponType == other.WeaponType; }
  float TotalPower() const;  // includes the parts that the player has fitted
  float MaxPower() const { return FullyUpgraded().Power; }
  const Weapon& FullyUpgraded() const;  // the last weapon of the upgrade chain; this one if it has no chain
  static float CalculateIncreasedValueByPercent(float value, float percentToAdd) {
    return (percentToAdd / 100 + 1) * value;
  }

  float Power = 0, Damage = 0, Firerate = 0, Accuracy = 0, Range = 0, MoveSpeed = 0;
  int Crit = 0;
  int LoadedAmmo = 0;
  int TotalAmmo = 0;  // including the loaded rounds

  // --- Parts
  LocalWeaponPartSlot& PartSlot();            // the parts that the player has fitted
  const WeaponPartSlot& FittedParts() const;  // the fitted parts, read-only
  bool IsWeaponPartSuitable(const WeaponPart* part) const;
  bool CanDetachWpnPart(WeaponPart::Type type) const;
  // The catalogue calls these after creating all parts.
  void AddPossibleWeaponPart(WeaponPart& part);
  void InitIncludedWeaponParts() { IncludedPartsSlot.Parse(_includedPartIDs); }

  WeaponPartSlot IncludedPartsSlot;                    // the default parts
  std::vector<engine::Ref<WeaponPart>> PossibleParts;  // all parts that fit the weapon

  // The highest effect that fitted parts can have on a stat: the sum of the best part of each type.
  float MaxGivenPowerPercentByWeaponPart() const { return MaxGiven(&WeaponPart::Power); }
  float MaxGivenDamagePercentByWeaponPart() const { return MaxGiven(&WeaponPart::DamagePercent); }
  float MaxGivenFireratePercentByWeaponPart() const { return MaxGiven(&WeaponPart::FireratePercent); }
  float MaxGivenAccuraryPointsByWeaponPart() const { return MaxGiven(&WeaponPart::AccuracyPoint); }
  float MaxGivenRangePointsByWeaponPart() const { return MaxGiven(&WeaponPart::RangePoint); }
  float MaxGivenTotalAmmoPercentByWeaponPart() const { return MaxGiven(&WeaponPart::AmmoTotalPercent); }

 private:
  float MaxGiven(float WeaponPart::*stat) const;

  std::unique_ptr<WeaponPartSlot> _partSlot;  // a LocalWeaponPartSlot, created on first use
  WeaponPartSlot::PartIDs _includedPartIDs{};
  std::array<bool, WeaponPart::kSlots> _isPartFixed{};
};
