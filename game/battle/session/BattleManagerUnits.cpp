// What the server says of battle units, and whom they hurt.

#include <algorithm>

#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/players/local/BaseLocalBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/core/BattleUnitsManager.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/motion/NetworkInterpolators.h"

using namespace engine;
using namespace battle;

namespace {

int TotalUnitDamage(const BattleUnitShotTarget& target) {
  return target.HealthDamage + target.EnergyDamage;
}

// A projectile is a unit of its own, so its owner's shot or throw is shown when that comes.
void ShowLaunch(const BattleUnitBase& unit, const BattleUnitDataContract& record) {
  auto* const owner = dynamic_cast<ThirdLookBattlePlayer*>(unit.UnitOwner());
  if (!owner) return;
  if (unit.Type() == BattleUnitType::Rocket) return owner->PlayShotAnimation(WeaponType::ROCKET_LAUNCHER);
  if (unit.Type() == BattleUnitType::RocketHoming) {
    return owner->PlayShotAnimation(WeaponType::ROCKET_HOMING_LAUNCHER);
  }
  const auto* const grenade = dynamic_cast<const IGrenadeBattleUnit*>(&unit);
  if (!grenade || unit.Type() != BattleUnitType::Grenade) return;
  record.IsGrenadeLauncherGrenade.value_or(false) ? owner->PlayShotAnimation(WeaponType::GRENADE_LAUNCHER)
                                                  : owner->FinishGrenadeAnimation_Swing(grenade->GrenadeType());
}

// What the local player steers himself has his controls for as long as it is there.
void PassControls(BattleUnitBase& unit, bool areTheUnits) {
  auto* const steered = dynamic_cast<IBattleUnitWithCustomControl*>(&unit);
  auto* const player = dynamic_cast<BaseLocalBattlePlayer*>(unit.UnitOwner());
  if (!steered || !player) return;
  areTheUnits ? player->EnableCustomControlSystemForBattleUnit(*steered)
              : player->DisableCustomControlSystemForBattleUnit();
}

}  // namespace

const std::vector<Ref<BattleUnitBase>>& BattleManager::BattleUnits() const {
  return Units().BattleUnits();
}

BattleUnitBase* BattleManager::GetBattleUnit(UnitId unitID) const {
  return Units().GetBattleUnit(unitID);
}

std::vector<BattleUnitViewBase*> BattleManager::DamageableUnitViews() const {
  return Units().DamageableUnitViews();
}

// --- coming and going

BattleUnitBase* BattleManager::AddBattleUnit(const BattleUnitDataContract& buData) {
  BattleUnitBase* const unit = Units().Add(buData);
  if (!unit) return nullptr;
  Log::Info("[BattleManager.AddBattleUnit] {0}", unit->ToString());
  UpdateTargets();
  ShowLaunch(*unit, buData);
  PassControls(*unit, true);
  OnBattleUnitHasBeenAdded(*unit);
  return unit;
}

void BattleManager::ActivateBattleUnit(UnitId unitID, bool success) {
  Units().Activate(unitID, success);
}

void BattleManager::BreakBattleUnit(UnitId unitID) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) OnBattleUnitHasBeenBroken(*unit);
  Units().Break(unitID);
  UpdateTargets();
}

void BattleManager::DestroyBattleUnit(UnitId unitID, DestroyReason reason) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) {
    Log::Info("[BattleManager.DestroyBattleUnit] {0} {1}", reason, unit->ToString());
    OnBattleUnitHasBeenDestroyed(*unit);
    PassControls(*unit, false);
  }
  Units().Destroy(unitID, reason);
  UpdateTargets();
}

void BattleManager::RemoveBattleUnit(UnitId unitID) {
  if (BattleUnitBase* const unit = GetBattleUnit(unitID)) {
    OnBattleUnitHasBeenRemoved(*unit);
    PassControls(*unit, false);
  }
  Units().Remove(unitID);
  UpdateTargets();
}

