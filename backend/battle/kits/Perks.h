#pragma once

#include <map>

#include "backend/battle/kits/Gear.h"
#include "game/records/AbilityPropertyType.h"

namespace backend {

// What a fighter's abilities add to what he carries and wears.
class Perks {
 public:
  explicit Perks(const std::map<int, int>& ranks);  // by ability; a rank's values are all that it gives

  void Improve(WeaponStats& weapon) const;
  void Improve(GrenadeStats& grenade) const;
  void ImproveBody(Gear& gear) const;

 private:
  float Number(AbilityPropertyType type) const;
  float Share(AbilityPropertyType type) const { return Number(type) * 0.01f; }

  std::map<AbilityPropertyType, float> _values;
};

}  // namespace backend
