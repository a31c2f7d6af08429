#include "game/battle/control/look/LookController.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/battle/control/view/CameraExternalShakeController.h"
#include "game/battle/control/view/CameraWalkController.h"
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

constexpr float kHelpSeconds = 0.5f;  // for which a shot by hand has the aim helped

// Such a rifle is only helped while it is aimed.
bool IsBoltRifleFiredByHand() {
  return OptionsManager::ManualShootingMode() && OptionsManager::IsBoltSniperRifle();
}

}  // namespace

ENGINE_DESCRIBE(LookController) {
  using L = LookController;
  is.Fields<&L::yMinLimit, &L::yMaxLimit, &L::_axisSmoothAmount, &L::_mainCamera, &L::_weaponCamera,
            &L::_camExternalShakeCtrl, &L::_camShakeCtrl, &L::_camZoomCtrl, &L::_camWalkCtrl, &L::_weaponShakeCtrl,
            &L::_audioSource, &L::_weaponContainer, &L::CurveShakeTestOff, &L::_recoilAnimation,
            &L::_useRecoilAnimation>();
}

// --- a life

void LookController::Init(ISoldierController& soldierCtrl, IBattle& battle,
                          const ShotAssistSetting& shotAssistSettings) {
  _soldierCtrl = &soldierCtrl;
  _localPlayer = &soldierCtrl.LocalPlayer();
  _battle = &battle;
  _mainCamera->Owner().SetActive(false);
  ResetRotation(Owner().EulerAngles().y, Owner().EulerAngles().x);
  SetupShotAssist(shotAssistSettings);
  _camZoomCtrl->Init(_weaponCamera->Owner());
  _camWalkCtrl->InitCurves();
  _weaponShakeCtrl->Init(_recoilAnimation.Get());
  _weaponShakeCtrl->enableShakeWithRecoilAnimation = _useRecoilAnimation;
  RelayZoomEvents();
  _localPlayer->OnEffectStart.Add(this, &LookController::OnEffectStart);
  _localPlayer->OnEffectEnd.Add(this, &LookController::OnEffectEnd);
}

void LookController::SetupShotAssist(const ShotAssistSetting& settings) {
  _autoAimConfiguration = {.lowAngle = settings.LowAngle,
                           .clampedAngle = settings.MinAngle,
                           .minSpeed = settings.MinPower,
                           .maxSpeed = settings.MaxPower,
                           .maxSpeedInZoom = settings.ZoomPower,
                           .exceptionPredicate = [battle = _battle](const BaseThirdLookCombatUnit& unit) {
                             return unit.MustTakePartInAutoAiming() && battle->GameMode().IsEnemyForLocalPlayer(unit);
                           }};
}

void LookController::RelayZoomEvents() {
  CameraZoomController& zoom = *_camZoomCtrl;
  zoom.OnZoomInStart.Add(this, [this] { OnZoomIn(); });
  zoom.OnZoomOutStart.Add(this, [this] { OnZoomOut(); });
  zoom.OnZoomingIn.Add(this, [this] { OnZoomingIn(); });
  zoom.OnZoomingOut.Add(this, [this] { OnZoomingOut(); });
  zoom.OnZoomProgressUpdate.Add(this, [this](float progress) { OnZoomProgressUpdate(progress); });
  zoom.OnZoomOverlay.Add(this, [this](const ZoomOverlay& overlay) { OnZoomOverlay(overlay); });
  zoom.OnZoomFactor.Add(this, &LookController::SetZoomFactor);
}

void LookController::Spawn(const Vec3& rotation) {
  ResetRotation(rotation.y, rotation.x);
  _axisPositions.clear();
  _isBlocked = false;
  _autoAimEnabled = true;
  _mainCamera->Owner().SetActive(true);
  _camShakeCtrl->Resurrect();
  _camExternalShakeCtrl->Resurrect();
  _camZoomCtrl->Resurrect();
  _soldierCtrl->SetOrientation({_x, _y, 0});
}

void LookController::Kill() {
  _isBlocked = true;
  _camZoomCtrl->Kill();
  _mainCamera->Owner().SetActive(false);
}

void LookController::ResetRotation(float horizontal, float vertical) {
  _x = horizontal;
  _y = vertical;
}

void LookController::OnEffectStart(Combatant&, ImpactType type, uint8_t) {
  if (type == ImpactType::Blindness) _autoAimEnabled = false;
}

