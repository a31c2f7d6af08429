#include "game/battle/players/local/ControlledFighter.h"

#include "game/battle/contracts/IColdWeaponController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"

namespace {

ControlledWeapon AsControlled(const BattleWeapon& weapon) {
  return {.SlotIndex = weapon.SlotIndex,
          .CurrentState = weapon.CurrentState(),
          .CanReload = weapon.CanReload(),
          .IsCloseCombatWeapon = weapon.IsCloseCombatWeapon(),
          .IsKillstreakWeapon = weapon.IsKillstreakWeapon()};
}

}  // namespace

ControlledFighter::ControlledFighter(IFirstLookBattlePlayer& fighter) : _fighter(fighter) {
  fighter.OnWeaponReloadingFinishedEvent.Add(this, [this](BattleWeapon&) { OnWeaponReloadingFinishedEvent(); });
  fighter.OnWeaponSwitchingHasBeenStartedEvent.Add(
      this, [this](BattleWeapon& weapon, int) { OnWeaponSwitchingHasBeenStartedEvent(AsControlled(weapon)); });
}

void ControlledFighter::SetSteeredUnit(IBattleUnitWithCustomControl* unit) {
  // The unit may continue without the player, but must not keep firing.
  if (_steeredUnit) _steeredUnit->OnKillstreaFireButtonReleased();
  _steeredUnit = unit;
}

bool ControlledFighter::IsSteeringUnit() const {
  return static_cast<bool>(_steeredUnit);
}

bool ControlledFighter::IsDead() const {
  return _fighter.IsDead();
}

BattleTeam ControlledFighter::Team() const {
  return _fighter.Team();
}

bool ControlledFighter::IsBusy() const {
  return !IsDead() && _fighter.ShotController()->IsBusyWithAnything();
}

// --- Shooting

void ControlledFighter::OnFirstShotButtonInputStart() {
  if (_steeredUnit) return _steeredUnit->OnKillstreaFireButtonPressed();
  if (!IsDead()) _fighter.ShotController()->OnFirstShotButtonInputStart();
}

void ControlledFighter::OnFirstShotButtonInputEnd() {
  if (_steeredUnit) _steeredUnit->OnKillstreaFireButtonReleased();
  _fighter.ShotController()->OnFirstShotButtonInputEnd();
}

void ControlledFighter::OnSecondShotButtonInputStart() {
  if (_steeredUnit) return _steeredUnit->OnKillstreaFireButtonPressed();
  if (!IsDead()) _fighter.ShotController()->OnSecondShotButtonInputStart();
}

void ControlledFighter::OnSecondShotButtonInputEnd() {
  if (_steeredUnit) _steeredUnit->OnKillstreaFireButtonReleased();
  _fighter.ShotController()->OnSecondShotButtonInputEnd();
}

bool ControlledFighter::Zoom() const {
  return _fighter.ShotController()->Zoom();
}

void ControlledFighter::SetZoom(bool zoom) {
  if (!IsDead()) _fighter.ShotController()->SetZoom(zoom);
}

bool ControlledFighter::IsAiming() const {
  return _fighter.ShotController()->IsAiming();
}

void ControlledFighter::SetIsAiming(bool isAiming) {
  _fighter.ShotController()->SetIsAiming(isAiming && !IsDead());
}

void ControlledFighter::CancelZoom() {
  if (!IsDead()) _fighter.ShotController()->CancelZoom();
}

bool ControlledFighter::TryLaunchColdWeaponForQuickShot() {
  return !IsDead() && _fighter.ColdWeaponController()->TryLaunchColdWeaponForQuickShot();
}

void ControlledFighter::OnInputQuickShot() {
  _fighter.ShotController()->OnInputQuickShot();
}

// --- Weapons and boosters

std::optional<ControlledWeapon> ControlledFighter::CurrentWeapon() const {
  const BattleWeapon* const weapon = _fighter.WeaponController()->CurrentWeapon();
  return weapon ? std::optional(AsControlled(*weapon)) : std::nullopt;
}

bool ControlledFighter::ChangeWeapon(int slot) {
  const SlotNumber number{slot};
  return !IsDead() && _fighter.WeaponController()->HasSlot(SlotIndexOf(number)) &&
         _fighter.ShotController()->ChangeWeapon(number, false);
}

void ControlledFighter::TryToStartReloading() {
  if (!IsDead()) _fighter.ShotController()->TryToStartReloading();
}

void ControlledFighter::Inspect() {
  const BattleWeapon* const weapon = _fighter.WeaponController()->CurrentWeapon();
  if (weapon && weapon->WeaponView() && !IsBusy()) weapon->WeaponView()->Inspect();
}

void ControlledFighter::LaunchBooster() {
  if (!IsDead()) _fighter.ShotController()->LaunchBooster();
}

// --- Grenades and killstreaks

void ControlledFighter::TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slot) {
  if (!IsDead()) _fighter.GrenadesCtrl()->TryDoLaunchGrenadeRequestSwing(slot);
}

void ControlledFighter::TryFinishLaunchGrenadeSwing(GrenadeSlotType slot) {
  _fighter.GrenadesCtrl()->TryFinishLaunchGrenadeSwing(slot);
}

void ControlledFighter::PutGrenadeAway(GrenadeSlotType slot) {
  _fighter.GrenadesCtrl()->PutGrenadeAway(slot);
}

bool ControlledFighter::HasReadyToBlowRemoteExplosiveGrenades() const {
  return _fighter.GrenadesCtrl()->HasReadyToBlowRemoteExplosiveGrenades();
}

void ControlledFighter::LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType slot) {
  if (!IsDead()) _fighter.GrenadesCtrl()->LaunchRemoteExplosiveGrenadeBlow(slot);
}

void ControlledFighter::LaunchKillStreak(int index) {
  if (!IsDead()) _fighter.ShotController()->LaunchKillStreak(static_cast<uint8_t>(index));
}

void ControlledFighter::TryPlaceBattleUnit() {
  if (!IsDead()) _fighter.ShotController()->TryPlaceBattleUnit();
}

// --- Dropped weapons

void ControlledFighter::DropCurrentWeapon() {
  if (!IsDead()) _fighter.ShotController()->DropCurrentWeapon();
}

void ControlledFighter::PickDroppedWeapon(engine::Component* dropped) {
  const auto* const drop = dynamic_cast<const DropWeaponBehaviour*>(dropped);
  if (drop && !IsDead()) _fighter.ShotController()->PickDroppedWeapon(*drop);
}
