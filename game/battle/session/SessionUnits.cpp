/*
 * Applies the server's messages about battle units: their arrival and removal, movement, shots,
 * explosions and damage. Each message names a unit by ID, and the unit is looked up anew each
 * time. Removal follows a fixed order: listeners are told while the unit can still be found, then
 * it is taken away, then the targets are updated. Damage dealt by units passes through HitByUnit,
 * which sends it to another unit, to the local player or to a remote one.
 */
#include "game/battle/session/SessionUnits.h"

#include <algorithm>

#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/local/BaseLocalBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/motion/NetworkInterpolators.h"

using namespace engine;
using namespace battle;

namespace {

// Health and energy damage count alike, so a hit of 0 health and 5 energy totals 5 and still
// counts as a hit.
int TotalUnitDamage(const BattleUnitShotTarget& target) {
  return target.HealthDamage + target.EnergyDamage;
}

// Plays the owner's shot or throw when a new unit arrives, because the server sends no separate message for it.
void ShowLaunch(const BattleUnitBase& unit, const BattleUnitDataContract& record) {
  // The cast gives null for a unit without an owner and for the local player, so only remote
  // fighters are animated.
  auto* const owner = dynamic_cast<ThirdLookBattlePlayer*>(unit.UnitOwner());
  if (!owner) return;
  if (unit.Type() == BattleUnitType::Rocket) return owner->PlayShotAnimation(WeaponType::ROCKET_LAUNCHER);
  if (unit.Type() == BattleUnitType::RocketHoming) {
    return owner->PlayShotAnimation(WeaponType::ROCKET_HOMING_LAUNCHER);
  }
  const auto* const grenade = dynamic_cast<const IGrenadeBattleUnit*>(&unit);
  if (!grenade || unit.Type() != BattleUnitType::Grenade) return;
  // A missing launcher flag counts as a throw by hand. That ends the swing which SessionGrenades
  // began when the launch was announced.
  record.IsGrenadeLauncherGrenade.value_or(false) ? owner->PlayShotAnimation(WeaponType::GRENADE_LAUNCHER)
                                                  : owner->FinishGrenadeAnimation_Swing(grenade->GrenadeType());
}

// Passes the player's controls to a unit that he steers, or back to his fighter.
void PassControls(BattleUnitBase& unit, bool toUnit) {
  // Does nothing unless the unit can be steered and its owner is a local player, so callers may
  // pass any unit.
  auto* const steered = dynamic_cast<IBattleUnitWithCustomControl*>(&unit);
  auto* const player = dynamic_cast<BaseLocalBattlePlayer*>(unit.UnitOwner());
  if (!steered || !player) return;
  toUnit ? player->EnableCustomControlSystemForBattleUnit(*steered) : player->DisableCustomControlSystemForBattleUnit();
}

}  // namespace

// --- Adding and removing

BattleUnitBase* SessionUnits::AddBattleUnit(const BattleUnitDataContract& buData) {
  BattleUnitBase* const unit = Add(buData);
  // Without a unit nothing else happens: no animation, no change of controls and no event.
  if (!unit) return nullptr;
  Log::Info("[BattleManager.AddBattleUnit] {0}", unit->ToString());
  // Targets are refreshed before the event, so its subscribers already find them updated.
  _battle.UpdateTargets();
  ShowLaunch(*unit, buData);
  PassControls(*unit, true);
  _battle.OnBattleUnitHasBeenAdded(*unit);
  return unit;
}

void SessionUnits::BreakBattleUnit(UnitId unitID) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) _battle.OnBattleUnitHasBeenBroken(*unit);
  // Reached for an unknown ID as well; only the event above depends on the lookup.
  Break(unitID);
  _battle.UpdateTargets();
}

void SessionUnits::DestroyBattleUnit(UnitId unitID, DestroyReason reason) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) {
    Log::Info("[BattleManager.DestroyBattleUnit] {0} {1}", reason, unit->ToString());
    // The event and the return of the controls both need the unit, so they come before Destroy.
    _battle.OnBattleUnitHasBeenDestroyed(*unit);
    PassControls(*unit, false);
  }
  Destroy(unitID, reason);
  _battle.UpdateTargets();
}

void SessionUnits::RemoveBattleUnit(UnitId unitID) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) {
    _battle.OnBattleUnitHasBeenRemoved(*unit);
    // Returns the controls while the unit and its owner can still be reached.
    PassControls(*unit, false);
  }
  Remove(unitID);
  _battle.UpdateTargets();
}

