#pragma once

#include <array>

#include "game/profile/items/WeaponPart.h"

// The parts of a weapon, at most one of each type, and the sums of their effects.
class WeaponPartSlot : public engine::Object {
 public:
  static constexpr int SlotsCount = WeaponPart::kSlots;
  using PartIDs = std::array<int, SlotsCount>;  // the id of the part in each slot, from OPTIC to AMMO; 0: empty

  WeaponPart* operator[](WeaponPart::Type type) const;  // null if no part is fitted
  bool IsSet(WeaponPart::Type type) const { return (*this)[type] != nullptr; }
  bool IsSet(const WeaponPart& part) const;
  std::vector<WeaponPart*> Parts() const;  // the fitted parts, in the order of the slots
  PartIDs IDs() const;

  // Fits the catalogue's parts with these ids, each in the slot for its type. An unknown id is logged, and its slot
  // stays empty.
  void Parse(const PartIDs& ids);
  // Return whether the slot has changed. There is no slot for OPTIC_EXTEND.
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
