#pragma once

#include <limits>
#include <vector>

#include "engine/navigation/Navigation.h"
#include "game/battle/contracts/IBattle.h"

class BaseCombatUnit;
class BattleUnitViewBase;
class Combatant;
namespace engine {
class NavAgent;
}

// Whom a battle unit may hit, and who is nearest. A unit acts for its owner: friend and foe go by his team and by the
// mode. Distances are squared, in metres.
namespace TeamScaner {

// Somebody whom the unit would hurt is nearer to `position` than that: a fighter, else a unit of an enemy. Where all
// fight against all, units set nothing off. Null: nobody is.
const Combatant* Scan(const engine::Vec3& position, float maxSqrDist, const BattleUnitBase& unitInitiator,
                      const IBattle& battle);

// The target is alive, neither the unit nor its owner, and of another team where teams fight.
bool ValidateClosestTargetForBattleUnit(const BattleUnitViewBase& view, const BaseCombatUnit* target,
                                        const IBattle& battle);

// What a unit looks for, besides fighters whom aim assistance may pick.
struct TargetFilter {
  bool units = true;  // units that can be hurt, and belong to somebody else
  bool invulnerablePlayers = false;
  float sqrMinDist = -1;                                     // only those that are farther
  float sqrRadius = std::numeric_limits<float>::infinity();  // one exactly there counts
};

std::vector<BaseCombatUnit*> GetDistanceSortedActiveTargetsForBattleUnit(const BattleUnitViewBase& view,
                                                                         const IBattle& battle,
                                                                         const TargetFilter& filter = {});

// --- The nearest that can be reached, with the way there in `resultPath`; null: nobody can be.

// `radialOffset`: so far before the target the way may end.
BaseCombatUnit* GetClosestTargetForBattleUnit(const BattleUnitViewBase& view, const IBattle& battle,
                                              engine::NavPath& resultPath, float radialOffset = 0,
                                              const TargetFilter& filter = {});
// These also go to the place on the surface that is nearest to a target off it.
BaseCombatUnit* GetClosestTargetForWeaponPursuerBattleUnit(const BattleUnitViewBase& view,
                                                           const engine::NavAgent& agent, const IBattle& battle,
                                                           engine::NavPath& resultPath, float radialOffset = 0);
BaseCombatUnit* GetClosestTargetForRadioCarBattleUnit(const BattleUnitViewBase& view, engine::NavAgent& agent,
                                                      const engine::NavFilter& filter,
                                                      float maxDistanceToSamplePosOnNavMesh, const IBattle& battle,
                                                      engine::NavPath& resultPath, float radialOffset = 0);

// Whether one can walk all the way to the enemy, or to `radialOffset` before him.
bool ValidatePathToEnemy(const engine::Vec3& initiatorPosition, const engine::Vec3& enemyPosition, float radialOffset,
                         engine::NavPath& resultPath);

}  // namespace TeamScaner
