#include "game/battle/views/body/WeaponProceduralAnimationController.h"

#include "engine/base/Log.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/flow/data/AnimationDataManager.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LookLayer.h"
#include "game/animation/pose/IPoseStateMachineLayer.h"
#include "game/animation/pose/PoseStateMachineController.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/battle/config/Settings.h"
#include "game/core/config/Configuration.h"

using namespace engine;

namespace {

namespace PoseKey {
const AnimatorName Get = "Get", Away = "Away", Reload = "Reload", Shot = "Shot", Bolt = "Bolt";
const AnimatorName ChangeWeapon = "ChangeWeapon", IsAim = "IsAim", IsMove = "IsMove";
const AnimatorName DirrX = "DirrX", DirrY = "DirrY", Bend = "Bend";
}  // namespace PoseKey

}  // namespace

void WeaponProceduralAnimationController::OnEnable() {
  _flowCore = GetComponent<AnimationFlowCore>();
  _lcmLayer = _flowCore->GetFlowLayer<LCMLayer>();
  _lookLayer = _flowCore->GetFlowLayer<LookLayer>();
  _animatorLayer = _flowCore->GetFlowLayer<AnimatorLayer>();
  _gripLayer = _flowCore->GetFlowLayer<GripLayer>();
  _poseStateMachineLayer = GetComponent<IPoseStateMachineLayer>();
  if (_poseStateMachineLayer) {
    _poseStateMachineLayer->OnStateUpdate.Add(this, &WeaponProceduralAnimationController::OnStateUpdate);
  }
}

void WeaponProceduralAnimationController::OnDisable() {
  if (_poseStateMachineLayer) _poseStateMachineLayer->OnStateUpdate.RemoveReceiver(*this);
}

void WeaponProceduralAnimationController::Spawn() {
  GetComponent<AnimationFlowCore>()->SetEnabled(true);
}

void WeaponProceduralAnimationController::Kill() {
  GetComponent<AnimationFlowCore>()->SetEnabled(false);
}

// --- what he holds

void WeaponProceduralAnimationController::SetWeapon(const std::string& systemName, SceneObject* weapon) {
  SetWeaponPoseStateMachine(systemName);
  SetWeaponBendLookOffsetData(systemName);
  if (_gripLayer) _gripLayer->SetWeapon(weapon);
  if (!_animatorLayer || !Configuration::EnableThirdLookWeaponModelAnimation) return;
  const ObjectBindingSampler* const sampler = weapon ? weapon->GetComponent<ObjectBindingSampler>() : nullptr;
  sampler ? _animatorLayer->BindAnimationSampler(*sampler) : _animatorLayer->ClearSampler();
}

void WeaponProceduralAnimationController::SetWeaponPoseStateMachine(const std::string& systemName) {
  if (!_poseStateMachineLayer) return;
  const auto& machines = Settings::Instance().WeaponPoseStateMachines;
  const auto found = machines.find(StringHash(systemName));
  if (found == machines.end() || !found->second) {
    return Log::Error(
        "[WeaponProceduralAnimationController.SetWeaponPoseStateMachine] Pose state mechine with name {0} does not "
        "exist",
        systemName);
  }
  _poseStateMachineLayer->SetController(*found->second);
}

void WeaponProceduralAnimationController::SetWeaponBendLookOffsetData(const std::string& systemName) {
  constexpr const char* kWhere = "[WeaponProceduralAnimationController.SetWeaponBendLookOffsetData]";
  if (!_lookLayer) return Log::Error("{0} look animation layer is missing or not added yet", kWhere);
  AnimationData* const data = AnimationDataManager::Instance().GetAnimationData(systemName, CCItemType::WEAPON);
  if (!data) return Log::Error("{0} any bend offset animation data is not exist sn={1}", kWhere, systemName);
  _lookLayer->SetBendAnimationOffsetData(data);
}

// --- what he does with it

bool WeaponProceduralAnimationController::IsUpdateStateMachineLayer() const {
  return _poseStateMachineLayer && _poseStateMachineLayer->IsUpdateStateMachine;
}

