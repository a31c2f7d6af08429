#pragma once

#include <vector>

#include "engine/base/Object.h"
#include "game/battle/contracts/Ids.h"

class BattleUnitBase;
class BattleUnitViewBase;

class IBattleUnitsList {
 public:
  virtual ~IBattleUnitsList() = default;

  // All battle units in the battle, in the order in which they were added.
  virtual const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const = 0;
  // Null if the unit is not in the battle, or no longer.
  virtual BattleUnitBase* GetBattleUnit(UnitId unitID) const = 0;
  // The bodies of all units that can be damaged and are not dead, in the order of BattleUnits.
  virtual std::vector<BattleUnitViewBase*> DamageableUnitViews() const { return {}; }
};
