/*
 * Runs a melee strike as a timed sequence of states and works out whom it hits. Launch stores the
 * start and the planned end, and UpdateWeapon moves the states on as those times pass. Fire goes
 * through Strike, which accepts a hit only in ColdWeaponIsWaitingForShooting and then tests
 * enemies by distance, angle and line of sight instead of casting the aimed ray of the base class.
 * The target checks for the player and for bots are looser than Strike, so a positive check does
 * not promise a hit.
 */
#include "game/battle/weapons/calculators/ColdWeaponCalculator.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;
using enum WeaponState;

namespace {

Vec3 ChestOf(const Combatant& player) {
  // A combatant without a BaseTarget gets a fixed height above its position instead.
  const auto* const unit = dynamic_cast<const BaseCombatUnit*>(&player);
  const AssistTarget* const chest = unit ? unit->BaseTarget() : nullptr;
  return chest ? chest->Owner().Position()
               : player.WorldPosition() + ColdWeaponCalculator::COLD_WPN_Y_OFFSET_FROM_OWNERS_FEET;
}

// Vehicles and aircraft move too fast to predict whether they will still be in range when the strike hits.
bool IsPredictable(BattleUnitType type) {
  using enum BattleUnitType;
  return type != RadioCar && type != Copter && type != CopterFlamer && type != WeaponPursuer && type != TurretMovable;
}

}  // namespace

void ColdWeaponCalculator::Launch(int extraDurationMSec) {
  _whenLaunchingWas = BattleTimeMSec();
  // The extra time moves only the end of the strike. The earliest moment of the hit still depends
  // on the launch time alone.
  _whenShotWillBeDone = _whenLaunchingWas + _weapon.ShotDurMSec + extraDurationMSec;
  SetState(ColdWeaponIsInLaunching);
}

float ColdWeaponCalculator::GetShotTime() const {
  // Counts back from the planned end, so the result stays 0 while the extra time runs. With
  // ShotDurMSec 800 and 300 extra, a launch at 1000 ends at 2100: at 1200 the result is 0, at 1500
  // it is 200.
  return static_cast<float>(std::max(0, BattleTimeMSec() + _weapon.ShotDurMSec - _whenShotWillBeDone));
}

void ColdWeaponCalculator::UpdateWeapon() {
  switch (CurrentState()) {
    case ColdWeaponIsInLaunching:
      if (IsPast(_whenLaunchingWas + MIN_DIFF_MSEC_BETWEEN_LAUNCHING_AND_SHOOTING)) {
        SetState(ColdWeaponIsWaitingForShooting);
      }
      break;
    case ColdWeaponIsWaitingForShooting:
      // The tolerance counts from the planned end of the strike. UpdateWeapon has no way out of
      // ColdWeaponIsStuck, so another call, such as ResetState or SwitchToThis, has to end it.
      if (!IsPast(_whenShotWillBeDone + MAKE_SHOT_ERROR_TO_RESET_KNIFE_STATE_MSEC)) break;
      Log::Error("[ColdWeaponCalculator.UpdateWeapon] Protection from cold weapon state stucking has been performed!");
      SetState(ColdWeaponIsStuck);
      break;
    case ColdWeaponIsShooting:
      if (IsPast(_whenShotWillBeDone)) SetState(ReadyToShooting);
      break;
    default:
      WeaponCalculator::UpdateWeapon();
  }
}

std::optional<Shot> ColdWeaponCalculator::Fire(const PlayerMotionState&, const SceneObject&, const SceneObject*,
                                               Ray& originalRay) {
  // A strike has no line of fire, so the caller gets a zero ray.
  originalRay = {{}, {}};
  return Strike();
}

