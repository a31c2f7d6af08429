/*
 * Holds what machine units have in common: their broken look, their end, the blow that their
 * control requests, and the shots of those with a gun. The control only asks for a blow;
 * ProcessBlowingData() shows it when the answer comes, and `_isBlown` then keeps ShowEnd() from
 * launching a second effect. A unit with a gun passes each shot event through its weapon, the
 * gun's view and the tracer effect, in that order.
 */
#include "game/battle/units/ground/MachineBattleUnit.h"

#include "engine/audio/AudioSource.h"
#include "engine/effects/ParticleSystem.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;
using battle::DestroyReason;

// --- View

ENGINE_DESCRIBE(MachineBattleUnitView) {
  is.Base<BattleUnitViewBase>();
  is.Fields<&MachineBattleUnitView::_brokentEffectsParent, &MachineBattleUnitView::_lensFlareEffect>();
}

void MachineBattleUnitView::ShowBroken(bool isBroken) {
  if (_brokentEffectsParent) _brokentEffectsParent->SetActive(isBroken);
}

void MachineBattleUnitView::ShowGlint(bool isShown) {
  if (_lensFlareEffect) _lensFlareEffect->SetActive(isShown);
}

ENGINE_DESCRIBE(MachineGunView) {
  is.Fields<&MachineGunView::_shotTarget, &MachineGunView::_audioSource, &MachineGunView::_shotSparkEffect>();
}

void MachineGunView::SetShotOrigin(SceneObject& muzzle) {
  _shotTarget = &muzzle;
  // The flashes are placed once, where the muzzle is at this moment. A different muzzle needs
  // another call.
  for (const Ref<ParticleSystem>& flash : _shotSparkEffect) flash->Owner().SetPosition(muzzle.Position());
}

void MachineGunView::SingleShotEffect() {
  PlayAll(_shotSparkEffect);
  if (_audioSource) _audioSource->PlayOnce(_audioSource->clip.Get());
}

// --- Unit

MachineBattleUnit::MachineBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind)
    : DamageableBattleUnit(record, battle, std::string(kind.modelName)), _kind(kind) {}

void MachineBattleUnit::PrepareView(BattleUnitViewBase& view) {
  DamageableBattleUnit::PrepareView(view);
  auto& machine = static_cast<MachineBattleUnitView&>(view);
  // Both parts are set explicitly, off as well as on, because a reused view may still show the
  // state of its previous unit.
  machine.ShowBroken(false);
  machine.ShowGlint(Battle().GameMode().IsEnemyForLocalPlayer(view));
}

// --- Breaking, exploding and disappearing

void MachineBattleUnit::Break() {
  // Set before the check for a view, so that a unit without one counts as broken too.
  _isBroken = true;
  BattleUnitViewBase* const view = BattleUnitView();
  if (!view) return;
  view->SetIsDeadFlag(true);
  static_cast<MachineBattleUnitView*>(view)->ShowBroken(true);
}

void MachineBattleUnit::ProcessBlowingData(const Vec3& blowPos, std::optional<int>) {
  // Also set without a view, because ShowEnd() relies on it. The effect appears at the point given
  // by the event, which need not be the unit's current position.
  _isBlown = true;
  if (BattleUnitViewBase* const view = BattleUnitView()) view->Owner().SetActive(false);
  LaunchEffect(_kind.blowEffect, blowPos);
}

void MachineBattleUnit::ShowEnd(DestroyReason reason) {
  if (_isBlown) return;
  // Suppression by another unit looks like a kill. Running out of time or ammunition uses the hide
  // effect, and the remaining reasons show nothing.
  switch (reason) {
    case DestroyReason::Killed:
    case DestroyReason::SuppressedByOtherUnit:
      return LaunchEffect(_kind.blowEffect, CurrentPosition());
    case DestroyReason::Timeout:
    case DestroyReason::HasNoAmmo:
      return LaunchEffect(_kind.hideEffect, CurrentPosition());
    default:
      return;
  }
}

