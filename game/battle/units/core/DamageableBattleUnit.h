#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/core/types/ItemTypes.h"

// A killstreak's unit that can be shot. By default it uses the killstreak's model.
class DamageableBattleUnit : public BattleUnitBase {
 public:
  DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, KillStreakType ksType);
  DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, std::string modelName);

  std::string ToString() const override;

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  // Sets the view's health, creates its hit colliders, and makes it a target for aim assistance. Overrides must call
  // it.
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const std::string _modelName;
  const float _health, _maxHealth, _armor, _maxArmor;  // initial values from the server's record
};