std::optional<Shot> ColdWeaponCalculator::Strike() {
  // In a long frame, the animation may reach the hit in its very first update. So subtract the length of the frame from
  // the minimum time between launch and hit.
  const int frameMSec = static_cast<int>(Time::Delta() * 1000);
  // For a launch at 1000 and a frame of 40 ms, the hit is accepted from 1011 on instead of 1051.
  if (CurrentState() == ColdWeaponIsInLaunching &&
      IsPast(_whenLaunchingWas + MIN_DIFF_MSEC_BETWEEN_LAUNCHING_AND_SHOOTING - frameMSec)) {
    SetState(ColdWeaponIsWaitingForShooting);
  }
  if (CurrentState() != ColdWeaponIsWaitingForShooting) {
    Log::Error(
        "[ColdWeaponCalculator.Fire] Wrong knife state '{0}'! Must be '{1}'! Diff={2}, "
        "MIN_DIFF_MSEC_BETWEEN_LAUNCHING_AND_SHOOTING={3}, SN={4}",
        CurrentState(), ColdWeaponIsWaitingForShooting, BattleTimeMSec() - _whenLaunchingWas,
        MIN_DIFF_MSEC_BETWEEN_LAUNCHING_AND_SHOOTING, _weapon.SystemName);
    return std::nullopt;
  }
  // Set before the search for targets, so a strike that hits nobody also takes up its remaining
  // time and cannot be repeated at once.
  SetState(ColdWeaponIsShooting);
  // HitPoint lies on the striker, not on a victim, because one strike can have several targets.
  Shot shot{.HitPoint = _owner->WorldPosition() + COLD_WPN_Y_OFFSET_FROM_OWNERS_FEET,
            .Rotation = _owner->Body().Forward(),
            .WpnSlotIndex = _weapon.SlotIndex};
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (!IsLivingEnemy(player.Get()) || !IsInReach(*player)) continue;
    if (!HasLineOfSightTo(*player, PLAYER_COLLIDER_TAG)) continue;
    shot.Targets.push_back({.TargetID = player->ActorID(), .TargetType = ShotTargetType::PLAYER});
  }
  for (const BattleUnitViewBase* const unit : _battle->DamageableUnitViews()) {
    if (!IsHostile(*unit) || !IsInReach(*unit) || !HasLineOfSightTo(*unit, BattleUnitHitCollider::TAG)) continue;
    shot.Targets.push_back({.TargetID = unit->BattleUnitID, .TargetType = ShotTargetType::BATTLE_UNIT});
  }
  return shot.HasTargets() ? std::optional(std::move(shot)) : std::nullopt;
}

bool ColdWeaponCalculator::IsHostile(const BattleUnitViewBase& unit) const {
  // The owner's own units are excluded first, whatever the game mode says.
  return unit.UnitOwner() != _owner.Get() && _battle->GameMode().IsPlayerEnemyForCombatUnit(*_owner, unit);
}

bool ColdWeaponCalculator::IsInReach(const Combatant& enemy) const {
  const Vec3 toEnemy = enemy.WorldPosition() - _owner->WorldPosition();
  // Comparing squares avoids a square root. The angle limit of 90 degrees covers the whole
  // half-space in front of the body.
  return toEnemy.SqrLength() < _weapon.ShortRange * _weapon.ShortRange &&
         Angle(_owner->Body().Forward(), toEnemy) <= MAX_ANGLE;
}

bool ColdWeaponCalculator::HasLineOfSightTo(const Combatant& enemy, std::string_view tag) const {
  const Vec3 from = ChestOf(*_owner);
  const RaycastHit hit = Physics::Raycast({from, ChestOf(enemy) - from}, _weapon.ShortRange, _raycastLayerMask);
  // The first collider on the way decides. Only its tag is compared, so a wall blocks the strike,
  // but another body with the same tag does not.
  return hit && hit.Object()->Tag() == tag;
}

bool ColdWeaponCalculator::IsClose(const Combatant& enemy) const {
  // For the local player, the check relies on visibility data kept in the unit itself. An enemy of
  // another class counts as not close.
  if (!_owner->IsLocalPlayer()) return IsInReach(enemy);
  const auto* const seen = dynamic_cast<const BaseThirdLookCombatUnit*>(&enemy);
  return seen && seen->VisibilityInfo.IsClose;
}

bool ColdWeaponCalculator::CheckIfCanHitTarget(const SceneObject&, ScanResult& scanResult) {
  // Callers learn only whether someone is close; the scan result never names a target.
  scanResult = {};
  const bool isAnyoneClose = std::ranges::any_of(_battle->BattlePlayers(), [this](const Ref<IBattlePlayer>& player) {
    return IsLivingEnemy(player.Get()) && IsClose(*player);
  });
  return isAnyoneClose || std::ranges::any_of(_battle->DamageableUnitViews(), [this](const BattleUnitViewBase* unit) {
           // The type filter applies to this check only. Strike can still hit such a unit if it is
           // in reach.
           return IsPredictable(unit->UnitType) && IsHostile(*unit) && IsClose(*unit);
         });
}

bool ColdWeaponCalculator::CheckIfCanHitTargetForBot(BotSight sight) {
  return std::ranges::any_of(sight, [this](const SeenTarget& seen) {
    return seen.AngleToTarget < MAX_ANGLE && seen.DistanceToTarget < _weapon.MediumRange;
  });
}