void SessionUnits::RemoveAllBattleUnit(std::span<const int16_t> exceptionsBattleUnitIDs) {
  // The loop walks its own copy of the list, so the Remove calls inside it cannot disturb the
  // iteration.
  const std::vector<Ref<BattleUnitBase>> units = BattleUnits();
  for (const Ref<BattleUnitBase>& unit : units) {
    // Units named in the exceptions stay. With the exceptions 4 and 7, unit 4 is skipped and unit
    // 5 is removed.
    if (!unit || std::ranges::count(exceptionsBattleUnitIDs, int16_t{unit->UnitID()})) continue;
    _battle.OnBattleUnitHasBeenRemoved(*unit);
    PassControls(*unit, false);
    Remove(unit->UnitID());
  }
  RemoveDeparting();
  // One update after the loop covers all the removed units.
  _battle.UpdateTargets();
}

// --- Movement, shots and explosions

void SessionUnits::ProcessBattleUnitMovement(const BattleUnitMoveEvent& move) {
  if (BattleUnitBase* const unit = GetBattleUnit(move.UnitID)) {
    return unit->ProcessNewPositionAndRotation(NetworkTransformData::Of(move));
  }
  // Movement messages are unreliable, and may arrive after the unit was removed.
  Log::Info("[BattleUnitsManager.ProcessNewPositionAndRotationData] Can't find battle unit with ID '{0}'!",
            move.UnitID);
}

void SessionUnits::ProcessBattleUnitShotTarget(const BattleUnitShotEvent& shot) {
  BattleUnitBase* const unit = GetBattleUnit(shot.UnitID);
  if (!unit) return;
  // A missing owner ID is reported as an error, whereas an ID whose player is not present makes
  // the shot end silently just below.
  if (!unit->OwnerActorID()) {
    return Log::Error(
        "[BattleManager.ProcessBattleUnitShotTarget] Battle unit (Type={0}, UnitID={1}) has no owner! "
        "Battle units without owners are not supported!",
        unit->Type(), unit->UnitID());
  }
  if (!unit->UnitOwner()) return;
  // The gun receives the whole shot even if nothing was hit; damage follows only when a target is
  // given.
  if (auto* const gun = dynamic_cast<IShotBattleUnit*>(unit)) gun->ProcessShootingData(shot);
  if (shot.ShotTarget) HitByUnit(*unit, *shot.ShotTarget, shot.HitPoint);
}

void SessionUnits::ProcessBattleUnitSpecialShot(UnitId unitWhoMadeShot) {
  // An unknown ID gives null, and the cast passes it through, so it is ignored in the same way as
  // a unit of another kind.
  if (auto* const launcher = dynamic_cast<ISpecialShotBattleUnit*>(GetBattleUnit(unitWhoMadeShot))) {
    launcher->ProcessSpecialShotResponse();
  }
}

void SessionUnits::ProcessBattleUnitBlowTargets(UnitId unitID, std::span<const BattleUnitShotTarget> targets,
                                                const Vec3& blowPos, std::optional<int> nextTimeToBlow) {
  BattleUnitBase* const unit = GetBattleUnit(unitID);
  if (!unit) {
    return Log::Error("[BattleManager.ProcessBattleUnitMadeBlowEvent] Can't find battle unit. unitID={0}.", unitID);
  }
  auto* const blowable = dynamic_cast<IBlowableBattleUnit*>(unit);
  if (!blowable) {
    return Log::Error(
        "[BattleManager.ProcessBattleUnitBlowTargets] Non IBlowableBattleUnit can't blow! Type={0}, "
        "UnitID={1}, OwnerActorID={2}",
        unit->Type(), unitID, unit->OwnerActorID().value_or(0));
  }
  // If the owner has left, the explosion is shown, but hurts nobody.
  if (!unit->OwnerActorID() || unit->UnitOwner()) {
    // Units without an owner ID do deal damage here, unlike in ProcessBattleUnitShotTarget. Only
    // an ID without a matching player suppresses it.
    for (const BattleUnitShotTarget& target : targets) HitByUnit(*unit, target, blowPos);
  }
  // Runs once for each player, whether he was hit or not. With the local player and three others,
  // the first effect is called once and the second three times.
  for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
    player->IsLocalPlayer() ? blowable->PlayAdditionalAffectsEffectsOnLocalPlayer()
                            : blowable->PlayAdditionalAffectsEffectsOnThirdLookPlayers();
  }
  // Follows the damage, and runs with an empty target list too, so a blast that hit nobody is
  // still shown.
  blowable->ProcessBlowingData(blowPos, nextTimeToBlow);
  if (unit->Control()) unit->Control()->OnBlown(nextTimeToBlow);
  _battle.OnBattleUnitBlownEvent(*unit);
  _battle.UpdateTargets();
}

// --- Damage

