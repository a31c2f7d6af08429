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

// Finds targets for battle units. A unit acts for its owner, so the owner's team and the game mode determine who is an
// enemy. Distances are squared, in metres.
namespace TeamScaner {

// Returns an enemy fighter within `maxSqrDist` of `position`, or else an enemy's damageable unit. Null if there is
// none. In free-for-all modes, only fighters count.
const Combatant* Scan(const engine::Vec3& position, float maxSqrDist, const BattleUnitBase& unitInitiator,
                      const IBattle& battle);

// Whether the target is alive, is neither the unit nor its owner, and in team modes belongs to another team.
bool ValidateClosestTargetForBattleUnit(const BattleUnitViewBase& view, const BaseCombatUnit* target,
                                        const IBattle& battle);

// Selects the targets of a search. Enemy fighters within the distance limits are included if aim assistance may target
// them, or if `includeInvulnerablePlayers` is true.
struct TargetFilter {
  bool units = true;  // damageable units of other owners
  bool includeInvulnerablePlayers = false;
  float sqrMinDist = -1;                                     // only targets farther away than this
  float sqrRadius = std::numeric_limits<float>::infinity();  // maximum distance, squared and inclusive
};

std::vector<BaseCombatUnit*> GetDistanceSortedActiveTargetsForBattleUnit(const BattleUnitViewBase& view,
                                                                         const IBattle& battle,
                                                                         const TargetFilter& filter = {});

// --- The nearest target that can be reached, with the path to it in `resultPath`. Null if there is none.

// `radialOffset`: the path may end this many metres before the target.
BaseCombatUnit* GetClosestTargetForBattleUnit(const BattleUnitViewBase& view, const IBattle& battle,
                                              engine::NavPath& resultPath, float radialOffset = 0,
                                              const TargetFilter& filter = {});
// For a target off the navigation surface, the two functions below use a path to the nearest point on the surface.
BaseCombatUnit* GetClosestTargetForWeaponPursuerBattleUnit(const BattleUnitViewBase& view,
                                                           const engine::NavAgent& agent, const IBattle& battle,
                                                           engine::NavPath& resultPath, float radialOffset = 0);
BaseCombatUnit* GetClosestTargetForRadioCarBattleUnit(const BattleUnitViewBase& view, engine::NavAgent& agent,
                                                      const engine::NavFilter& filter,
                                                      float maxDistanceToSamplePosOnNavMesh, const IBattle& battle,
                                                      engine::NavPath& resultPath, float radialOffset = 0);

// Whether there is a complete path to the enemy, or to a point `radialOffset` metres before the enemy.
bool ValidatePathToEnemy(const engine::Vec3& initiatorPosition, const engine::Vec3& enemyPosition, float radialOffset,
                         engine::NavPath& resultPath);

}  // namespace TeamScaner
