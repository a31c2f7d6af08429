#include "game/battle/control/look/LookController.h"

#include "engine/render/Camera.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/view/CameraExternalShakeController.h"
#include "game/battle/control/view/CameraWalkController.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/control/view/CustomShakeController.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;

ENGINE_DESCRIBE(LookController) {
  using L = LookController;
  is.Base<BaseLookController>();
  is.Fields<&L::_weaponCamera, &L::_camWalkCtrl, &L::_weaponContainer, &L::_recoilAnimation, &L::_useRecoilAnimation>();
}

void LookController::Init(ISoldierController& soldierCtrl, IBattle& battle,
                          const ShotAssistSetting& shotAssistSettings) {
  BaseLookController::Init(soldierCtrl, battle, shotAssistSettings);
  _camZoomCtrl->Init(_weaponCamera->Owner());
  _camWalkCtrl->InitCurves();
  _weaponShakeCtrl->Init(_recoilAnimation.Get());
  _weaponShakeCtrl->enableShakeWithRecoilAnimation = _useRecoilAnimation;
}

float LookController::ClampAngle(float angle, float min, float max) {
  return Clamp(std::remainder(angle, 360.0f), min, max);
}

// Clamps the result, so that a fast mouse movement cannot turn the view upside down.
float LookController::ChangePitch(float pitch, float tilt) const {
  return Clamp(ClampAngle(pitch, yMinLimit, yMaxLimit) + tilt, yMinLimit, yMaxLimit);
}

void LookController::CustomUpdateCameraView() {
  if (IsBlocked()) return;
  const PlayerMotionState& motion = _localPlayer->MotionState();
  _camZoomCtrl->ProcessZoom();
  _camWalkCtrl->UpdateController({.isMoving = motion.Move,
                                  .isRunning = _soldierCtrl->IsRunning(),
                                  .isCrouching = motion.Crouch,
                                  .isInAir = motion.InAirLocal,
                                  .isZoomed = IsZoomWanted(),
                                  .cameraEffectMultiplier = _localPlayer->ShotController()->GetCameraEffectMultiplier(),
                                  .colliderTag = _soldierCtrl->ColliderTag()});
  UpdateRecoil({Y(), 0, 0});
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

void LookController::SetAimInput(bool aim) {
  BaseLookController::SetAimInput(aim);
  _camWalkCtrl->SetAimInput(aim);
}

void LookController::Land(bool inAir) {
  _camWalkCtrl->Land(inAir);
}

void LookController::SetWeapon(BattleWeapon& weapon) {
  BaseLookController::SetWeapon(weapon);
  _camWalkCtrl->SetWeapon(weapon.WeaponView());
  if (!_recoilAnimation) return;
  if (RecoilData* const data = WeaponsConfig::Instance().GetFirstLookRecoilData(weapon.SystemNameHash, weapon.Type)) {
    _recoilAnimation->Init(data, static_cast<float>(weapon.ShotDurMSec) * 0.001f);
  }
}

void LookController::ShakeWeapon(float seconds) {
  if (!_useRecoilAnimation || !_recoilAnimation || !_recoilAnimation->Data()) {
    return BaseLookController::ShakeWeapon(seconds);
  }
  _weaponShakeCtrl->ShakeWithRecoilAnimation(seconds);
}
