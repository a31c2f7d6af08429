#include "game/battle/units/core/TeamScaner.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/core/utils/GameModeTypeUtils.h"

using namespace engine;

namespace {

bool IsFreeForAll(const IBattle& battle) {
  return GameModeTypeUtils::IsAllAgainstAllMode(battle.GameMode().Type());
}

// The view of a damageable unit with another owner, or null.
BattleUnitViewBase* TargetViewOf(const BattleUnitBase* unit, const IBattlePlayer* seeker) {
  if (!unit || !unit->OwnerActorID() || (seeker && *unit->OwnerActorID() == seeker->ActorID())) return nullptr;
  BattleUnitViewBase* const view = unit->BattleUnitView();
  return view && view->IsDamageable() ? view : nullptr;
}

Vec3 ApproachPoint(const Vec3& from, const Vec3& enemy, float radialOffset) {
  return enemy + (from - enemy).Normalized() * radialOffset;
}

// Returns the first target that `canReach` accepts. `canReach` receives the point to approach and the target's
// position.
template <class Reach>
BaseCombatUnit* NearestWithinReach(const BattleUnitViewBase& view, const IBattle& battle, const Vec3& from,
                                   float radialOffset, const Reach& canReach) {
  for (BaseCombatUnit* const target : TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(view, battle)) {
    if (canReach(ApproachPoint(from, target->WorldPosition(), radialOffset), target->WorldPosition())) return target;
  }
  return nullptr;
}

}  // namespace

const Combatant* TeamScaner::Scan(const Vec3& position, float maxSqrDist, const BattleUnitBase& unitInitiator,
                                  const IBattle& battle) {
  const IBattlePlayer* const initiator = unitInitiator.UnitOwner();
  if (!initiator) return nullptr;
  const bool isFreeForAll = IsFreeForAll(battle);
  const auto isNear = [&](const Vec3& place) { return (place - position).SqrLength() < maxSqrDist; };
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (!player || player.Get() == initiator || player->IsDead()) continue;
    if (!isFreeForAll && player->Team() == initiator->Team()) continue;
    if (isNear(player->WorldPosition())) return player.Get();
  }
  if (isFreeForAll) return nullptr;
  for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) {
    const BattleUnitViewBase* const view = unit ? unit->BattleUnitView() : nullptr;
    if (!view || unit.Get() == &unitInitiator || !view->IsDamageable()) continue;
    if (unit->OwnerActorID() == initiator->ActorID() || view->Team() == initiator->Team()) continue;
    if (isNear(unit->CurrentPosition())) return view;
  }
  return nullptr;
}

bool TeamScaner::ValidateClosestTargetForBattleUnit(const BattleUnitViewBase& view, const BaseCombatUnit* target,
                                                    const IBattle& battle) {
  if (!target || target->IsDead() || target == &view) return false;
  if (view.UnitOwner() && &target->Body() == &view.UnitOwner()->Body()) return false;
  return IsFreeForAll(battle) || target->Team() != view.Team();
}

std::vector<BaseCombatUnit*> TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(const BattleUnitViewBase& view,
                                                                                     const IBattle& battle,
                                                                                     const TargetFilter& filter) {
  const Vec3 from = view.WorldPosition();
  const auto distance = [&](const BaseCombatUnit* target) { return (target->WorldPosition() - from).SqrLength(); };
  std::vector<BaseCombatUnit*> targets;
  const auto consider = [&](BaseCombatUnit* target) {
    if (!ValidateClosestTargetForBattleUnit(view, target, battle)) return;
    if (distance(target) > filter.sqrMinDist && distance(target) <= filter.sqrRadius) targets.push_back(target);
  };
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (!player || !(filter.includeInvulnerablePlayers || player->MustTakePartInAutoAiming())) continue;
    consider(dynamic_cast<BaseCombatUnit*>(player.Get()));
  }
  if (filter.units) {
    for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) consider(TargetViewOf(unit.Get(), view.UnitOwner()));
  }
  std::ranges::sort(targets, {}, distance);
  return targets;
}

BaseCombatUnit* TeamScaner::GetClosestTargetForBattleUnit(const BattleUnitViewBase& view, const IBattle& battle,
                                                          NavPath& resultPath, float radialOffset,
                                                          const TargetFilter& filter) {
  for (BaseCombatUnit* const target : GetDistanceSortedActiveTargetsForBattleUnit(view, battle, filter)) {
    if (ValidatePathToEnemy(view.WorldPosition(), target->WorldPosition(), radialOffset, resultPath)) return target;
  }
  return nullptr;
}

BaseCombatUnit* TeamScaner::GetClosestTargetForWeaponPursuerBattleUnit(const BattleUnitViewBase& view,
                                                                       const NavAgent& agent, const IBattle& battle,
                                                                       NavPath& resultPath, float radialOffset) {
  constexpr float kMaxDistanceToSurface = 10;
  const Vec3 from = agent.NextPosition();
  return NearestWithinReach(view, battle, from, radialOffset, [&](const Vec3& approach, const Vec3& target) {
    if (Navigation::CalculatePath(from, approach, resultPath)) return true;
    const std::optional<Vec3> near = Navigation::Sample(target, kMaxDistanceToSurface);
    if (near) return Navigation::CalculatePath(from, *near, resultPath);
    Log::Error("[TeamScaner.GetClosestTargetForWeaponPursuerBattleUnit] Can't sample position on NavMesh!");
    return false;
  });
}

BaseCombatUnit* TeamScaner::GetClosestTargetForRadioCarBattleUnit(const BattleUnitViewBase& view, NavAgent& agent,
                                                                  const NavFilter& filter,
                                                                  float maxDistanceToSamplePosOnNavMesh,
                                                                  const IBattle& battle, NavPath& resultPath,
                                                                  float radialOffset) {
  return NearestWithinReach(
      view, battle, agent.NextPosition(), radialOffset, [&](const Vec3& approach, const Vec3& target) {
        if (agent.CalculatePath(approach, resultPath)) return true;
        const std::optional<Vec3> near = Navigation::Sample(target, maxDistanceToSamplePosOnNavMesh, filter);
        if (near) return agent.CalculatePath(*near, resultPath);
        Log::Error(
            "[TeamScaner.GetClosestTargetForRadioCarBattleUnit] PathInvalid and can't sample position on NavMesh!");
        return false;
      });
}

bool TeamScaner::ValidatePathToEnemy(const Vec3& initiatorPosition, const Vec3& enemyPosition, float radialOffset,
                                     NavPath& resultPath) {
  const Vec3 goal = ApproachPoint(initiatorPosition, enemyPosition, radialOffset);
  return Navigation::CalculatePath(initiatorPosition, goal, resultPath) && resultPath.status == NavPathStatus::Complete;
}
