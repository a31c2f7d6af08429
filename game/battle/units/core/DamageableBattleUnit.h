#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/core/types/ItemTypes.h"

// A unit of a killstreak that can be shot. It has the killstreak's model, unless its kind names another.
class DamageableBattleUnit : public BattleUnitBase {
 public:
  DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, KillStreakType ksType);
  DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, std::string modelName);

  std::string ToString() const override;

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  // A kind that adds to it calls it, too. It gives the view its health, and makes its body one that shots meet and that
  // aim assistance finds.
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const std::string _modelName;
  const float _health, _maxHealth, _armor, _maxArmor;  // as it came
};