void SessionUnits::HitByUnit(BattleUnitBase& unit, const BattleUnitShotTarget& target, const Vec3& hitPoint) {
  if (target.TargetType == ShotTargetType::BATTLE_UNIT) {
    // Unit targets skip the minimum damage test below, so even a hit of 0 is passed on.
    ShotBattleUnit(unit.BattleUnitView(), target.TargetID, target.HealthDamage, target.EnergyDamage);
  }
  // A player hit needs a total of at least 1: with 0 health and 0 energy, neither effects nor
  // events follow.
  if (target.TargetType != ShotTargetType::PLAYER || TotalUnitDamage(target) < 1) return;
  IBattlePlayer* const victim = _battle.GetPlayer(target.TargetID);
  if (!victim) return;
  victim->IsLocalPlayer() ? BattleUnitHitLocalPlayer(unit, target, hitPoint)
                          : BattleUnitHitThirdPlayer(unit, target, hitPoint);
}

// The shooter is null when the firing unit has no view, and is handed to ApplyDamage as it is.
void SessionUnits::ShotBattleUnit(const BaseCombatUnit* shooter, UnitId victimID, int healthDamage, int energyDamage) {
  BattleUnitBase* const victim = GetBattleUnit(victimID);
  // A victim without a view takes no damage, just like one that is not damageable.
  if (!victim || !victim->BattleUnitView() || !victim->BattleUnitView()->IsDamageable()) return;
  victim->ApplyDamage(healthDamage, energyDamage, shooter);
  if (victim->UnitOwner() && victim->UnitOwner()->IsLocalPlayer()) _battle.OnLocalPlayersBattleUnitHasBeenHit(*victim);
}

void SessionUnits::BattleUnitHitLocalPlayer(BattleUnitBase& unit, const BattleUnitShotTarget& target,
                                            const Vec3& hitPoint) {
  IFirstLookBattlePlayer& victim = *_battle.LocalPlayer();
  if (auto* const blowable = dynamic_cast<IBlowableBattleUnit*>(&unit)) {
    blowable->PlayAdditionalInjuryEffectsOnLocalPlayer(victim, hitPoint, TotalUnitDamage(target));
  }
  if (const auto* const source = dynamic_cast<IDamageSourceBattleUnit*>(&unit)) {
    const BattleUnitViewBase* const view = unit.BattleUnitView();
    // Picks the object that shows where the hit came from: the unit itself if the victim may track
    // it and it has a view, otherwise the owner's body. With neither, no hit event is raised, but
    // the damage below still applies.
    SceneObject* const from = source->CanVictimTrackThisUnitPosition() && view ? &view->Owner()
                              : unit.UnitOwner()                               ? &unit.UnitOwner()->Body()
                                                                               : nullptr;
    if (from) _battle.OnLocalPlayerHitByEnemy(unit.UnitOwner(), victim, *from);
  }
  victim.Hit(ShotTarget{.TargetID = target.TargetID,
                        .TargetType = target.TargetType,
                        .HitZone = target.HitZone,
                        .HealthDamage = target.HealthDamage,
                        .EnergyDamage = target.EnergyDamage,
                        .HitPoint = hitPoint});
}

void SessionUnits::BattleUnitHitThirdPlayer(BattleUnitBase& unit, const BattleUnitShotTarget& target,
                                            const Vec3& hitPoint) {
  // The cast also rules out the local player, whose hits take the other function.
  auto* const victim = dynamic_cast<ThirdLookBattlePlayer*>(_battle.GetPlayer(target.TargetID));
  if (!victim) return;
  if (auto* const blowable = dynamic_cast<IBlowableBattleUnit*>(&unit)) {
    blowable->PlayAdditionalInjuryEffectsOnThirdLookPlayers(*victim, unit.UnitOwner(), hitPoint, target.HitZone,
                                                            TotalUnitDamage(target));
  }
  victim->Hit(target, hitPoint);
  OnThirdPlayerHitEvent(unit, target);
  // What follows is feedback for the local player about his own units, so hits by anyone else's
  // units stop here.
  if (!unit.UnitOwner() || !unit.UnitOwner()->IsLocalPlayer()) return;
  BattleEffectsManager::Instance().ShowGameplayDamageTextForLocalPlayerHit(
      ShotTarget{.TargetID = target.TargetID,
                 .TargetType = target.TargetType,
                 .HitZone = target.HitZone,
                 .HealthDamage = target.HealthDamage,
                 .EnergyDamage = target.EnergyDamage},
      *victim);
  // The damage text above appears for each of his units' hits, but this event needs a unit that
  // counts as a damage source.
  if (dynamic_cast<IDamageSourceBattleUnit*>(&unit)) _battle.OnLocalPlayerHitEnemy(target.HitZone);
}
