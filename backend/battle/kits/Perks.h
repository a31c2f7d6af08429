#pragma once

#include <map>

#include "backend/battle/kits/Gear.h"
#include "game/records/AbilityPropertyType.h"

namespace backend {

// The effects of a fighter's abilities on his equipment.
class Perks {
 public:
  // `ranks` contains the learnt rank by ability id. Only this rank counts, because the catalogue's values for it
  // already include those of the lower ranks.
  explicit Perks(const std::map<int, int>& ranks);

  void Improve(WeaponStats& weapon) const;
  void Improve(GrenadeStats& grenade) const;
  void ImproveBody(Gear& gear) const;

 private:
  float Number(AbilityPropertyType type) const;
  float Share(AbilityPropertyType type) const { return Number(type) * 0.01f; }

  std::map<AbilityPropertyType, float> _values;
};

}  // namespace backend
