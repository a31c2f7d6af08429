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

// The one door to the layers that fit a fighter's pose to his weapon. A body may lack any of them; what concerns it
// then does nothing. Durations are seconds.
class WeaponProceduralAnimationController : public engine::Component {
 public:
  // The layers work while he lives.
  void Spawn();
  void Kill();
  void Hide() { Kill(); }

  // --- what he holds
  // Both of the following, and his left hand goes to this model's grip. Without a model it stays where the clips put
  // it.
  void SetWeapon(const std::string& systemName, engine::SceneObject* weapon);
  void SetWeaponPoseStateMachine(const std::string& systemName);
  void SetWeaponBendLookOffsetData(const std::string& systemName);
  AnimatorLayer* animatorLayer() const { return _animatorLayer.Get(); }

  // --- what he does with it
  bool IsUpdateStateMachineLayer() const;
  void SetUpdateStateMachineLayer(bool isUpdated);
  void GetWeapon(float duration);   // takes it up
  void ShowWeapon(float duration);  // says how long the next taking up lasts
  void HideWeapon(float duration);
  void Reload(float duration);
  void Shot(float duration, bool isNeedBolt);  // with the bolt
  void Bolt(float duration);

  // --- how he stands
  void SetAim(bool isAiming);
  void SetLCMReady(bool isReady);
  void SetGroundedState(bool isGrounded);
  void SetCrouchState(bool isCrouching);
  void SetMoveState(bool isMoving, float directionX, float directionY);

  // --- how he bends: in degrees, down is positive; or from 0 straight up to 1 straight down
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
