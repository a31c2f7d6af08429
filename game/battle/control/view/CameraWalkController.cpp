/*
 * Moves the first-person view and the weapon in time with the fighter's steps. UpdateController
 * first picks idle, walk or run, which restarts the matching curves, then eases the eye height,
 * the weapon's sway and the camera's bob towards new targets. The camera's position curves also
 * trigger the step sounds, so sound and picture share one clock. InitCurves must run before the
 * first update because it stores the pose around which the weapon sways.
 */
#include "game/battle/control/view/CameraWalkController.h"

#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/views/items/WeaponViewController.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

void CameraWalkController::InitCurves() {
  cameraHeightPosition = {0, NormalHeight, 0};
  _lastTransform = TransformVersion(*referenceTransform);
  InitSteps();
}

// The target must be in its rest pose now, since later updates add their offsets to the pose that
// is stored here.
void CameraWalkController::InitSteps() {
  _originReferenceLocalTransform = {targetTransform->LocalPosition(), targetTransform->LocalRotation()};
  currentPosition = _originReferenceLocalTransform.position;
  currentRotation = _originReferenceLocalTransform.rotation;
  // One cycle of a position curve is two steps. Walking plays the left step at the half and the
  // right one at the end; running does the reverse.
  CameraWalkPositionCurve.OnLoop = CameraRunPositionCurve.OnHalfLoop = {this, [this] { Step(false); }};
  CameraWalkPositionCurve.OnHalfLoop = CameraRunPositionCurve.OnLoop = {this, [this] { Step(true); }};
}

void CameraWalkController::SetAimInput(bool aim) {
  if (!aim) return;
  // Aiming starts without any lag in position: the next sway is measured from the current pose.
  // The lag in rotation is kept and fades by itself.
  _lastTransform = TransformVersion(*referenceTransform);
  difPosition = {};
}

void CameraWalkController::SetWeapon(const BaseWeaponViewController* view) {
  const auto* const firstLook = dynamic_cast<const WeaponViewController*>(view);
  if (!firstLook) return;
  weaponCameraEffector = firstLook->cameraOffsetTransform;
  if (firstLook->GetAnimationLenght("Move") != 0) MatchRunAnimation();
}

void CameraWalkController::MatchRunAnimation() {
  // Both curves need the same speed, or the tilt would drift away from the bob.
  CameraRunPositionCurve.CurveSpeed = CameraRunRotationCurve.CurveSpeed = 1.7f;
}

// --- Steps

void CameraWalkController::Step(bool leftLeg) {
  if (_footstepAudioPlayer) _footstepAudioPlayer->PlayClip(_colliderTag, leftLeg);
}

void CameraWalkController::Land(bool inAir) {
  const float height = Owner().Position().y;
  // Take-off only stores the height. While the fighter is in the air, UpdateAnimationState raises
  // it to the highest point reached, from which the fall is measured.
  if (inAir) {
    jumpLastMaxHeight = height;
    return;
  }
  // With a limit of 1 and a share of 0.2, a fall from 5 to 2 lowers the view by 0.2, not 0.6.
  // Landing above the stored height gives no dip. UpdateCameraHeight then eases the view back up.
  cameraHeightPosition.y -= Clamp(jumpLastMaxHeight - height, 0.0f, JumpHeightLimit) * LandingDipShare;
  PlayLandingSteps();
}

void CameraWalkController::PlayLandingSteps() {
  Step(false);
  // If the owner is inactive, only the first of the two steps is played.
  if (Owner().IsActive()) StartRoutine(PlaySecondLandingStep());
}

Routine CameraWalkController::PlaySecondLandingStep() {
  co_await WaitSeconds(0.1f);
  Step(true);
}

// --- Updates

void CameraWalkController::UpdateController(const Motion& motion) {
  _colliderTag = motion.colliderTag;
  // UpdateSway divides by the frame's duration, so nothing below may run while time stands still.
  if (Time::Delta() <= 0) return;
  // The order matters: a change of state restarts the curves before they are read, and the eye
  // height is ready before the main camera adds it to the bob.
  UpdateAnimationState(motion);
  UpdateCameraHeight(motion);
  UpdateWeaponCamera(motion.cameraEffectMultiplier);
  UpdateMainCamera(motion);
}

