#include "game/battle/control/look/BaseLookController.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/battle/control/view/CameraExternalShakeController.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/control/view/CustomShakeController.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/utils/UtilsRender.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/profile/items/AdditionalValues.h"

using namespace engine;

namespace {

constexpr float kAssistSeconds = 0.5f;  // duration of aim assistance after a manual shot

// Whether the player fires a bolt-action rifle manually. Such a rifle has aim assistance only while the player aims.
bool IsBoltRifleFiredByHand() {
  return OptionsManager::ManualShootingMode() && OptionsManager::IsBoltSniperRifle();
}

}  // namespace

ENGINE_DESCRIBE(BaseLookController) {
  using L = BaseLookController;
  is.Fields<&L::yMinLimit, &L::yMaxLimit, &L::_axisSmoothAmount, &L::_mainCamera, &L::_camExternalShakeCtrl,
            &L::_camShakeCtrl, &L::_camZoomCtrl, &L::_weaponShakeCtrl, &L::_audioSource, &L::CurveShakeTestOff>();
}

// --- Life cycle

void BaseLookController::Init(ISoldierController& soldierCtrl, IBattle& battle,
                              const ShotAssistSetting& shotAssistSettings) {
  _soldierCtrl = &soldierCtrl;
  _localPlayer = &soldierCtrl.LocalPlayer();
  _battle = &battle;
  _mainCamera->Owner().SetActive(false);
  ResetRotation(Owner().EulerAngles().y, Owner().EulerAngles().x);
  SetupShotAssist(shotAssistSettings);
  RelayZoomEvents();
  _localPlayer->OnEffectStart.Add(this, &BaseLookController::OnEffectStart);
  _localPlayer->OnEffectEnd.Add(this, &BaseLookController::OnEffectEnd);
}

void BaseLookController::SetupShotAssist(const ShotAssistSetting& settings) {
  _autoAimConfiguration = {.lowAngle = settings.LowAngle,
                           .clampedAngle = settings.MinAngle,
                           .minSpeed = settings.MinPower,
                           .maxSpeed = settings.MaxPower,
                           .maxSpeedInZoom = settings.ZoomPower,
                           .exceptionPredicate = [battle = _battle](const BaseThirdLookCombatUnit& unit) {
                             return unit.MustTakePartInAutoAiming() && battle->GameMode().IsEnemyForLocalPlayer(unit);
                           }};
}

void BaseLookController::RelayZoomEvents() {
  CameraZoomController& zoom = *_camZoomCtrl;
  zoom.OnZoomInStart.Add(this, [this] { OnZoomIn(); });
  zoom.OnZoomOutStart.Add(this, [this] { OnZoomOut(); });
  zoom.OnZoomingIn.Add(this, [this] { OnZoomingIn(); });
  zoom.OnZoomingOut.Add(this, [this] { OnZoomingOut(); });
  zoom.OnZoomProgressUpdate.Add(this, [this](float progress) { OnZoomProgressUpdate(progress); });
  zoom.OnZoomOverlay.Add(this, [this](const ZoomOverlay& overlay) { OnZoomOverlay(overlay); });
  zoom.OnZoomFactor.Add(this, &BaseLookController::SetZoomFactor);
}

void BaseLookController::Spawn(const Vec3& rotation) {
  ResetRotation(rotation.y, PitchOfSpawn(rotation));
  _axisPositions.clear();
  _isBlocked = false;
  _autoAimEnabled = true;
  _mainCamera->Owner().SetActive(true);
  _camShakeCtrl->Resurrect();
  _camExternalShakeCtrl->Resurrect();
  _camZoomCtrl->Resurrect();
  _soldierCtrl->SetOrientation({_x, _y, 0});
}

void BaseLookController::Kill() {
  _isBlocked = true;
  _camZoomCtrl->Kill();
  _mainCamera->Owner().SetActive(false);
}

