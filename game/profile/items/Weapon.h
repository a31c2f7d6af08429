#pragma once

#include <array>
#include <string_view>

#include "game/core/types/WeaponType.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/items/WeaponPartSlot.h"

class LocalWeaponPartSlot;
struct JSON_Weapon;

// A firearm or a blade of the catalogue. Its stats are the points that windows show; the battle server has the numbers
// that a shot goes by.
class Weapon : public CCRentableItem, public IPartOfAssemblage {
 public:
  Weapon() = default;
  explicit Weapon(const JSON_Weapon& json);

  CCItemType ItemType() const override { return CCItemType::WEAPON; }
  std::string ResourceMenuModelPath() const override { return "menu/" + SystemName; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;

  // The "_Sup" variants of a weapon share its model.
  static std::string GetModelNameBySystemName(std::string systemName);
  std::string ModelName;
  ::WeaponType WeaponType = ::WeaponType::NONE;
  int Slot = 0;  // of a kit: 1 main, 2 sidearm, 3 blade

  // --- Stats
  bool CanCompareWith(const Weapon& other) const { return WeaponType == other.WeaponType; }
  float TotalPower() const;  // with the parts that the player has fitted
  float MaxPower() const { return FullyUpgraded().Power; }
  const Weapon& FullyUpgraded() const;  // the top of its chain, or itself
  static float CalculateIncreasedValueByPercent(float value, float percentToAdd) {
    return (percentToAdd / 100 + 1) * value;
  }

  float Power = 0, Damage = 0, Firerate = 0, Accuracy = 0, Range = 0, MoveSpeed = 0;
  int Crit = 0;
  int LoadedAmmo = 0;
  int TotalAmmo = 0;  // with those that are loaded

  // --- Parts
  LocalWeaponPartSlot& PartSlot();            // what the player has fitted
  const WeaponPartSlot& FittedParts() const;  // the same, to look at
  bool IsWeaponPartSuitable(const WeaponPart* part) const;
  bool CanDetachWpnPart(WeaponPart::Type type) const;
  // The catalogue calls these once its parts exist.
  void AddPossibleWeaponPart(WeaponPart& part);
  void InitIncludedWeaponParts() { IncludedPartsSlot.Parse(_includedPartIDs); }

  WeaponPartSlot IncludedPartsSlot;                    // what it comes with
  std::vector<engine::Ref<WeaponPart>> PossibleParts;  // what fits it

  // What the best part of every kind gives together, for each stat on its own.
  float MaxGivenPowerPercentByWeaponPart() const { return MaxGiven(&WeaponPart::Power); }
  float MaxGivenDamagePercentByWeaponPart() const { return MaxGiven(&WeaponPart::DamagePercent); }
  float MaxGivenFireratePercentByWeaponPart() const { return MaxGiven(&WeaponPart::FireratePercent); }
  float MaxGivenAccuraryPointsByWeaponPart() const { return MaxGiven(&WeaponPart::AccuracyPoint); }
  float MaxGivenRangePointsByWeaponPart() const { return MaxGiven(&WeaponPart::RangePoint); }
  float MaxGivenTotalAmmoPercentByWeaponPart() const { return MaxGiven(&WeaponPart::AmmoTotalPercent); }

 private:
  float MaxGiven(float WeaponPart::*stat) const;

  std::unique_ptr<WeaponPartSlot> _partSlot;  // a LocalWeaponPartSlot, made on first use
  WeaponPartSlot::PartIDs _includedPartIDs{};
  std::array<bool, WeaponPart::kSlots> _isPartFixed{};
};