void CameraWalkController::UpdateAnimationState(const Motion& motion) {
  using enum WeaponAnimationType;
  // A fighter in the air counts as idle, which stops the step curves and with them the step
  // sounds.
  SetState(!motion.isMoving || motion.isInAir ? Idle : motion.isRunning ? Run : Walk);
  if (motion.isInAir) jumpLastMaxHeight = std::max(jumpLastMaxHeight, Owner().Position().y);
}

void CameraWalkController::SetState(WeaponAnimationType newState) {
  // Restarts the curves only on a change; a reset in each frame would hold them at their
  // beginning.
  if (std::exchange(state, newState) == newState) return;
  const auto reset = [](auto&... curves) { (curves.Reset(), ...); };
  if (state == WeaponAnimationType::Idle) {
    reset(IdlePositionCurve, IdleRotationCurve);
  } else if (state == WeaponAnimationType::Walk) {
    reset(WalkPositionCurve, WalkRotationCurve, CameraWalkPositionCurve, CameraWalkRotationCurve);
    WalkPositionCurve.CurveSpeed = Configuration::CameraWeaponWalkShakeSpeed;
  } else {
    reset(CameraRunPositionCurve, CameraRunRotationCurve);
    // The weapon uses its walk curves for running too, only at another speed. They are not reset
    // here, so going from walk to run continues the swing without a jump.
    WalkPositionCurve.CurveSpeed = Configuration::CameraWeaponRunShakeSpeed;
  }
}

void CameraWalkController::UpdateCameraHeight(const Motion& motion) {
  const float height = !motion.isCrouching ? NormalHeight : motion.isMoving ? CroachWalkHeight : CroachHeight;
  cameraHeightPosition = Lerp(cameraHeightPosition, {0, height, 0}, SmoothingFactor(CameraHeightLerp));
}

// Lets the weapon lag behind the view, by the distance and angle that the view covers in 1/60 s at its current speed.
void CameraWalkController::UpdateSway(float multiplier) {
  const TransformVersion now(*referenceTransform), before = std::exchange(_lastTransform, now);
  // Makes the lag independent of the frame rate. At 30 frames per second the factor is 0.5, so a
  // move of 0.1 in one frame counts as 0.05.
  const float perSixtieth = 1 / (Time::Delta() * 60);
  // Ignore a sudden change of position, for example by a spawn.
  const Vec3 moved = Distance(before.position, now.position) < 2
                         ? now.InverseTransformVector(before.position - now.position) * perSixtieth
                         : Vec3();
  // The movement was taken from the new position back to the old one, so the weapon is pushed
  // against the direction of travel.
  difPosition = Lerp(difPosition, moved * multiplier * PositionAmount, SmoothingFactor(PositionLerp));
  difPosition = ClampLength(difPosition, CameraShiftLimit);

  const Vec3 from = now.eulerRotation(), to = before.eulerRotation();
  // DeltaAngle takes the short way round: a turn from 359 to 1 degrees gives -2 instead of 358.
  const Vec3 turned = Vec3{DeltaAngle(from.x, to.x), DeltaAngle(from.y, to.y), DeltaAngle(from.z, to.z)} * perSixtieth;
  const Quat lag = Quat::Euler(ClampLength(turned, CameraRotationLimit));
  difRotation = Lerp(difRotation, Lerp(Quat(), lag, multiplier * RotationAmount), SmoothingFactor(RotationLerp));
}

void CameraWalkController::UpdateWeaponCamera(float multiplier) {
  // This one setting switches off the sway and the running shake as well.
  if (Configuration::CameraWeaponWalkShake <= 0) return;
  UpdateSway(multiplier);
  // Needs the sideways lag that UpdateSway has just computed. A lag of 0.02 with an amount of 100
  // rolls the weapon by 2 degrees.
  const float roll = ShiftPositionRotationAmount * difPosition.x;

  const bool isIdle = state == WeaponAnimationType::Idle;
  const float shake =
      state == WeaponAnimationType::Run ? Configuration::CameraWeaponRunShake : Configuration::CameraWeaponWalkShake;
  Vec3 shift, turn;
  if (shake > 0) {
    shift = (isIdle ? IdlePositionCurve : WalkPositionCurve).ProcessCurve() * shake * multiplier;
    turn = (isIdle ? IdleRotationCurve : WalkRotationCurve).ProcessCurve() * shake * multiplier;
  }
  const TransformVersion& rest = _originReferenceLocalTransform;
  const float share = SmoothingFactor(CurveLerp);
  // The targets are rebuilt from the rest pose in each frame, so offsets do not pile up; only the
  // easing carries over.
  currentPosition = Lerp(currentPosition,
                         rest.position + difPosition + shift + ShiftPositionRotationCompensationAmount * roll, share);
  currentRotation =
      Lerp(currentRotation, rest.rotation * Quat::Euler(turn) * difRotation * Quat::Euler(0, 0, roll), share);
}