void BaseLookController::ResetRotation(float horizontal, float vertical) {
  _x = horizontal;
  _y = vertical;
}

void BaseLookController::OnEffectStart(Combatant&, ImpactType type, uint8_t) {
  if (type == ImpactType::Blindness) _autoAimEnabled = false;
}

void BaseLookController::OnEffectEnd(Combatant&, ImpactType type) {
  if (type == ImpactType::Blindness) _autoAimEnabled = true;
}

// --- Rotation

float BaseLookController::Mix(float input, float assist) {
  if ((input < 0) != (assist < 0)) return input + assist;
  return std::abs(input) > std::abs(assist) ? input : assist;
}

// Turns the fighter by the look input and the aim assistance. Keeps both angles small, so that a float can still
// represent the smallest mouse movement.
void BaseLookController::CustomUpdateAutoAim() {
  if (_isBlocked) return;
  _forceTargetAttackReload += Time::Delta();
  const Vec2 assist = GetAxisCorrection(), turn = Turn(SmoothedInput(), assist);
  _x = Repeat(_x + turn.x, 360);
  _y = ChangePitch(_y, turn.y);
  _soldierCtrl->SetOrientation({_x, _y, 0});
}

Vec2 BaseLookController::Turn(Vec2 input, Vec2 assist) {
  return IsAimAssisted() ? Vec2{Mix(input.x, assist.x), Mix(input.y, assist.y)} : input;
}

Vec2 BaseLookController::SmoothedInput() {
  const IBattleInputController* const input = _soldierCtrl->InputCtrl();
  while (!_axisPositions.empty() && std::ssize(_axisPositions) >= _axisSmoothAmount) {
    _axisPositions.erase(_axisPositions.begin());
  }
  _axisPositions.push_back(input ? input->LookInputVector() * Vec2{1, 0.5f} * _zoomFactor : Vec2{});
  Vec2 sum;
  for (const Vec2 sample : _axisPositions) sum += sample;
  return sum / static_cast<float>(_axisPositions.size());
}

// Whether the hands are busy with a booster, a grenade or a killstreak. There is no aim assistance then.
bool BaseLookController::HoldsGrenadeOrDevice() const {
  const BattleKillstreaksController* const killstreaks = _localPlayer->BattleKillstreakCtrl();
  return (_localPlayer->ShotController() && _localPlayer->ShotController()->IsBoosterOrGrenadeBusy()) ||
         (killstreaks && killstreaks->IsBusyByKillstreak());
}

Vec2 BaseLookController::GetAxisCorrection() {
  Vec2 axisAdd;
  const BattleWeapon* const weapon = HoldsGrenadeOrDevice() ? nullptr : WeaponInHand();
  const bool isAssistAllowed =
      OptionsManager::EnableAutoaim() && _autoAimEnabled && (!IsBoltRifleFiredByHand() || IsZoomWanted());
  if (weapon && isAssistAllowed) FindCorrection(axisAdd, *weapon, false);
  _isCanHitTarget = weapon && LooksForTarget() && FindCorrection(axisAdd, *weapon, _isForceTargetAttack);
  return axisAdd;
}

bool BaseLookController::LooksForTarget() const {
  return OptionsManager::ManualShootingMode();
}

bool BaseLookController::FindCorrection(Vec2& axisAdd, const BattleWeapon& weapon, bool forceClamped) {
  IGameMode& mode = _battle->GameMode();
  _autoAimConfiguration.zoom = IsZoomWanted() && weapon.Type == WeaponType::SNIPER_RIFLE;
  const AngleComparableProjection target = ShotAssistant::FindAutoCorrectionPartViewportProject(
      axisAdd, &_autoAimConfiguration, ShotAssistant::GetTargets(*_battle, {}, mode), *_mainCamera, weapon.Type,
      mode.PlayerVisibilityManager(), weapon.GetAimClampedSpeed(), forceClamped);
  if (target.isContainTarget())
    _targetDistance = Distance(_mainCamera->Owner().Position(), target.TargetTranfrom->Position());
  return target.isContainTarget();
}

