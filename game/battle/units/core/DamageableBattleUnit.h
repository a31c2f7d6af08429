#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/core/types/ItemTypes.h"

// A unit of a killstreak that can be shot. Its model is called as its killstreak's.
class DamageableBattleUnit : public BattleUnitBase {
 public:
  DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, KillStreakType ksType);

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  // A kind that adds to it calls it, too. It gives the view its health, and makes its body one that shots meet and that
  // aim assistance finds.
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const KillStreakType _ksType;
  const float _health, _maxHealth, _armor, _maxArmor;  // as it came
};
