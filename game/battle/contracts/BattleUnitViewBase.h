#pragma once

#include "game/battle/contracts/BaseCombatUnit.h"

// The body of a battle unit.
class BattleUnitViewBase : public BaseThirdLookCombatUnit {
 public:
  ::CombatUnitType CombatUnitType() const final { return ::CombatUnitType::BattleUnit; }
  virtual bool IsDamageable() const { return false; }
  std::string SystemName;
};
