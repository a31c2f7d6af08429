/*
 * Computes in each frame where the over-the-shoulder camera stands and where shots start.
 * CustomUpdateCameraView updates shakes, zoom and gyroscope, then places the look target, the rig,
 * the camera and the shooting origin, each from the result of the step before. Sphere casts limit
 * the moves, and fractions and flags kept between frames smooth them. EnterOptic starts a second
 * mode: HoldOptic turns the optic with the view, and OnLateFrame moves the camera to it, until the
 * zoom is back at zero.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerLookController.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/control/view/CameraExternalShakeController.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/control/view/CustomShakeController.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerPlayerAnimator.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;
using Look = TopDownLocalPlayerLookController;

namespace {

// The fraction of the remaining distance to cover in this frame (exponential smoothing). 1 if `power` is 0 or less.
float SmoothingFraction(float power) {
  // The exponential makes the speed independent of the frame rate: two frames of 10 ms cover as
  // much as one of 20 ms. With a power of 10 and 20 ms, the fraction is about 0.18.
  return power > 0 ? 1 - std::exp(-power * Time::Delta()) : 1;
}

}  // namespace

// --- Life cycle

void Look::Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) {
  BaseLookController::Init(soldierCtrl, battle, shotAssistSettings);
  OptionsManager::NewAimAngle.Set(shotAssistSettings.MinAngle);
  _mainCameraContainer->SetParent(Owner().Parent());
  _weaponShakeCtrl->Init(nullptr);
  _camZoomCtrl->OnZoomInStart.Add(this, &Look::EnterOptic);
}

void Look::Spawn(const Vec3& rotation) {
  // With _isPlaced false, the next frame takes full steps, so the camera jumps to the spawn point
  // instead of gliding there from its last place.
  _isPlaced = _needToPushCameraBackAfterObstacle = false;
  _gyroAimingAssistanceOffsetSummary = {};
  _cameraLocalOffset = _defaultCamLocalOffset;
  BaseLookController::Spawn(rotation);
}

void Look::OnDestroy() {
  // Init moved the rig out of this object, so it would outlive the fighter if it were not
  // destroyed here.
  if (_mainCameraContainer) SceneObject::Destroy(_mainCameraContainer.Get());
}

// --- Rotation

float Look::ChangePitch(float pitch, float tilt) const {
  // fmod keeps the sign: 365 becomes 5 and -365 becomes -5, before the limits apply.
  return Clamp(std::fmod(pitch + tilt, 360.0f), yMinLimit, yMaxLimit);
}

bool Look::LooksForTarget() const {
  return OptionsManager::EnableNewAutoaim();
}

// Adds the aim assistance to the look input. If the weapon has no aim assistance, only a manual shot that would hit
// turns the view to the target, more slowly for a distant one.
Vec2 Look::Turn(Vec2 input, Vec2 assist) {
  const BattleWeapon* const weapon = WeaponInHand();
  if (weapon && weapon->IsAutoAimingAllowed()) return BaseLookController::Turn(input, assist);
  if (!_isCanHitTarget || !IsAssistActive()) return input;
  // The flag works once: this call returns the whole assistance and drops the player's input, and
  // the next call mixes the two again.
  if (std::exchange(_isForceTargetAttack, false)) return assist;
  // At 20 m the sideways pull has a twentieth of the maximum speed. Below 1 m it grows no further.
  // The vertical pull does not depend on the distance.
  const float speed = _autoAimConfiguration.MaxSpeed() / std::max(_targetDistance, 1.0f);
  return {Mix(input.x, speed * assist.x), Mix(input.y, assist.y)};
}

// --- Camera

void Look::CustomUpdateCameraView() {
  if (IsBlocked()) return;
  // Zoom, shakes and gyroscope come before the placing, because Follow and the field of view read
  // their values.
  _camZoomCtrl->ProcessZoom();
  _camExternalShakeCtrl->CustomUpdate();
  _weaponShakeCtrl->CustomUpdate();
  UpdateRecoil({});
  UpdateGyroscope();
  PlaceLookTarget();
  Follow();
  _mainCamera->Owner().SetLocalRotation(Quat::Euler(_camShakeCtrl->ShakeRotation()));
  _mainCamera->fieldOfView = _camZoomCtrl->MainCameraFOVValue() + _camShakeCtrl->fovShift();
  // Needs the final rotation of the camera, including the shake, so that shots follow the centre
  // of the view.
  PlaceShootingOrigin();
  if (_isAtOptic) HoldOptic();
}

float Look::camTargetYOffsetProgress() const {
  return (Y() - yMinLimit) / (yMaxLimit - yMinLimit);
}

const Vec3& Look::CameraOffset() const {
  const PlayerMotionState& motion = _localPlayer->MotionState();
  // Aiming takes precedence over crouching, so a crouching player who aims gets the zoom offset,
  // moving or not.
  if (motion.Aim) return _zoomCameraFinalPosOffset;
  if (motion.Crouch) return motion.Move ? _crouchWalkCameraFinalPosOffset : _crouchIdleCameraFinalPosOffset;
  return motion.Move ? _walkCameraFinalPosOffset : _idleCameraFinalPosOffset;
}

// Returns how far the camera can move along `way`.
float Look::FreeDistance(const Vec3& from, const Vec3& way, Vec3* obstacleNormal) const {
  const float length = way.Length();
  // Avoids dividing by zero below.
  if (length < 1e-4f) return length;
  const RaycastHit hit =
      Physics::SphereCast({from, way / length}, _cameraRadius, length, _layerMaskForCameraCast, Triggers::Ignore);
  if (!hit) return length;
  // Written only on a hit; otherwise the caller's old normal stays.
  if (obstacleNormal) *obstacleNormal = hit.normal;
  return std::max(hit.distance - _camLookTargetPushBackOffsetAlongHitNormal, 0.0f);
}

// Places the look target. It starts at the middle of the body and moves up, forward and aside, each time until an
// obstacle stops it. If there is less space than in the last frame, the target moves immediately; if there is more, it
// moves smoothly.
void Look::PlaceLookTarget() {
  constexpr float kBodyMiddleHeight = 0.9f;
  const float crouch = GetComponent<TopDownLocalPlayerPlayerAnimator>()->crouchStateProgress();
  // With the default values, a standing player has the target at 1.68 + 0.7 = 2.38 m when looking
  // fully up and at 1.68 - 0.29 = 1.39 m when looking fully down.
  const float height = Lerp(_camLookTargetYStand, _camLookTargetYCrouch, crouch) +
                       Lerp(_camLookTargetYSlideTop, _camLookTargetYSlideBottom, camTargetYOffsetProgress());
  const float share = _isPlaced ? SmoothingFraction(_camPosZOutLerpPower) : 1;
  Vec3 at = Owner().TransformPoint({0, kBodyMiddleHeight, 0});
  const auto go = [&](const Vec3& localWay, float& room) {
    const Vec3 way = Owner().Rotation() * localWay;
    const float free = FreeDistance(at, way) / way.Length();
    // The fraction falls at once and rises slowly. If room is 1 and free 0.4, the result is 0.4;
    // if room is 0.4, free 1 and share 0.1, it is 0.46.
    room = std::min(free, Lerp(room, free, share));
    at += way * room;
  };
  // The order matters: each cast starts where the previous move ended, so the target gets past the
  // body's height first and reaches the side only from there.
  go({0, height - kBodyMiddleHeight, 0}, _freeFractions.y);
  go({0, 0, _camLookTargetZOffset}, _freeFractions.z);
  go({_camLookTargetXOffset, 0, 0}, _freeFractions.x);
  _cameraLookTarget->SetPosition(at);
}

void Look::Follow() {
  constexpr float kMaxLag = 1.5f;
  SceneObject& rig = *_mainCameraContainer;
  const Vec3 target = _cameraLookTarget->Position();
  // The view's pitch counts only in part: at the default 0.8, a pitch of 50 degrees tilts the rig
  // by 40.
  const Vec3 offset = Quat::Euler(Y() * _camRotSens.x, X() * _camRotSens.y, 0) * CameraOffset();
  const float farthest = offset.Length();
  // The distance to the target's new position, so a rig left behind by a running player catches up
  // smoothly. The limit keeps it within 1.5 times the normal distance.
  const float now = _isPlaced ? std::min(Distance(rig.Position(), target), farthest * kMaxLag) : farthest;
  const Vec3 back = offset / farthest;
  // Casts as far as the rig may be now, even beyond its normal distance, so that a lagging rig
  // does not stay behind a wall either.
  const float free = FreeDistance(target, back * std::max(now, farthest), &_obstacleHitNormal);
  _hasHitObstacle = free < farthest;
  const float distance = std::min(SmoothedDistance(now, farthest, free), free);

  const Vec2 gyro = _gyroAimingAssistanceOffsetSummary;
  // The shake and the gyroscope are multiplied on the right, so they turn the rig about its own
  // axes, after it has been pointed at the target.
  rig.SetPositionAndRotation(
      target + back * distance,
      Quat::Look(-back) * Quat::Euler(_camExternalShakeCtrl->ShakeRotation()) * Quat::Euler(gyro.x, gyro.y, 0));
  PlaceCamera(distance / farthest);
  _isPlaced = true;
}

// Returns the camera's distance in this frame. After an obstacle the camera moves back slowly, because another one may
// follow.
float Look::SmoothedDistance(float now, float farthest, float free) {
  const float wanted = std::min(free, farthest);
  // The flag is set by an obstacle and then holds while the camera is short of its normal
  // distance. For example, after a wall at 1.2 m of 3.2 m is gone, the camera returns at the slow
  // _camPosZOutLerpPower until it reaches 3.2 m.
  _needToPushCameraBackAfterObstacle |= _hasHitObstacle;
  _needToPushCameraBackAfterObstacle &= _hasHitObstacle || now < farthest;
  const float power = now > wanted ? (_hasHitObstacle ? _camPosZInLerpPower : _pushCamToMaxDistLerpPowerForward)
                      : _needToPushCameraBackAfterObstacle ? _camPosZOutLerpPower
                                                           : _pushCamToMaxDistLerpPowerBackward;
  const float distance = Lerp(now, wanted, SmoothingFraction(power));
  constexpr float kSnapMetres = 0.01f;
  // Smoothing alone only comes close to its goal. Without this snap, now could stay below farthest
  // and the flag would not clear.
  return std::abs(wanted - distance) < kSnapMetres ? wanted : distance;
}

// The argument is the share of the normal distance: 1 is far out, 0 is at the target. Close to an
// obstacle the offset behind the head grows as 1 - nearness squared, so half the distance already
// gives 0.75 of it.
void Look::PlaceCamera(float nearness) {
  const SceneObject& rig = *_mainCameraContainer;
  Vec3 wanted = _defaultCamLocalOffset;
  if (_hasHitObstacle) {
    const float aside = Dot(rig.Right(), _obstacleHitNormal);
    // Shifts the camera to the side the obstacle's surface faces. A wall almost straight behind
    // has no clear side, so the default offset stays.
    if (std::abs(aside) > 0.1f) wanted.x = std::copysign(_camLocalXOffsetAlongCamRightDir, aside);
    const Vec3 behindHead = _camLocalOffsetOnApproachToObstacle * Vec3{_freeFractions.x, 1, 1};
    wanted += behindHead * (1 - nearness * nearness);
  }
  _cameraLocalOffset = Lerp(_cameraLocalOffset, wanted, SmoothingFraction(_camLocalXOffsetAlongCamRightDirLerpPower));
  const Vec3 way = rig.Rotation() * _cameraLocalOffset;
  // The offset within the rig can lead into a wall even where the rig is free, so this way is
  // checked too.
  const float free = FreeDistance(rig.Position(), way);
  _mainCamera->Owner().SetPosition(rig.Position() + way * (free / std::max(way.Length(), 1e-4f)));
}

void Look::PlaceShootingOrigin() {
  const SceneObject& eye = _mainCamera->Owner();
  // Only the distance along the view counts, and never less than 0. With the reference point 2.5 m
  // ahead and the default 3 m added, shots start 5.5 m in front of the camera, on its centre line.
  const float ahead = std::max(Dot(_shootingReferencePoint->Position() - eye.Position(), eye.Forward()), 0.0f);
  _shootingOrigin->SetPositionAndRotation(eye.Position() + eye.Forward() * (ahead + _shootingOriginAdditionalDistance),
                                          eye.Rotation());
}

// --- Through an optic

// Aims the optic at the point that was in the centre of the view.
void Look::EnterOptic() {
  const BattleWeapon* const weapon = WeaponInHand();
  // Without an attached aim the zoom remains an ordinary one, with the camera on its rig.
  if (!weapon || !weapon->WeaponView() || !weapon->WeaponView()->HasAttachedAim()) return;
  constexpr float kMaxDistance = 100;
  const SceneObject& eye = _mainCamera->Owner();
  const Ray ray{_shootingOrigin->Position(), eye.Forward()};
  const RaycastHit hit =
      Physics::Raycast(ray, kMaxDistance, _battle->GetLayerMaskForShooting(*_localPlayer), Triggers::Ignore);
  const Vec3 aim = hit ? hit.point : ray.origin + ray.direction * kMaxDistance;
  // The optic is not where the camera is, so the same direction would lead it past the point. The
  // difference between the two directions is kept and added to the view in HoldOptic.
  const Vec3 direct = Quat::Look(aim - _opticsTarget->Position()).EulerAngles(), now = eye.EulerAngles();
  _cameraEnterZoomRotationOffset = {DeltaAngle(now.x, direct.x), DeltaAngle(now.y, direct.y), 0};
  GetComponent<TopDownLocalPlayerPlayerAnimator>()->LookThrough(weapon->WeaponView()->AimTarget());
  _sightToEye = weapon->WeaponView()->CameraZoomOffset;
  _isAtOptic = true;
}

void Look::LeaveOptic() {
  GetComponent<TopDownLocalPlayerPlayerAnimator>()->LookThrough(nullptr);
  _isAtOptic = false;
}

void Look::HoldOptic() {
  const float share = _camZoomCtrl->ZoomedFraction();
  // The zoomed fraction is 0 both at the beginning and at the end; only the end, when the zoom is
  // not going in, leaves the optic.
  if (share <= 0 && !_camZoomCtrl->IsZoomingIn()) return LeaveOptic();
  GetComponent<TopDownLocalPlayerPlayerAnimator>()->SetSightProgress(share);
  const Vec3 view = _mainCamera->Owner().EulerAngles() + _cameraEnterZoomRotationOffset;
  const Quat rotation = Quat::Euler(view);
  _opticsTarget->SetRotation(rotation);
  // The offset turns with the view and is then converted to the parent's axes, so a turn of the
  // body does not move the optic off the line of sight.
  _opticsTarget->SetLocalPosition(_opticsTarget->Parent()->InverseTransformDirection(rotation * _opticsOffset));
}

void Look::OnLateFrame() {
  if (IsBlocked() || !_isAtOptic) return;
  SceneObject& eye = _mainCamera->Owner();
  const float share = _camZoomCtrl->ZoomedFraction();
  const Quat rotation = _opticsTarget->Rotation();
  const Vec3 sight = _opticsTarget->Position() + rotation * _sightToEye;
  // Blends from the place on the rig to the optic: 0 leaves the camera where Follow put it, 1 puts
  // it at the sight, 0.5 halfway.
  eye.SetPositionAndRotation(Lerp(eye.Position(), sight, share), Slerp(eye.Rotation(), rotation, share));
  // The camera has moved since CustomUpdateCameraView, so the origin of shots must follow it
  // again.
  PlaceShootingOrigin();
}

void Look::UpdateGyroscope() {
  if (!OptionsManager::DoesDeviceSupportGyro() || !OptionsManager::UseGyroForAimingAssistance()) return;
  constexpr float kMinTurnRate = 0.01f;
  const Vec3& rate = Devices::TurnRate();
  const auto add = [&](float& sum, float turn, Vec2 limits) {
    // The factor 60 makes the power a step per frame at 60 frames per second. A turn rate of 1 at
    // the default 0.15 then adds -0.15 degrees a frame and reaches the limit of -3 after 20
    // frames. Tiny rates are ignored, so that a still device does not drift.
    const float step = std::abs(turn) < kMinTurnRate ? 0 : -turn * _gyroAssistancePower * Time::Delta() * 60;
    // Limits the sum, not the step, so turning back takes effect at once.
    sum = Clamp(sum + step, limits.x, limits.y);
  };
  add(_gyroAimingAssistanceOffsetSummary.x, rate.x, _xGyroClamp);
  add(_gyroAimingAssistanceOffsetSummary.y, rate.y, _yGyroClamp);
}

// Lists the fields that the template sets. The state kept between frames is left out, and a new
// template field must be added here as well.
ENGINE_DESCRIBE(TopDownLocalPlayerLookController) {
  is.Base<BaseLookController>();
  is.Fields<&Look::_cameraLookTarget, &Look::_mainCameraContainer, &Look::_idleCameraFinalPosOffset,
            &Look::_walkCameraFinalPosOffset, &Look::_zoomCameraFinalPosOffset, &Look::_crouchIdleCameraFinalPosOffset,
            &Look::_crouchWalkCameraFinalPosOffset>();
  is.Fields<&Look::_camLookTargetYStand, &Look::_camLookTargetYCrouch, &Look::_camLookTargetYSlideTop,
            &Look::_camLookTargetYSlideBottom, &Look::_camLookTargetXOffset, &Look::_camLookTargetZOffset,
            &Look::_camLookTargetPushBackOffsetAlongHitNormal, &Look::_defaultCamLocalOffset,
            &Look::_camLocalXOffsetAlongCamRightDir, &Look::_camLocalXOffsetAlongCamRightDirLerpPower,
            &Look::_camLocalOffsetOnApproachToObstacle>();
  is.Fields<&Look::_camRotSens, &Look::_camPosZInLerpPower, &Look::_camPosZOutLerpPower,
            &Look::_pushCamToMaxDistLerpPowerBackward, &Look::_pushCamToMaxDistLerpPowerForward,
            &Look::_defaultMainCameraContainerRot, &Look::_gyroAssistancePower, &Look::_xGyroClamp, &Look::_yGyroClamp,
            &Look::_layerMaskForCameraCast, &Look::_cameraRadius, &Look::_opticsTarget, &Look::_opticsOffset,
            &Look::_shootingReferencePoint, &Look::_shootingOrigin, &Look::_shootingOriginAdditionalDistance>();
}
