#pragma once

#include <vector>

#include "engine/base/Object.h"
#include "game/battle/contracts/Ids.h"

class BattleUnitBase;
class BattleUnitViewBase;

class IBattleUnitsList {
 public:
  virtual ~IBattleUnitsList() = default;

  // All that take part in the battle and are no players, in the order of their coming.
  virtual const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const = 0;
  // Null for one that is not in it, or no longer.
  virtual BattleUnitBase* GetBattleUnit(UnitId unitID) const = 0;
  // The bodies of those that can be hurt and are not dead, in the same order.
  virtual std::vector<BattleUnitViewBase*> DamageableUnitViews() const { return {}; }
};