void BattleManager::RemoveAllBattleUnit(std::span<const int16_t> exceptionsBattleUnitIDs) {
  const std::vector<Ref<BattleUnitBase>> units = BattleUnits();
  for (const Ref<BattleUnitBase>& unit : units) {
    if (!unit || std::ranges::count(exceptionsBattleUnitIDs, int16_t{unit->UnitID()})) continue;
    OnBattleUnitHasBeenRemoved(*unit);
    PassControls(*unit, false);
    Units().Remove(unit->UnitID());
  }
  Units().RemoveDeparting();
  UpdateTargets();
}

// --- what they do

void BattleManager::ProcessBattleUnitMovement(const BattleUnitMoveEvent& move) {
  if (BattleUnitBase* const unit = GetBattleUnit(move.UnitID)) {
    return unit->ProcessNewPositionAndRotation(NetworkTransformData::Of(move));
  }
  // Moves are unreliable, and may come after the unit's end.
  Log::Info("[BattleUnitsManager.ProcessNewPositionAndRotationData] Can't find battle unit with ID '{0}'!",
            move.UnitID);
}

void BattleManager::ProcessBattleUnitShotTarget(const BattleUnitShotEvent& shot) {
  BattleUnitBase* const unit = GetBattleUnit(shot.UnitID);
  if (!unit) return;
  if (!unit->OwnerActorID()) {
    return Log::Error(
        "[BattleManager.ProcessBattleUnitShotTarget] Battle unit (Type={0}, UnitID={1}) has no owner! "
        "Battle units without owners are not supported!",
        unit->Type(), unit->UnitID());
  }
  if (!unit->UnitOwner()) return;
  if (auto* const gun = dynamic_cast<IShotBattleUnit*>(unit)) gun->ProcessShootingData(shot);
  if (shot.ShotTarget) HitByUnit(*unit, *shot.ShotTarget, shot.HitPoint);
}

void BattleManager::ProcessBattleUnitSpecialShot(UnitId unitWhoMadeShot) {
  if (auto* const launcher = dynamic_cast<ISpecialShotBattleUnit*>(GetBattleUnit(unitWhoMadeShot))) {
    launcher->ProcessSpecialShotResponse();
  }
}

void BattleManager::ProcessBattleUnitBlowTargets(UnitId unitID, std::span<const BattleUnitShotTarget> targets,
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
  // The blast of one whose owner has left is seen, and hurts nobody.
  if (!unit->OwnerActorID() || unit->UnitOwner()) {
    for (const BattleUnitShotTarget& target : targets) HitByUnit(*unit, target, blowPos);
  }
  for (const Ref<IBattlePlayer>& player : BattlePlayers()) {
    player->IsLocalPlayer() ? blowable->PlayAdditionalAffectsEffectsOnLocalPlayer()
                            : blowable->PlayAdditionalAffectsEffectsOnThirdLookPlayers();
  }
  blowable->ProcessBlowingData(blowPos, nextTimeToBlow);
  if (unit->Control()) unit->Control()->OnBlown(nextTimeToBlow);
  OnBattleUnitBlownEvent(*unit);
  UpdateTargets();
}

// --- whom they hurt

void BattleManager::HitByUnit(BattleUnitBase& unit, const BattleUnitShotTarget& target, const Vec3& hitPoint) {
  if (target.TargetType == ShotTargetType::BATTLE_UNIT) {
    ShotBattleUnit(unit.BattleUnitView(), target.TargetID, target.HealthDamage, target.EnergyDamage);
  }
  if (target.TargetType != ShotTargetType::PLAYER || TotalUnitDamage(target) < 1) return;
  IsLocalPlayer(target.TargetID) ? BattleUnitHitLocalPlayer(unit, target, hitPoint)
                                 : BattleUnitHitThirdPlayer(unit, target, hitPoint);
}