// Advances the step curve and returns the offset by which the view bobs. The curve must advance even if bobbing is
// switched off, because it also times the sounds of the steps.
Vec3 CameraWalkController::NextBob(Vector3AnimationCurve& walk, Vector3AnimationCurve& run,
                                   const Motion& motion) const {
  if (state == WeaponAnimationType::Idle) return {};
  // The factors multiply: crouching while zoomed leaves 0.5 * 0.25, an eighth of the bob. A
  // negative setting counts as 0 rather than turning the bob upside down.
  const float size =
      std::max(Configuration::CameraWalkShake, 0.0f) * (motion.isCrouching ? 0.5f : 1) * (motion.isZoomed ? 0.25f : 1);
  return (state == WeaponAnimationType::Run ? run : walk).ProcessCurve() * size;
}

void CameraWalkController::UpdateMainCamera(const Motion& motion) {
  const Vec3 shift = NextBob(CameraWalkPositionCurve, CameraRunPositionCurve, motion);
  cameraTransform->SetLocalPosition(
      Lerp(cameraTransform->LocalPosition(), shift + cameraHeightPosition, SmoothingFactor(CurveLerp)));
  UpdateRotation(motion);
  // A weapon with its own camera motion replaces the rotation that was just computed.
  // UpdateRotation still runs before it, which keeps the rotation curve advancing along with the
  // position curve.
  if (weaponCameraEffector) _cameraWalkRotation = weaponCameraEffector->LocalRotation();
}

void CameraWalkController::UpdateRotation(const Motion& motion) {
  const Vec3 turn = NextBob(CameraWalkRotationCurve, CameraRunRotationCurve, motion);
  _cameraWalkRotation = Lerp(_cameraWalkRotation, Quat::Euler(turn), SmoothingFactor(CurveLerp));
}

ENGINE_DESCRIBE(CameraWalkController) {
  using Self = CameraWalkController;
  is.Fields<&Self::IdlePositionCurve, &Self::IdleRotationCurve, &Self::WalkPositionCurve, &Self::WalkRotationCurve,
            &Self::CameraWalkPositionCurve, &Self::CameraWalkRotationCurve, &Self::CameraRunPositionCurve,
            &Self::CameraRunRotationCurve>();
  is.Fields<&Self::CroachHeight, &Self::CroachWalkHeight, &Self::NormalHeight, &Self::CameraHeightLerp,
            &Self::LandingDipShare, &Self::CurveLerp, &Self::PositionLerp, &Self::RotationLerp, &Self::RotationAmount,
            &Self::PositionAmount, &Self::ShiftPositionRotationAmount, &Self::ShiftPositionRotationCompensationAmount,
            &Self::CameraShiftLimit, &Self::CameraRotationLimit>();
  is.Fields<&Self::referenceTransform, &Self::targetTransform, &Self::cameraTransform, &Self::_footstepAudioPlayer>();
}

// --- Over the shoulder

void TopDownLocalPlayerCameraWalkController::Land(bool inAir) {
  // This view has no dip on landing, only the two step sounds.
  if (!inAir) PlayLandingSteps();
}

void TopDownLocalPlayerCameraWalkController::UpdateController(const Motion& motion) {
  if (Time::Delta() <= 0) return;
  UpdateAnimationState(motion);
  // Only the rotation curves advance here. The position curves stand still, so they trigger no
  // steps.
  UpdateRotation(motion);
}

ENGINE_DESCRIBE(TopDownLocalPlayerCameraWalkController) {
  is.Base<CameraWalkController>();
}