void MachineBattleUnit::LaunchEffect(const char* name, const Vec3& position) const {
  BattleEffectsManager::Instance().BattleUnitsEffectManager().LaunchBattleUnit(name, position);
}

// --- Control

BlowReach MachineControl::Reach() const {
  return {.radius = 10};
}

void MachineControl::Blow() {
  // The flag is set in the same step that tests it, so at most one request is sent, however often
  // Blow() is called.
  if (std::exchange(_hasSentBlow, true) || !_machine.BattleUnitView()) return;
  // The same point goes into the search for targets and into the request, so the two agree.
  const Vec3 point = _machine.BattleUnitView()->Owner().Position();
  _machine.Report(battle::BattleUnitBlowRequest{.BlowPoint = point,
                                                .BlowTargets = FindBlowTargets(_machine, point, Reach(), _battle)});
}

bool MachineControl::IsAggressor(const BaseCombatUnit* shooter) const {
  using enum BattleUnitType;
  // The null check must stay first, because the other tests and the last line dereference the
  // shooter.
  if (!shooter || shooter->IsDead() || !shooter->MustTakePartInAutoAiming()) return false;
  const auto* const unit = dynamic_cast<const BattleUnitViewBase*>(shooter);
  // Units of these types are never treated as aggressors, even if they belong to an enemy.
  constexpr BattleUnitType kShots[] = {Rocket,
                                       RocketHoming,
                                       Grenade,
                                       BombInBombGameMode,
                                       PlaneBombingLine,
                                       PlaneBombingLineProjectile,
                                       RocketArtilleryLauncher,
                                       RocketArtilleryProjectile,
                                       Shield};
  // The cast gives null for a shooter that is not a unit view; such a shooter skips the list and
  // is judged only by the enemy check.
  if (unit && std::ranges::count(kShots, unit->UnitType) > 0) return false;
  // Hostility is judged from the side of the machine's owner, who must therefore exist.
  return _battle.GameMode().IsPlayerEnemyForCombatUnit(*_machine.UnitOwner(), *shooter);
}

// --- With a gun

namespace {

std::unique_ptr<BattleWeapon> GunOf(const battle::BattleUnitDataContract& record, IBattle& battle) {
  std::unique_ptr<BattleWeapon> gun = BattleUnitsFactory::CreateBattleWeaponForBattleUnit(record, battle);
  // The class uses `_wpn` without null checks, so a missing weapon is handled here, like a missing
  // number in the record. The optional is deliberately empty; `int` only gives the call a type.
  if (!gun) BattleUnitsFactory::Required(std::optional<int>(), "WeaponData");
  return gun;
}

}  // namespace

GunBattleUnit::GunBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind)
    : MachineBattleUnit(record, battle, kind), _wpn(GunOf(record, *battle)) {}
GunBattleUnit::~GunBattleUnit() = default;

WeaponType GunBattleUnit::WpnType() const {
  return _wpn->Type;
}

void GunBattleUnit::ProcessShootingData(const battle::BattleUnitShotEvent& shotData) {
  // The gun is part of the view, so without a view the whole shot is skipped, including the
  // weapon's OnShot().
  if (!BattleUnitView()) return;
  _wpn->OnShot();
  Gun().SingleShotEffect();
  if (WpnType() == WeaponType::FLAMER) return;  // a flamethrower has no tracers
  // Copies the event's hit data into the type that the tracer effect takes. It is declared outside
  // the `if` because its address is used in the call below.
  battle::ShotTarget target;
  if (const auto& hit = shotData.ShotTarget) {
    target = {.TargetID = hit->TargetID,
              .TargetType = hit->TargetType,
              .HitZone = hit->HitZone,
              .WallHitZone = hit->WallHitZone};
  }
  // A shot that hit no target passes null instead of the empty `target`, so a miss stays distinct
  // from a hit with default values.
  BattleEffectsManager::Instance().BattleUnitGunTracerEffect(
      Gun().ShotOrigin().Position(), shotData.HitPoint, shotData.HitNormal, shotData.ShotTarget ? &target : nullptr);
}
