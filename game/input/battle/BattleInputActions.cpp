#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/battle/BattleInputController.h"
#include "game/profile/items/Grenade.h"

using namespace engine;
using FighterInput = BattleInputController;

namespace {

constexpr int kKnifeSlotIndex = 2;
constexpr float kZoomLookSeconds = 0.3f;

bool IsZoomModeHold() {
  return OptionsManager::ZoomMode() == ZoomMode::Hold;
}

// Whether the zoom lasts while the aim button is held. Otherwise each release toggles it, because on a touch screen the
// thumb that fires cannot also hold the aim button.
bool ZoomsWhileHeld() {
  return IsZoomModeHold() && (!OptionsManager::ManualShootingMode() || !Devices::HasTouchScreen());
}

bool IsHoldZoomingNeeded() {
  return IsZoomModeHold() || (OptionsManager::ManualShootingMode() && OptionsManager::AimShooting());
}

bool IsReloadingOrBolting(WeaponState state) {
  using enum WeaponState;
  return state == ReloadingStarting || state == Reloading || state == PartiallyReloadedAndCanMadeShot ||
         state == WaitingForPartialReloadingContinuing || state == Bolt;
}

}  // namespace

// --- shooting

void FighterInput::OnFirePressed() {
  _isFireBtnPressed = true;
  _battle->SetIsSecondFireBtnPressed(false);
  _localPlayer->OnFirstShotButtonInputStart();
}

void FighterInput::OnHipFirePressed() {
  _isHipFireBtnPressed = true;
  _battle->SetIsSecondFireBtnPressed(true);
  _localPlayer->OnSecondShotButtonInputStart();
}

// A player may hold both fire buttons of a touch screen. When he releases one, the other still fires.
void FighterInput::OnFireReleased() {
  _isFireBtnPressed = false;
  _localPlayer->OnFirstShotButtonInputEnd();
  if (_isHipFireBtnPressed) OnHipFirePressed();
}

void FighterInput::OnHipFireReleased() {
  _isHipFireBtnPressed = false;
  _localPlayer->OnSecondShotButtonInputEnd();
  if (_isFireBtnPressed) OnFirePressed();
}

void FighterInput::OnReloadInspectPerformed() {
  if (_localPlayer->IsDead()) return;
  const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
  if (!weapon) return Log::Error("[BattleInputController.OnReloadInspectPerformed] curWpn is null!");
  if (weapon->CanReload || weapon->CurrentState == WeaponState::Bolt) return _localPlayer->TryToStartReloading();
  if (!IsReloadingOrBolting(weapon->CurrentState)) _localPlayer->Inspect();
}

void FighterInput::OnQuickShotPerformed() {
  if (!_localPlayer->TryLaunchColdWeaponForQuickShot()) return;
  _localPlayer->SetIsAiming(false);
  _localPlayer->OnInputQuickShot();
}

// Ignores the crouch button after death, because the player would otherwise crouch in the next life.
void FighterInput::OnCrouchPerformed() {
  if (!_localPlayer->IsDead()) SetIsCrouchPressed(!IsCrouchPressed());
}

void FighterInput::OnJumpPressed() {
  SetIsCrouchPressed(false);
  SetIsJumpPressed(true);
  _jumpFrame = Time::FrameCount();
}

// Also true for the whole frame of the press, because a short tap may begin and end within one slow frame.
bool FighterInput::IsJumpPressed() const {
  return BaseBattleInputController::IsJumpPressed() || _jumpFrame == Time::FrameCount();
}

// --- weapons

void FighterInput::ChooseWeapon(int slot) {
  if (_localPlayer->ChangeWeapon(slot)) _isAimBtnPressed = false;
}

void FighterInput::OnNextMainWeaponPerformed() {
  const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
  if (!weapon || _localPlayer->IsDead()) return;
  _localPlayer->ChangeWeapon(weapon->SlotIndex == kKnifeSlotIndex ? _prevMainSlot : weapon->SlotIndex == 0 ? 2 : 1);
}

// Switches to the knife, or from it back to the last main weapon.
void FighterInput::OnWeapon_3_Performed() {
  const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
  ChooseWeapon(weapon && weapon->SlotIndex == kKnifeSlotIndex ? _prevMainSlot : kKnifeSlotIndex + 1);
}

void FighterInput::OnWeaponSwitchingHasBeenStarted(const ControlledWeapon& weapon) {
  _isAimBtnPressed = false;
  _localPlayer->SetIsAiming(false);
  if (!weapon.IsCloseCombatWeapon && !weapon.IsKillstreakWeapon) _prevMainSlot = weapon.SlotIndex + 1;
}

void FighterInput::OnWeaponReloadingFinished() {
  ZoomsWhileHeld() ? SetZoomAndAim(_isAimBtnPressed) : _localPlayer->SetIsAiming(false);
}

