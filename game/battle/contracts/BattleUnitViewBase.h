#pragma once

#include "game/battle/contracts/BaseCombatUnit.h"

enum class BattleUnitType : uint8_t;
enum class GrenadeType : uint8_t;

// The body of a battle unit.
class BattleUnitViewBase : public BaseThirdLookCombatUnit {
 public:
  ::CombatUnitType CombatUnitType() const final { return ::CombatUnitType::BattleUnit; }
  virtual bool IsDamageable() const { return false; }
  std::string SystemName;
  BattleUnitType UnitType{};
  GrenadeType GType{};  // None for what is not thrown
};
