#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/animation/rig/TransformVersion.h"
#include "game/animation/states/Vector3AnimationCurve.h"

class BaseWeaponViewController;
class FootstepAudioPlayer;

ENGINE_ENUM(WeaponAnimationType, int32_t, None, Idle, Walk, Run);

// The effects of walking on camera and weapon: eye height, the dip after landing, the bob of both, the weapon's lag
// behind the view, and the sound of each step. Fields named "Lerp" are smoothing factors: the fraction of the remaining
// distance that is covered in 1/60 s.
class CameraWalkController : public engine::Component {
 public:
  static constexpr float JumpHeightLimit = 1.5f;

  // The fighter's movement in this frame.
  struct Motion {
    bool isMoving = false, isRunning = false, isCrouching = false;
    bool isInAir = false;  // whether the body that the player sees is in the air
    bool isZoomed = false;
    float cameraEffectMultiplier = 1;  // scales the weapon's bob and lag
    std::string_view colliderTag;      // tag of the ground
  };

  virtual void InitCurves();
  virtual void SetAimInput(bool aim);
  virtual void SetWeapon(const BaseWeaponViewController* view);
  virtual void Land(bool inAir);  // true when leaving the ground, false when landing
  virtual void UpdateController(const Motion& motion);

  WeaponAnimationType State() const { return state; }
  const engine::Quat& CameraWalkRotation() const { return _cameraWalkRotation; }
  // Pose of the weapon's container.
  const engine::Vec3& CurrentPosition() const { return currentPosition; }
  const engine::Quat& CurrentRotation() const { return currentRotation; }

  static void Describe(engine::ClassBuilder<CameraWalkController>& is);

 protected:
  void InitSteps();
  void UpdateAnimationState(const Motion& motion);
  void UpdateRotation(const Motion& motion);  // rotates the view with the steps
  void MatchRunAnimation();                   // adapts the camera's bob to the weapon's run animation
  void PlayLandingSteps();

 private:
  void SetState(WeaponAnimationType newState);
  void UpdateCameraHeight(const Motion& motion);
  void UpdateSway(float multiplier);
  void UpdateWeaponCamera(float multiplier);
  void UpdateMainCamera(const Motion& motion);
  engine::Vec3 NextBob(Vector3AnimationCurve& walk, Vector3AnimationCurve& run, const Motion& motion) const;
  void Step(bool leftLeg);
  engine::Routine PlaySecondLandingStep();

  // Offsets in metres and degrees. A walk curve lasts two steps, an idle curve one breath.
  Vector3AnimationCurve IdlePositionCurve, IdleRotationCurve, WalkPositionCurve, WalkRotationCurve;
  Vector3AnimationCurve CameraWalkPositionCurve, CameraWalkRotationCurve, CameraRunPositionCurve,
      CameraRunRotationCurve;
  float CroachHeight = 1.3f, CroachWalkHeight = 1.4f, NormalHeight = 1.7f, CameraHeightLerp = 0.3f;
  float LandingDipShare = 1;  // depth of the view's dip, relative to the height of the fall
  float CurveLerp = 0.2f, PositionLerp = 0.3f, RotationLerp = 0.3f;
  float RotationAmount = 0.5f, PositionAmount = 0.5f;
  float ShiftPositionRotationAmount = -250;  // degrees by which the weapon rolls per metre that it lags sideways
  // How far this roll also moves the weapon: metres per degree.
  engine::Vec3 ShiftPositionRotationCompensationAmount{0.027f, -0.002f, 0};
  float CameraShiftLimit = 0.25f, CameraRotationLimit = 5;
  engine::Ref<engine::SceneObject> referenceTransform;  // the weapon lags behind this object
  engine::Ref<engine::SceneObject> targetTransform;     // the weapon's pose at rest
  engine::Ref<engine::SceneObject> cameraTransform;     // receives the eye height and the bob
  engine::Ref<FootstepAudioPlayer> _footstepAudioPlayer;

  WeaponAnimationType state = WeaponAnimationType::None;
  float jumpLastMaxHeight = 0;
  engine::Vec3 cameraHeightPosition, currentPosition, difPosition;
  engine::Quat _cameraWalkRotation, currentRotation, difRotation;
  TransformVersion _originReferenceLocalTransform, _lastTransform;
  engine::Ref<engine::SceneObject> weaponCameraEffector;
  std::string _colliderTag;
};

// For the camera over the shoulder. TopDownLocalPlayerLookController sets its position, so the steps only rotate the
// view.
class TopDownLocalPlayerCameraWalkController : public CameraWalkController {
 public:
  void InitCurves() override { InitSteps(); }
  void SetAimInput(bool) override {}
  void SetWeapon(const BaseWeaponViewController*) override { MatchRunAnimation(); }
  void Land(bool inAir) override;
  void UpdateController(const Motion& motion) override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerCameraWalkController>& is);
};
