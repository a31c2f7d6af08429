#pragma once

#include <array>

#include "game/profile/items/WeaponPart.h"

// The parts of one weapon, one of each kind, and what they add up to.
class WeaponPartSlot : public engine::Object {
 public:
  static constexpr int SlotsCount = WeaponPart::kSlots;
  using PartIDs = std::array<int, SlotsCount>;  // from OPTIC to AMMO; 0: empty

  WeaponPart* operator[](WeaponPart::Type type) const;  // null where no part is fitted
  bool IsSet(WeaponPart::Type type) const { return (*this)[type] != nullptr; }
  bool IsSet(const WeaponPart& part) const;
  std::vector<WeaponPart*> Parts() const;  // what is fitted, in the order of the slots
  PartIDs IDs() const;

  // Fits the catalogue's parts of these ids, each into the slot of its own kind. One that the catalogue lacks is
  // reported, and leaves its place empty.
  void Parse(const PartIDs& ids);
  // These answer whether the slot of the part's kind has changed. OPTIC_EXTEND has none.
  bool SetSlot(WeaponPart& part);
  bool ResetSlot(WeaponPart::Type type) { return Put(type, nullptr); }

  float TotalPowerPoints() const { return Total(&WeaponPart::Power); }
  float TotalFireratePercent() const { return Total(&WeaponPart::FireratePercent); }
  float TotalDamagePercent() const { return Total(&WeaponPart::DamagePercent); }
  float TotalRangePoints() const { return Total(&WeaponPart::RangePoint); }
  float TotalAccuracyPoints() const { return Total(&WeaponPart::AccuracyPoint); }
  float TotalAmmoTotalPercent() const { return Total(&WeaponPart::AmmoTotalPercent); }
  float TotalAdditionalAmmo() const { return Total(&WeaponPart::AdditionalAmmo); }

  std::string ToString() const;

 private:
  bool Put(WeaponPart::Type type, WeaponPart* part);
  float Total(float WeaponPart::*stat) const;

  std::array<engine::Ref<WeaponPart>, SlotsCount> _parts;
};
