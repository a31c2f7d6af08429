#pragma once

#include <span>

#include "game/battle/units/core/BattleUnitsManager.h"

namespace battle {
struct BattleUnitMoveEvent;
struct BattleUnitShotEvent;
struct BattleUnitShotTarget;
}  // namespace battle

// Handles the server's messages about battle units and the damage that they cause. Unknown unit ids are ignored.
class SessionUnits : public BattleUnitsManager {
 public:
  using BattleUnitsManager::BattleUnitsManager;

  BattleUnitBase* AddBattleUnit(const battle::BattleUnitDataContract& buData);  // null if it could not be created
  void ActivateBattleUnit(UnitId unitID, bool success) { Activate(unitID, success); }
  void BreakBattleUnit(UnitId unitID);
  void DestroyBattleUnit(UnitId unitID, battle::DestroyReason reason);
  void RemoveBattleUnit(UnitId unitID);
  void RemoveAllBattleUnit(std::span<const int16_t> exceptionsBattleUnitIDs);

  void ProcessBattleUnitMovement(const battle::BattleUnitMoveEvent& move);
  void ProcessBattleUnitShotTarget(const battle::BattleUnitShotEvent& shot);
  void ProcessBattleUnitSpecialShot(UnitId unitWhoMadeShot);
  void ProcessBattleUnitBlowTargets(UnitId unitID, std::span<const battle::BattleUnitShotTarget> targets,
                                    const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow);
  void ShotBattleUnit(const BaseCombatUnit* shooter, UnitId victimID, int healthDamage, int energyDamage);

  // A unit has hurt a fighter other than the local player.
  engine::Event<BattleUnitBase&, const battle::BattleUnitShotTarget&> OnThirdPlayerHitEvent;

 private:
  void HitByUnit(BattleUnitBase& unit, const battle::BattleUnitShotTarget& target, const engine::Vec3& hitPoint);
  void BattleUnitHitLocalPlayer(BattleUnitBase& unit, const battle::BattleUnitShotTarget& target,
                                const engine::Vec3& hitPoint);
  void BattleUnitHitThirdPlayer(BattleUnitBase& unit, const battle::BattleUnitShotTarget& target,
                                const engine::Vec3& hitPoint);
};