void LookController::OnEffectEnd(Combatant&, ImpactType type) {
  if (type == ImpactType::Blindness) _autoAimEnabled = true;
}

// --- turning

float LookController::Mix(float input, float assist) {
  if ((input < 0) != (assist < 0)) return input + assist;
  return std::abs(input) > std::abs(assist) ? input : assist;
}

float LookController::ClampAngle(float angle, float min, float max) {
  return Clamp(std::remainder(angle, 360.0f), min, max);
}

void LookController::CustomUpdateAutoAim() {
  if (_isBlocked) return;
  _forceTargetAttackReload += Time::Delta();
  const Vec2 assist = GetAxisCorrection();
  Vec2 turn = SmoothedInput();
  if (IsAimHelped()) turn = {Mix(turn.x, assist.x), Mix(turn.y, assist.y)};
  // Both stay where a float tells a mouse's smallest step, and no jerk of the hand turns him over.
  _x = Repeat(_x + turn.x, 360);
  _y = Clamp(ClampAngle(_y, yMinLimit, yMaxLimit) + turn.y, yMinLimit, yMaxLimit);
  _soldierCtrl->SetOrientation({_x, _y, 0});
}

Vec2 LookController::SmoothedInput() {
  const IBattleInputController* const input = _soldierCtrl->InputCtrl();
  while (!_axisPositions.empty() && std::ssize(_axisPositions) >= _axisSmoothAmount) {
    _axisPositions.erase(_axisPositions.begin());
  }
  _axisPositions.push_back(input ? input->LookInputVector() * Vec2{1, 0.5f} * _zoomFactor : Vec2{});
  Vec2 sum;
  for (const Vec2 sample : _axisPositions) sum += sample;
  return sum / static_cast<float>(_axisPositions.size());
}

// With a grenade or a killstreak's device he aims at nobody.
bool LookController::AreHandsFullOtherwise() const {
  const BattleKillstreaksController* const killstreaks = _localPlayer->BattleKillstreakCtrl();
  return (_localPlayer->ShotController() && _localPlayer->ShotController()->IsBoosterOrGrenadeBusy()) ||
         (killstreaks && killstreaks->IsBusyByKillstreak());
}

Vec2 LookController::GetAxisCorrection() {
  Vec2 axisAdd;
  const BattleWeapon* const weapon = AreHandsFullOtherwise() ? nullptr : WeaponInHand();
  const bool mayHelp =
      OptionsManager::EnableAutoaim() && _autoAimEnabled && (!IsBoltRifleFiredByHand() || IsZoomWanted());
  if (weapon && mayHelp) FindCorrection(axisAdd, *weapon, false);
  _isCanHitTarget =
      weapon && OptionsManager::ManualShootingMode() && FindCorrection(axisAdd, *weapon, _isForceTargetAttack);
  return axisAdd;
}

bool LookController::FindCorrection(Vec2& axisAdd, const BattleWeapon& weapon, bool forceClamped) {
  IGameMode& mode = _battle->GameMode();
  _autoAimConfiguration.zoom = IsZoomWanted() && weapon.Type == WeaponType::SNIPER_RIFLE;
  return ShotAssistant::FindAutoCorrectionPartViewportProject(
             axisAdd, &_autoAimConfiguration, ShotAssistant::GetTargets(*_battle, {}, mode), *_mainCamera, weapon.Type,
             mode.PlayerVisibilityManager(), weapon.GetAimClampedSpeed(), forceClamped)
      .isContainTarget();
}

// A thumb is helped while it aims even with the option off. A mouse is not: there, off means off.
bool LookController::IsAimHelped() const {
  const BattleWeapon* const weapon = WeaponInHand();
  if (!weapon || !weapon->IsAutoAimingAllowed()) return false;
  if (!OptionsManager::EnableAutoaim()) return IsZoomWanted() && Devices::HasTouchScreen();
  if (IsBoltRifleFiredByHand()) return IsZoomWanted();
  return !OptionsManager::ManualShootingMode() || _forceTargetAttackReload < kHelpSeconds;
}

void LookController::ResetAutoAimProperties() {
  _isForceTargetAttack = true;
  _forceTargetAttackReload = 0;
}

// --- the cameras

