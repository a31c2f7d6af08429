#pragma once

#include <string>

#include "engine/animation/AnimatorInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/StateMachineHandle.h"

class AnimationFlowCore;
class AnimatorLayer;
class GripLayer;
class LCMLayer;
class LookLayer;
class PoseStateMachineLayer;
class RetargetingLayer;
struct PoseStateInfo;

// Controls all animation layers that adapt a fighter's pose to the weapon. A body may lack any of the layers; calls
// that concern a missing layer do nothing. Durations are in seconds.
class WeaponProceduralAnimationController : public engine::Component {
 public:
  // The layers are active between Spawn and Kill.
  void Spawn();
  void Kill();
  void Hide() { Kill(); }

  // --- The held item
  // Calls the two functions below, and puts the left hand on the grip of `weapon`. If `weapon` is null, the left hand
  // stays where the animation puts it.
  void SetWeapon(const std::string& systemName, engine::SceneObject* weapon);
  void SetWeaponPoseStateMachine(const std::string& systemName);
  void SetWeaponBendLookOffsetData(const std::string& systemName);
  AnimatorLayer* animatorLayer() const { return _animatorLayer.Get(); }

  // --- Actions
  bool IsUpdateStateMachineLayer() const;
  void SetUpdateStateMachineLayer(bool isUpdated);
  void GetWeapon(float duration);   // starts to raise the weapon
  void ShowWeapon(float duration);  // sets how long it will take to raise the next weapon
  void HideWeapon(float duration);
  void Reload(float duration);
  void Shot(float duration, bool isNeedBolt);  // `duration` includes the bolt
  void Bolt(float duration);

  // --- Stance
  void SetAim(bool isAiming);  // only for the weapon's poses; ThirdLookWeaponAnimatorV2 sets the other layers
  void SetLCMReady(bool isReady);
  void SetGroundedState(bool isGrounded);
  void SetCrouchState(bool isCrouching);
  void SetMoveState(bool isMoving, float directionX, float directionY);

  // --- Pitch of the upper body: in degrees, where down is positive, or normalised, where 0 is up and 1 is down
  float BendAngle() const;
  void SetBendAngle(float degrees);
  float BendNormalizedAngle() const;
  void SetBendNormalizedAngle(float bend);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<WeaponProceduralAnimationController>& is);

 private:
  void OnStateUpdate(const PoseStateInfo& state);
  void Begin(engine::AnimatorName state, float duration, StateMachineHandle::ParameterKey trigger);

  engine::Ref<AnimationFlowCore> _flowCore;
  engine::Ref<PoseStateMachineLayer> _poseStateMachineLayer;
  engine::Ref<LCMLayer> _lcmLayer;
  engine::Ref<LookLayer> _lookLayer;
  engine::Ref<AnimatorLayer> _animatorLayer;
  engine::Ref<GripLayer> _gripLayer;
  engine::Ref<RetargetingLayer> _retargetingLayer;
};
