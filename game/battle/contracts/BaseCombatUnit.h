#pragma once

#include "game/battle/contracts/AssistTarget.h"
#include "game/battle/contracts/Combatant.h"
#include "game/battle/contracts/VisibilityInfo.h"

class IBattlePlayer;

ENGINE_ENUM(CombatUnitType, uint8_t, None, LocalPlayer, ThirdLookPlayer, BattleUnit);

// Base component on the root object of everything that fights: fighters and battle units.
class BaseCombatUnit : public engine::Component, public virtual Combatant, public ITargetPointsContainer {
 public:
  engine::SceneObject& Body() const final { return Owner(); }
  virtual ::CombatUnitType CombatUnitType() const = 0;
  // The player who owns this turret or vehicle. Null for fighters, and for units without an owner.
  virtual const IBattlePlayer* UnitOwner() const { return nullptr; }

  const std::vector<engine::Ref<AssistTarget>>& GetTargetPoints() const override { return _targetPoints; }
  AssistTarget* BaseTarget() const;  // the first target point of the type Body, or null
  // For a body that is assembled in code: collects the target points of its active children.
  void CollectAssistTargets();

  static void Describe(engine::ClassBuilder<BaseCombatUnit>& is);

 private:
  std::vector<engine::Ref<AssistTarget>> _targetPoints;
};

// A combatant that is seen from outside: another player, a bot, a turret or a vehicle.
class BaseThirdLookCombatUnit : public BaseCombatUnit {
 public:
  virtual bool MustShowCombatUnitInfoPanel() const = 0;
  virtual bool MustBeVisibleOnRadar() const = 0;

  ::VisibilityInfo VisibilityInfo;
};