void FighterInput::OnFoundDroppedWeapon(Component* dropped) {
  const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
  if (weapon && weapon->IsKillstreakWeapon) dropped = nullptr;
  if (dropped && _currentDroppedWeapon == dropped) return;
  _currentDroppedWeapon = dropped;
  OnFoundDroppedWeaponEvent(dropped);
}

// --- grenades, the bomb, popups

void FighterInput::OnExplosionGrenadePerformed() {
  if (!_localPlayer->HasReadyToBlowRemoteExplosiveGrenades()) return;
  _localPlayer->LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType::Explosive);
}

// Called when the player releases the button of a grenade, and throws it. Also called when a popup opens while the
// button is held. In this case, the grenade is put away.
void FighterInput::OnGrenadeButtonCanceled(GrenadeSlotType slot) {
  const Ref<BaseInputActionWrapper>& map = _curInputActionsWrapper;
  const bool hasButton = map && map->Enabled() && (map == _usualInputActionsWrapper || map == _shopWrapper);
  hasButton ? _localPlayer->TryFinishLaunchGrenadeSwing(slot) : _localPlayer->PutGrenadeAway(slot);
}

void FighterInput::OnExplosionGrenadeCanceled() {
  OnGrenadeButtonCanceled(GrenadeSlotType::Explosive);
}

void FighterInput::OnTacticalGrenadeStarted() {
  _localPlayer->TryDoLaunchGrenadeRequestSwing(GrenadeSlotType::Tactical);
}

void FighterInput::OnTacticalGrenadeCanceled() {
  OnGrenadeButtonCanceled(GrenadeSlotType::Tactical);
}

void FighterInput::SendBombRequest(BombRequest ofTerror, BombRequest ofOthers) {
  if (_battle->IsBombMode()) _battle->SendBombRequest(_localPlayer->Team() == BattleTeam::Terror ? ofTerror : ofOthers);
}

void FighterInput::OnPlaceBombPressed() {
  SendBombRequest(BombRequest::PlantBombStarted, BombRequest::DefuseBombStarted);
  _isPlantingDiffusingBtnPressed = true;
}

void FighterInput::OnPlaceBombReleased() {
  SendBombRequest(BombRequest::PlantBombInterrupted, BombRequest::DefuseBombInterrupted);
  _isPlantingDiffusingBtnPressed = false;
}

void FighterInput::OnShowGameMenuPopupPerformed() {
  if (!_battle->IsTutorialActive()) _battle->ShowGameMenuPopup();
}

// --- zoom

void FighterInput::SetZoomAndAim(bool isOn) {
  _localPlayer->SetZoom(isOn);
  _isAimBtnPressed = isOn && ZoomsWhileHeld();
  _localPlayer->SetIsAiming(isOn);
}

void FighterInput::OnZoomPressed() {
  if (ZoomsWhileHeld()) SetZoomAndAim(true);
}

void FighterInput::OnZoomReleased() {
  SetZoomAndAim(!ZoomsWhileHeld() && !_localPlayer->Zoom());
}

void FighterInput::OnZoomOptionChanged(OptionFieldType field) {
  if (field == OptionFieldType::ZoomMode && IsZoomModeHold()) {
    if (!_localPlayer->IsDead() && _localPlayer->Zoom()) _localPlayer->SetZoom(false);
    StartHoldZoomingUpdaterRoutine();
  } else if (!IsHoldZoomingNeeded()) {
    _holdZoomingUpdaterRoutine.Stop();
  }
}

void FighterInput::StartHoldZoomingUpdaterRoutine() {
  if (_isCleaned || !IsHoldZoomingNeeded()) return;
  _holdZoomingUpdaterRoutine.Stop();
  _holdZoomingUpdaterRoutine = StartRoutine(HoldZoomingUpdaterRoutine());
}

Routine FighterInput::HoldZoomingUpdaterRoutine() {
  while (_localPlayer && IsHoldZoomingNeeded()) {
    const bool isBusy = _localPlayer->IsBusy();
    if (std::exchange(_isBusy, isBusy) != isBusy) TryToSyncZoomValueWithAimBtnPressedFlag();
    const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
    if (weapon && std::exchange(_wpnCurrMode, weapon->CurrentState) != weapon->CurrentState) {
      TryToSyncZoomValueWithAimBtnPressedFlag();
    }
    co_await WaitSeconds(kZoomLookSeconds);
  }
}

void FighterInput::TryToSyncZoomValueWithAimBtnPressedFlag() {
  if (!IsZoomModeHold()) return;
  if (ZoomsWhileHeld() && !(OptionsManager::ManualShootingMode() && OptionsManager::AimShooting())) {
    if (_localPlayer->Zoom() != _isAimBtnPressed) _localPlayer->SetZoom(_isAimBtnPressed);
  } else if (OptionsManager::IsBoltSniperRifle() && _localPlayer->IsAiming() != _isAimBtnPressed) {
    _localPlayer->SetIsAiming(_isAimBtnPressed);
    _localPlayer->SetZoom(_isAimBtnPressed);
  }
}
