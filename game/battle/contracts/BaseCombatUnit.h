#pragma once

#include "game/battle/contracts/AssistTarget.h"
#include "game/battle/contracts/Combatant.h"
#include "game/battle/contracts/VisibilityInfo.h"

class IBattlePlayer;

ENGINE_ENUM(CombatUnitType, uint8_t, None, LocalPlayer, ThirdLookPlayer, BattleUnit);

// Every body that fights in a battle: the component on its root.
class BaseCombatUnit : public engine::Component, public virtual Combatant, public ITargetPointsContainer {
 public:
  engine::SceneObject& Body() const final { return Owner(); }
  virtual ::CombatUnitType CombatUnitType() const = 0;
  // Whose turret or vehicle it is; null for a fighter, and for what belongs to nobody.
  virtual const IBattlePlayer* UnitOwner() const { return nullptr; }

  const std::vector<engine::Ref<AssistTarget>>& GetTargetPoints() const override { return _targetPoints; }
  AssistTarget* BaseTarget() const;  // the first of them on the trunk, or null
  // For a body that is put together in code: takes the points that its active parts have now.
  void CollectAssistTargets();

  static void Describe(engine::ClassBuilder<BaseCombatUnit>& is);

 private:
  std::vector<engine::Ref<AssistTarget>> _targetPoints;
};

// One that is seen from outside: other players, bots, turrets, vehicles.
class BaseThirdLookCombatUnit : public BaseCombatUnit {
 public:
  virtual bool MustShowCombatUnitInfoPanel() const = 0;
  virtual bool MustBeVisibleOnRadar() const = 0;

  ::VisibilityInfo VisibilityInfo;
};