void BattleManager::ShotBattleUnit(const BaseCombatUnit* shooter, UnitId victimID, int healthDamage, int energyDamage) {
  BattleUnitBase* const victim = GetBattleUnit(victimID);
  if (!victim || !victim->BattleUnitView() || !victim->BattleUnitView()->IsDamageable()) return;
  victim->ApplyDamage(healthDamage, energyDamage, shooter);
  if (victim->UnitOwner() && victim->UnitOwner()->IsLocalPlayer()) OnLocalPlayersBattleUnitHasBeenHit(*victim);
}

void BattleManager::BattleUnitHitLocalPlayer(BattleUnitBase& unit, const BattleUnitShotTarget& target,
                                             const Vec3& hitPoint) {
  IFirstLookBattlePlayer& victim = *_localPlayer;
  if (auto* const blowable = dynamic_cast<IBlowableBattleUnit*>(&unit)) {
    blowable->PlayAdditionalInjuryEffectsOnLocalPlayer(victim, hitPoint, TotalUnitDamage(target));
  }
  if (const auto* const source = dynamic_cast<IDamageSourceBattleUnit*>(&unit)) {
    const BattleUnitViewBase* const view = unit.BattleUnitView();
    SceneObject* const from = source->CanVictimTrackThisUnitPosition() && view ? &view->Owner()
                              : unit.UnitOwner()                               ? &unit.UnitOwner()->Body()
                                                                               : nullptr;
    if (from) OnLocalPlayerHitByEnemy(unit.UnitOwner(), victim, *from);
  }
  victim.Hit(ShotTarget{.TargetID = target.TargetID,
                        .TargetType = target.TargetType,
                        .HitZone = target.HitZone,
                        .HealthDamage = target.HealthDamage,
                        .EnergyDamage = target.EnergyDamage,
                        .HitPoint = hitPoint});
}

void BattleManager::BattleUnitHitThirdPlayer(BattleUnitBase& unit, const BattleUnitShotTarget& target,
                                             const Vec3& hitPoint) {
  ThirdLookBattlePlayer* const victim = FindThirdLookPlayer(target.TargetID);
  if (!victim) return;
  if (auto* const blowable = dynamic_cast<IBlowableBattleUnit*>(&unit)) {
    blowable->PlayAdditionalInjuryEffectsOnThirdLookPlayers(*victim, unit.UnitOwner(), hitPoint, target.HitZone,
                                                            TotalUnitDamage(target));
  }
  victim->Hit(target, hitPoint);
  if (!unit.UnitOwner() || !unit.UnitOwner()->IsLocalPlayer()) return;
  BattleEffectsManager::Instance().ShowGameplayDamageTextForLocalPlayerHit(
      ShotTarget{.TargetID = target.TargetID,
                 .TargetType = target.TargetType,
                 .HitZone = target.HitZone,
                 .HealthDamage = target.HealthDamage,
                 .EnergyDamage = target.EnergyDamage},
      *victim);
  if (dynamic_cast<IDamageSourceBattleUnit*>(&unit)) OnLocalPlayerHitEnemy(target.HitZone);
}

// --- The bomb, for the controls

bool BattleManager::IsBombMode() const {
  return dynamic_cast<const BombRoundsGameMode*>(_gameMode.get()) != nullptr;
}

void BattleManager::SendBombRequest(BombRequest request) {
  auto* const mode = dynamic_cast<BombRoundsGameMode*>(_gameMode.get());
  if (!mode || _localPlayer->IsDead()) return;
  switch (request) {
    case BombRequest::DropBomb:
      return void(mode->Bomb().SendDropBombRequest(*_localPlayer));
    case BombRequest::PlantBombStarted:
      return void(mode->Bomb().SendPlantBombStartedRequest(*_localPlayer));
    case BombRequest::DefuseBombStarted:
      return void(mode->Bomb().SendDefuseBombStartedRequest(*_localPlayer));
    case BombRequest::PlantBombInterrupted:
    case BombRequest::DefuseBombInterrupted:
      return void(mode->Bomb().SendInterruptedRequest(*_localPlayer));
  }
}
