#pragma once

#include "game/battle/players/AssistTarget.h"
#include "game/battle/players/VisibilityInfo.h"

// Every body that fights in a battle.
class BaseCombatUnit : public engine::Component, public ITargetPointsContainer {
 public:
  const std::vector<engine::Ref<AssistTarget>>& GetTargetPoints() const override { return _targetPoints; }
  // Whether aim assistance may pick it now.
  virtual bool MustTakePartInAutoAiming() const = 0;
  static void Describe(engine::ClassBuilder<BaseCombatUnit>& is);

 private:
  std::vector<engine::Ref<AssistTarget>> _targetPoints;
};

// One that is seen from outside: other players, bots, turrets, vehicles.
class BaseThirdLookCombatUnit : public BaseCombatUnit {
 public:
  ::VisibilityInfo VisibilityInfo;
};
