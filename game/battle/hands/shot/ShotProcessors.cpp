/*
 * Turns presses and releases of the fire buttons into requests to the owner for shots and zoom. A
 * press may only arm an aim. ProcessAim, run from Update, then requests the zoom and notices when
 * it is complete. AutoaimShotProcessor fires at that point, while SlingShotProcessor waits for the
 * release. AimAgain arms a new aim only after the last one has ended.
 */
#include "game/battle/hands/shot/ShotProcessors.h"

#include "engine/input/Devices.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"

std::unique_ptr<IShotProcessor> ChooseShotProcessor(IShotProcessor::Owner& owner, ISoldierController& soldier,
                                                    BattleWeapon& weapon) {
  const bool mayZoomFirst = OptionsManager::ManualShootingMode() && weapon.IsZoomEnabled() && !weapon.IsColdWeapon() &&
                            !weapon.IsKillstreakWeapon() && weapon.Type != WeaponType::GRENADE_LAUNCHER;
  const bool aimsFirst = mayZoomFirst && OptionsManager::AimShooting();
  // On a touch screen, a player cannot aim and fire at the same time. So there the fire button of a bolt-action rifle
  // always aims first.
  const bool aimsBoltFirst = aimsFirst || (mayZoomFirst && engine::Devices::HasTouchScreen());
  if ((aimsBoltFirst && weapon.IsNeededToBoltAfterShot) || (aimsFirst && weapon.IsPumpShotgun())) {
    return std::make_unique<SlingShotProcessor>(owner, soldier, weapon);
  }
  if (aimsFirst) return std::make_unique<AutoaimShotProcessor>(owner, soldier, weapon);
  return std::make_unique<DefaultShotProcessor>(owner);
}

AimingShotProcessor::AimingShotProcessor(Owner& owner, ISoldierController& soldier, BattleWeapon& weapon)
    : _owner(owner), _weapon(&weapon), _soldierController(&soldier) {}

void AimingShotProcessor::AimAgain(Aim aim) {
  if (_fireButtonInput && _aim == Aim::Never) StartAim(aim);
}

bool AimingShotProcessor::ProcessAim() {
  if (_aim == Aim::Never) return false;
  const ZoomState zoom = _soldierController->zoomState();
  if (zoom == ZoomState::ZoomedIn) {
    // Disarmed at once, so that true is returned a single time for each aim and the shot isn't
    // requested again in every frame.
    CancelAim();
    return true;
  }
  if (zoom != ZoomState::ZoomedOut) return false;
  // After a quick shot, the zoom may start while the last shot is still running. With
  // WhenItCanFire it waits until the weapon can fire.
  if (!_weapon->CanFire() && !(_aim == Aim::AlsoBetweenShots && _weapon->CurrentState() == WeaponState::Shooting)) {
    return false;
  }
  // A reload that still lets the weapon fire is cut short in favour of the aim.
  if (_weapon->IsReloading()) _weapon->ForceInterruptReloading();
  if (_owner.RequestZoom(true)) OnStartAim();
  return false;
}

void AutoaimShotProcessor::OnInputShootingStart() {
  _inputAimingState ? _owner.RequestShot(true) : StartAim(Aim::AlsoBetweenShots);
  _fireButtonInput = true;
}

void AutoaimShotProcessor::OnInputShootingFinish() {
  _fireButtonInput = false;
  CancelAim();
  _owner.RequestShot(false);
  if (!_inputAimingState) _owner.RequestZoom(false);
}

void AutoaimShotProcessor::Update() {
  if (ProcessAim()) _owner.RequestShot(true);
}

void SlingShotProcessor::OnInputShootingStart() {
  StartAim(Aim::WhenItCanFire);
  _fireButtonInput = true;
  _secondFireButtonInput = false;
}

void SlingShotProcessor::OnInputShootingFinish() {
  CancelAim();
  // The flag is already false if the zoom was cancelled or the second button was pressed, and then
  // this release fires nothing.
  if (!std::exchange(_fireButtonInput, false)) return;
  // The weapon can fire in these three states. It may be in ReadyShotDelay for a frame, between the other two.
  const WeaponState state = _weapon->CurrentState();
  if (state == WeaponState::ReadyToShooting || state == WeaponState::ReadyShotDelay ||
      state == WeaponState::TargetReady) {
    _owner.RequestShot(true);
  }
}

void SlingShotProcessor::OnSecondInputShootingStart() {
  _fireButtonInput = false;
  _secondFireButtonInput = true;
}

void SlingShotProcessor::OnInputCancelZoom() {
  if (!_inputAimingState) _owner.RequestZoom(false);
  CancelAim();
  _fireButtonInput = _secondFireButtonInput = false;
}

void SlingShotProcessor::OnShot() {
  // The second button goes on firing while it is held. For the first, one confirmed shot ends the
  // request.
  if (!_secondFireButtonInput) _owner.RequestShot(false);
  if (_inputAimingState) return;
  _owner.RequestZoom(false);
  AimAgain(Aim::WhenItCanFire);  // the player may have pressed the button again before the server's confirmation
}