void LookController::CustomUpdateCameraView() {
  if (_isBlocked) return;
  const PlayerMotionState& motion = _localPlayer->MotionState();
  _camZoomCtrl->ProcessZoom();
  _camWalkCtrl->UpdateController({.isMoving = motion.Move,
                                  .isRunning = _soldierCtrl->IsRunning(),
                                  .isCrouching = motion.Crouch,
                                  .isInAir = motion.InAirLocal,
                                  .isZoomed = IsZoomWanted(),
                                  .cameraEffectMultiplier = _localPlayer->ShotController()->GetCameraEffectMultiplier(),
                                  .colliderTag = _soldierCtrl->ColliderTag()});
  _camShakeCtrl->CustomUpdate(_curWpn ? _curWpn->SystemNameHash : 0, _curWpn ? _curWpn->Type : WeaponType::NONE,
                              {_y, 0, 0}, IsZoomWanted());
  _camExternalShakeCtrl->CustomUpdate();
  _weaponShakeCtrl->CustomUpdate();

  _mainCamera->Owner().SetLocalRotation(Quat::Euler(_camShakeCtrl->ShakeRotation()) *
                                        Quat::Euler(_camExternalShakeCtrl->ShakeRotation()) *
                                        _camWalkCtrl->CameraWalkRotation());
  _mainCamera->fieldOfView = _camZoomCtrl->MainCameraFOVValue() + _camShakeCtrl->fovShift();
  _weaponCamera->fieldOfView = _camZoomCtrl->WeaponCameraFOVValue();
  _weaponContainer->SetLocalPosition(_weaponShakeCtrl->ShakePosition() + _camWalkCtrl->CurrentPosition() +
                                     _camZoomCtrl->WeaponCorrectionPosition());
  _weaponContainer->SetLocalRotation(_camWalkCtrl->CurrentRotation());
}

std::unique_ptr<Texture> LookController::CaptureView(int screenWidth, int screenHeight) {
  return Utils::ScreenshotByCamera(screenWidth / 3, screenHeight / 3, *_mainCamera, _mainCamera->cullingMask);
}

ZoomState LookController::zoomState() const {
  return _camZoomCtrl->zoomState();
}

bool LookController::IsZoomingIn() const {
  return _camZoomCtrl->IsZoomingIn();
}

void LookController::SetAimInput(bool aim) {
  _camZoomCtrl->SetAimInput(aim, ZoomWeapon::Of(WeaponInHand()), _localPlayer->IsDead());
  _camWalkCtrl->SetAimInput(aim);
}

void LookController::Land(bool inAir) {
  _camWalkCtrl->Land(inAir);
}

void LookController::ExplosionShake(float power) {
  _camExternalShakeCtrl->ExplosionShake(power);
}

// --- the weapon

void LookController::SetWeapon(BattleWeapon& weapon) {
  _curWpn = &weapon;
  _camWalkCtrl->SetWeapon(weapon.WeaponView());
  if (!_recoilAnimation) return;
  if (RecoilData* const data = WeaponsConfig::Instance().GetFirstLookRecoilData(weapon.SystemNameHash, weapon.Type)) {
    _recoilAnimation->Init(data, static_cast<float>(weapon.ShotDurMSec) * 0.001f);
  }
}

void LookController::Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) {
  constexpr float kLauncherKickSeconds = 5;
  Kick(systemNameHash, wt, viewCtrl, shotProgres, kLauncherKickSeconds);
  viewCtrl.Shot();
}

void LookController::Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                          float shotingTime) {
  Kick(systemNameHash, wt, viewCtrl, shotingTime, static_cast<float>(durationMSec) * 0.001f);
  viewCtrl.Shot(durationMSec);
  if (_forceTargetAttackReload >= kHelpSeconds) _forceTargetAttackReload = 0;
}

void LookController::Kick(int systemNameHash, WeaponType wt, const BaseWeaponViewController& viewCtrl, float progress,
                          float seconds) {
  _camShakeCtrl->Shake(systemNameHash, wt, IsZoomWanted(), progress);
  if (IsZoomWanted() && (viewCtrl.HasAttachedAim() || !CurveShakeTestOff)) {
    if (_useRecoilAnimation && _recoilAnimation && _recoilAnimation->Data()) {
      _weaponShakeCtrl->ShakeWithRecoilAnimation(seconds);
    } else {
      _weaponShakeCtrl->Shake();
    }
  }
  _isForceTargetAttack = false;
  if (_isCanHitTarget) _forceTargetAttackReload = 0;
}

BattleWeapon* LookController::WeaponInHand() const {
  return _localPlayer->WeaponController()->CurrentWeapon();
}

bool LookController::IsZoomWanted() const {
  return _localPlayer->ShotController()->Zoom();
}