// Whether the player has aim assistance now. Even if the option is off, a player who aims has it on a touch screen, and
// with a gamepad unless he is blinded.
bool BaseLookController::IsAimAssisted() const {
  const BattleWeapon* const weapon = WeaponInHand();
  if (!weapon || !weapon->IsAutoAimingAllowed()) return false;
  if (!OptionsManager::EnableAutoaim()) {
    const IBattleInputController* const input = _soldierCtrl->InputCtrl();
    return IsZoomWanted() && (Devices::HasTouchScreen() || (_autoAimEnabled && input && input->IsGamepadInUse()));
  }
  if (IsBoltRifleFiredByHand()) return IsZoomWanted();
  return !OptionsManager::ManualShootingMode() || IsAssistActive();
}

bool BaseLookController::IsAssistActive() const {
  return _forceTargetAttackReload < kAssistSeconds;
}

void BaseLookController::ResetAutoAimProperties() {
  _isForceTargetAttack = true;
  _forceTargetAttackReload = 0;
}

// --- Cameras

void BaseLookController::UpdateRecoil(const Vec3& originRotation) {
  _camShakeCtrl->CustomUpdate(_curWpn ? _curWpn->SystemNameHash : 0, _curWpn ? _curWpn->Type : WeaponType::NONE,
                              originRotation, IsZoomWanted());
}

std::unique_ptr<Texture> BaseLookController::CaptureView(int screenWidth, int screenHeight) {
  return Utils::ScreenshotByCamera(screenWidth / 3, screenHeight / 3, *_mainCamera, _mainCamera->cullingMask);
}

ZoomState BaseLookController::zoomState() const {
  return _camZoomCtrl->zoomState();
}

bool BaseLookController::IsZoomingIn() const {
  return _camZoomCtrl->IsZoomingIn();
}

void BaseLookController::SetAimInput(bool aim) {
  _camZoomCtrl->SetAimInput(aim, ZoomWeapon::Of(WeaponInHand()), _localPlayer->IsDead());
}

void BaseLookController::ExplosionShake(float power) {
  _camExternalShakeCtrl->ExplosionShake(power);
}

// --- Weapon

void BaseLookController::SetWeapon(BattleWeapon& weapon) {
  _curWpn = &weapon;
}

void BaseLookController::Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                              float shotProgres) {
  constexpr float kLauncherKickSeconds = 5;
  Kick(systemNameHash, wt, viewCtrl, shotProgres, kLauncherKickSeconds);
  viewCtrl.Shot();
}

void BaseLookController::Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                              float shotingTime) {
  Kick(systemNameHash, wt, viewCtrl, shotingTime, static_cast<float>(durationMSec) * 0.001f);
  viewCtrl.Shot(durationMSec);
  if (_forceTargetAttackReload >= kAssistSeconds) _forceTargetAttackReload = 0;
}

void BaseLookController::Kick(int systemNameHash, WeaponType wt, const BaseWeaponViewController& viewCtrl,
                              float progress, float seconds) {
  _camShakeCtrl->Shake(systemNameHash, wt, IsZoomWanted(), progress);
  if (IsZoomWanted() && (viewCtrl.HasAttachedAim() || !CurveShakeTestOff)) ShakeWeapon(seconds);
  _isForceTargetAttack = false;
  if (_isCanHitTarget) _forceTargetAttackReload = 0;
}

void BaseLookController::ShakeWeapon(float) {
  _weaponShakeCtrl->Shake();
}

BattleWeapon* BaseLookController::WeaponInHand() const {
  return _localPlayer->WeaponController()->CurrentWeapon();
}

bool BaseLookController::IsZoomWanted() const {
  return _localPlayer->ShotController()->Zoom();
}