void WeaponProceduralAnimationController::SetUpdateStateMachineLayer(bool isUpdated) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->IsUpdateStateMachine = isUpdated;
}

void WeaponProceduralAnimationController::GetWeapon(float duration) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->ActivateState(PoseKey::Get, duration);
}

void WeaponProceduralAnimationController::ShowWeapon(float duration) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->ForceStateDuration(PoseKey::Get, duration);
}

void WeaponProceduralAnimationController::HideWeapon(float duration) {
  Begin(PoseKey::Away, duration, PoseKey::ChangeWeapon);
}

void WeaponProceduralAnimationController::Reload(float duration) {
  Begin(PoseKey::Reload, duration, PoseKey::Reload);
}

void WeaponProceduralAnimationController::Bolt(float duration) {
  Begin(PoseKey::Bolt, duration, PoseKey::Bolt);
}

void WeaponProceduralAnimationController::Shot(float duration, bool isNeedBolt) {
  if (!_poseStateMachineLayer) return;
  const float bolt = isNeedBolt ? 0.75f * duration : 0;
  _poseStateMachineLayer->ActivateState(PoseKey::Shot, duration - bolt);
  if (isNeedBolt) Bolt(bolt);
}

void WeaponProceduralAnimationController::Begin(AnimatorName state, float duration, AnimatorName trigger) {
  if (!_poseStateMachineLayer) return;
  _poseStateMachineLayer->ForceStateDuration(state, duration);
  _poseStateMachineLayer->SetTrigger(trigger);
}

// The hands keep time with the weapon's poses. Only the time is set: playing the state anew would break its fade.
void WeaponProceduralAnimationController::OnStateUpdate(AnimatorName state, float normalizedTime) {
  if (!_animatorLayer || (state != PoseKey::Reload && state != PoseKey::Bolt)) return;
  _animatorLayer->SetStateTime(state, PlayerAnimatorKey::kUpperLayer, normalizedTime);
}

// --- how he stands

void WeaponProceduralAnimationController::SetAim(bool isAiming) {
  if (_poseStateMachineLayer) {
    _poseStateMachineLayer->SetBool(PoseKey::IsAim, isAiming);
    _poseStateMachineLayer->SetBool(PoseKey::Shot, isAiming);
  }
  if (_lookLayer) _lookLayer->SetAimState(isAiming);
  if (_lcmLayer) _lcmLayer->IsAim = isAiming;
}

void WeaponProceduralAnimationController::SetLCMReady(bool isReady) {
  if (_lcmLayer) _lcmLayer->SetReadyState(isReady);
}

void WeaponProceduralAnimationController::SetGroundedState(bool isGrounded) {
  if (_lcmLayer) _lcmLayer->SetGroundedState(isGrounded);
}

void WeaponProceduralAnimationController::SetCrouchState(bool isCrouching) {
  if (_lcmLayer) _lcmLayer->SetCrouchState(isCrouching);
}

void WeaponProceduralAnimationController::SetMoveState(bool isMoving, float directionX, float directionY) {
  if (!_poseStateMachineLayer || !_poseStateMachineLayer->Controller()) return;
  _poseStateMachineLayer->SetFloat(PoseKey::DirrX, directionX);
  _poseStateMachineLayer->SetFloat(PoseKey::DirrY, directionY);
  _poseStateMachineLayer->SetBool(PoseKey::IsMove, isMoving);
}

// --- how he bends

float WeaponProceduralAnimationController::BendAngle() const {
  return _flowCore->UpDownRotation();
}

void WeaponProceduralAnimationController::SetBendAngle(float degrees) {
  _flowCore->SetUpDownRotation(degrees);
}

float WeaponProceduralAnimationController::BendNormalizedAngle() const {
  return (DeltaAngle(0, BendAngle()) + 90) / 180;
}

void WeaponProceduralAnimationController::SetBendNormalizedAngle(float bend) {
  SetBendAngle(bend * 180 - 90);
  if (_poseStateMachineLayer) _poseStateMachineLayer->SetFloat(PoseKey::Bend, bend);
}

ENGINE_DESCRIBE(WeaponProceduralAnimationController) {}
