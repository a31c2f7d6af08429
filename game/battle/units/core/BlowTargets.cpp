#include "game/battle/units/core/BlowTargets.h"

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitBase.h"

using namespace engine;
using battle::BattleUnitShotTarget;

namespace {

bool CanApplyBlowDamageTo(const BattleUnitBase& unit, bool planes) {
  switch (unit.Type()) {
    case BattleUnitType::Turret:
    case BattleUnitType::RadioCar:
    case BattleUnitType::Dog:
    case BattleUnitType::Shield:
    case BattleUnitType::Copter:
    case BattleUnitType::CopterFlamer:
    case BattleUnitType::Wall:
    case BattleUnitType::EnergyShield:
    case BattleUnitType::WeaponPursuer:
    case BattleUnitType::TurretMovable:
      return true;
    case BattleUnitType::Helicopter:
    case BattleUnitType::MGPlane:
      return planes;
    default:
      return false;
  }
}

bool IsBlowTarget(const BattleUnitBase& unit, const BattleUnitBase& other, const BlowReach& reach,
                  const IGameMode& mode) {
  const BattleUnitViewBase* const view = other.BattleUnitView();
  if (&other == &unit || !view || !view->IsDamageable() || !CanApplyBlowDamageTo(other, reach.planes)) return false;
  const bool isOwn = unit.OwnerActorID() && unit.OwnerActorID() == other.OwnerActorID();
  if (isOwn && reach.ownUnits != BlowReach::OwnUnits::ByMode) return reach.ownUnits == BlowReach::OwnUnits::Hit;
  return unit.BattleUnitView() && mode.AreEnemies(*unit.BattleUnitView(), *view);
}

}  // namespace

std::vector<BattleUnitShotTarget> FindBlowTargets(const BattleUnitBase& unit, const Vec3& blowPoint,
                                                  const BlowReach& reach, const IBattle& battle) {
  constexpr Vec3 kChestOffset{0, 1.7f, 0};
  const IBattlePlayer* const owner = unit.UnitOwner();
  const IGameMode& mode = battle.GameMode();
  const float sqrRadius = reach.radius * reach.radius;
  std::vector<BattleUnitShotTarget> targets;
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (!owner || !player || player->IsDead()) continue;
    if (player.Get() == owner ? !reach.owner : !mode.ArePlayersEnemies(*owner, *player)) continue;
    const float sqrDistance = (player->WorldPosition() + kChestOffset - blowPoint).SqrLength();
    if (sqrDistance < sqrRadius || (reach.playersAtEdge && sqrDistance == sqrRadius)) {
      targets.push_back({player->ActorID(), ShotTargetType::PLAYER});
    }
  }
  for (const Ref<BattleUnitBase>& other : battle.BattleUnits()) {
    if (!other || !IsBlowTarget(unit, *other, reach, mode)) continue;
    if ((other->CurrentPosition() - blowPoint).SqrLength() < sqrRadius) {
      targets.push_back({other->UnitID(), ShotTargetType::BATTLE_UNIT});
    }
  }
  return targets;
}
