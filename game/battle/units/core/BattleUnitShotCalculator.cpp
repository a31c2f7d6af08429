/*
 * Decides when a unit's gun may fire and what the shot hits. Fire checks the time and tilts the
 * muzzle's direction by a random part of the current spread, StraightShot casts that ray, and
 * TargetOf sorts the hit object into player, battle unit or wall. The shot count and the next
 * allowed time change only if the ray hit something.
 */
#include "game/battle/units/core/BattleUnitShotCalculator.h"

#include "engine/physics/Physics.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/battle/weapons/ShootingUtils.h"
#include "game/battle/weapons/calculators/WeaponCalculator.h"
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;
using battle::BattleUnitShotRequest;
using battle::BattleUnitShotTarget;

// The weapon and the battle are plain references and must outlive this object. The owner and the
// muzzle may disappear earlier, so Fire checks them each time.
BattleUnitShotCalculator::BattleUnitShotCalculator(const BattleWeapon& weapon, const IBattlePlayer& owner,
                                                   const IBattle& battle, const SceneObject& muzzle)
    : _weapon(weapon), _owner(&owner), _battle(battle), _muzzle(&muzzle) {}

std::optional<BattleUnitShotRequest> BattleUnitShotCalculator::Fire() {
  if (BattleTimeMSec() < _nextShootWillBeAllowedTime || !_owner || !_muzzle) return {};
  const float degrees = CalculateSpreadAngle(_shotCount, _weapon);
  const Ray aim{_muzzle->Position(), _muzzle->Forward().Normalized()};
  std::optional<BattleUnitShotRequest> shot =
      StraightShot(WeaponSpreadCalculator::Tilt(aim, *_muzzle, degrees * Random::Value()));
  // A miss costs neither time nor spread, so the next call can try again with a new random tilt.
  if (!shot) return {};
  ++_shotCount;
  _nextShootWillBeAllowedTime = BattleTimeMSec() + _weapon.ShotDurMSec;
  return shot;
}

float BattleUnitShotCalculator::CalculateSpreadAngle(int shotCount, const BattleWeapon& weapon) {
  const WeaponSpreadPreset& preset = weapon.WeaponSpread.GetSpreadPreset(false, false);
  // With Min 1, Increase 0.5 and Max 3, the first shot has 1 degree, the third has 2, and from the
  // fifth on it stays at 3.
  return std::min(preset.Max, preset.Min + preset.Increase * static_cast<float>(shotCount));
}

std::optional<BattleUnitShotRequest> BattleUnitShotCalculator::StraightShot(const Ray& ray) const {
  const RaycastHit hit = Physics::SphereCast(ray, CAST_CYLINDER, _weapon.MaxRange, LAYER_MASK_TO_HIT);
  if (!hit) return {};
  return BattleUnitShotRequest{.ShotOrigin = ray.origin,
                               .HitPoint = hit.point,
                               .ShotTarget = TargetOf(hit),
                               .Timestamp = BattleTimeMSec(),
                               .WeaponType = _weapon.Type,
                               .HitNormal = hit.normal};
}

// Returns the target that the ray has hit. A friendly fighter blocks the shot like a wall.
BattleUnitShotTarget BattleUnitShotCalculator::TargetOf(const RaycastHit& hit) const {
  const SceneObject& object = *hit.Object();
  const IGameMode& mode = _battle.GameMode();
  if (object.Tag() == WeaponCalculator::PLAYER_COLLIDER_TAG) {
    auto* const part = object.GetComponent<BasePlayerBodyPart>();
    // If this fails, the code goes on to the last return, and the body counts as a wall.
    if (part && ShootingUtils::CanPlayerBeShot(part->Player(), *_owner, mode)) {
      return {.TargetID = part->Player()->ActorID(), .TargetType = ShotTargetType::PLAYER, .HitZone = part->HitZone()};
    }
  }
  if (object.Tag() == BattleUnitHitCollider::TAG) {
    auto* const part = object.GetComponent<BattleUnitHitCollider>();
    const BattleUnitViewBase* const view = part ? part->View() : nullptr;
    // `view` may be null here, and the lines below use it and `part` unchecked, so this call has
    // to refuse null as well. A refused unit gives an empty target, not a wall, and the shot still
    // counts.
    if (!ShootingUtils::CanBattleUnitBeShot(view, *_owner, mode)) return {};
    return {.TargetID = view->BattleUnitID,
            .TargetType = ShotTargetType::BATTLE_UNIT,
            .HitZone = part->HitZone(),
            .WallHitZone = ShootingUtils::GetWallHitZoneForBattleUnit(view->UnitType)};
  }
  return {.TargetType = ShotTargetType::WALLS, .WallHitZone = ShootingUtils::GetWallHitZoneByTag(object)};
}
