#include "game/battle/views/body/WeaponProceduralAnimationController.h"

#include "engine/base/Log.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/flow/data/AnimationDataManager.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LookLayer.h"
#include "game/animation/flow/poses/PoseStateMachineLayer.h"
#include "game/animation/flow/poses/RetargetingLayer.h"
#include "game/animation/pose/PlayerMoveAnimationDataManager.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/animation/weapon/Holds.h"
#include "game/animation/weapon/WeaponPoses.h"
#include "game/battle/config/Settings.h"
#include "game/core/config/Configuration.h"

using namespace engine;

namespace {

namespace PoseKey {
const AnimatorName Get = "Get", Idle = "Idle", Away = "Away", Reload = "Reload", Shot = "Shot", Bolt = "Bolt",
                   Move = "Move";
}  // namespace PoseKey

namespace PoseParameter {
using Key = const StateMachineHandle::ParameterKey;
Key ChangeWeapon = "ChangeWeapon", Reload = "Reload", Bolt = "Bolt";
Key IsAim = "IsAim", Shot = "Shot", IsMove = "IsMove", Ready = "Ready";
Key DirrX = "DirrX", DirrY = "DirrY", Bend = "Bend", Stride = "Stride";
}  // namespace PoseParameter

}  // namespace

void WeaponProceduralAnimationController::OnEnable() {
  _flowCore = GetComponent<AnimationFlowCore>();
  _lcmLayer = _flowCore->GetFlowLayer<LCMLayer>();
  _lookLayer = _flowCore->GetFlowLayer<LookLayer>();
  _animatorLayer = _flowCore->GetFlowLayer<AnimatorLayer>();
  _gripLayer = _flowCore->GetFlowLayer<GripLayer>();
  _poseStateMachineLayer = _flowCore->GetFlowLayer<PoseStateMachineLayer>();
  _retargetingLayer = _flowCore->GetFlowLayer<RetargetingLayer>();
  if (_poseStateMachineLayer) {
    _poseStateMachineLayer->OnStateUpdateEvent.Add(this, &WeaponProceduralAnimationController::OnStateUpdate);
  }
}

void WeaponProceduralAnimationController::OnDisable() {
  if (_poseStateMachineLayer) _poseStateMachineLayer->OnStateUpdateEvent.RemoveReceiver(*this);
}

void WeaponProceduralAnimationController::Spawn() {
  GetComponent<AnimationFlowCore>()->SetEnabled(true);
}

void WeaponProceduralAnimationController::Kill() {
  GetComponent<AnimationFlowCore>()->SetEnabled(false);
}

// --- The held item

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
  PoseStateMachineController* const machine =
      found != machines.end() ? found->second.Get() : WeaponPoses::MachineOf(systemName);
  if (!machine) {
    return Log::Error(
        "[WeaponProceduralAnimationController.SetWeaponPoseStateMachine] Pose state mechine with name {0} does not "
        "exist",
        systemName);
  }
  _poseStateMachineLayer->SetController(machine);
  _poseStateMachineLayer->SetStateModifier(0, PoseKey::Move,
                                           PlayerMoveAnimationDataManager::Instance().GetMoveAnimationData(systemName));
}

void WeaponProceduralAnimationController::SetWeaponBendLookOffsetData(const std::string& systemName) {
  constexpr const char* kLogPrefix = "[WeaponProceduralAnimationController.SetWeaponBendLookOffsetData]";
  if (!_lookLayer) return Log::Error("{0} look animation layer is missing or not added yet", kLogPrefix);
  AnimationData* const data =
      AnimationDataManager::Instance().GetAnimationData(systemName, CCItemType::WEAPON, Holds::Of(systemName).style);
  if (!data) return Log::Error("{0} any bend offset animation data is not exist sn={1}", kLogPrefix, systemName);
  _lookLayer->SetBendAnimationOffsetData(data);
  if (_retargetingLayer) _retargetingLayer->SetAnimationData(data);
}

// --- Actions

bool WeaponProceduralAnimationController::IsUpdateStateMachineLayer() const {
  return _poseStateMachineLayer && _poseStateMachineLayer->IsUpdateStateMachine;
}

void WeaponProceduralAnimationController::SetUpdateStateMachineLayer(bool isUpdated) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->IsUpdateStateMachine = isUpdated;
}

void WeaponProceduralAnimationController::GetWeapon(float duration) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->ActivateState(0, PoseKey::Get, duration);
}

void WeaponProceduralAnimationController::ShowWeapon(float duration) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->ForceStateDuration(0, PoseKey::Get, duration);
}

void WeaponProceduralAnimationController::HideWeapon(float duration) {
  Begin(PoseKey::Away, duration, PoseParameter::ChangeWeapon);
}

// Starts the reload pose from its beginning. For this, the weapon must first return to its idle pose. Otherwise the
// hands would jump back, because OnStateUpdate gives their clip the time of the weapon's pose.
void WeaponProceduralAnimationController::Reload(float duration) {
  if (_poseStateMachineLayer) _poseStateMachineLayer->ActivateState(0, PoseKey::Idle, 0);
  Begin(PoseKey::Reload, duration, PoseParameter::Reload);
}

void WeaponProceduralAnimationController::Bolt(float duration) {
  Begin(PoseKey::Bolt, duration, PoseParameter::Bolt);
}

void WeaponProceduralAnimationController::Shot(float duration, bool isNeedBolt) {
  if (!_poseStateMachineLayer) return;
  // The bolt takes the same fraction of the time as in the hands' clips, because OnStateUpdate synchronises the hands
  // with the bolt pose.
  const float ownShare = _animatorLayer ? _animatorLayer->GetFloat(PlayerAnimatorKey::BoltToShotRatio) : 0;
  const float bolt = !isNeedBolt ? 0 : (ownShare > 0 ? ownShare : 0.75f) * duration;
  _poseStateMachineLayer->ActivateState(0, PoseKey::Shot, duration - bolt);
  if (isNeedBolt) Bolt(bolt);
}

void WeaponProceduralAnimationController::Begin(AnimatorName state, float duration,
                                                StateMachineHandle::ParameterKey trigger) {
  if (!_poseStateMachineLayer) return;
  _poseStateMachineLayer->ForceStateDuration(0, state, duration);
  _poseStateMachineLayer->SetTrigger(trigger);
}

// Synchronises the hands with the weapon's poses. Sets only the time, because restarting the state would interrupt its
// transition.
void WeaponProceduralAnimationController::OnStateUpdate(const PoseStateInfo& info) {
  const AnimatorName state = info.stateID;
  if (!_animatorLayer || (state != PoseKey::Reload && state != PoseKey::Bolt)) return;
  _animatorLayer->SetStateTime(state, PlayerAnimatorKey::kUpperLayer, info.normalizedTime);
}

// --- Stance

// Switches only the weapon's poses to aiming. ThirdLookWeaponAnimatorV2 switches the other layers. If both did, the
// weapon would be level for one frame whenever a fighter who looks up or down stops aiming.
void WeaponProceduralAnimationController::SetAim(bool isAiming) {
  if (!_poseStateMachineLayer) return;
  _poseStateMachineLayer->SetBool(PoseParameter::IsAim, isAiming);
  _poseStateMachineLayer->SetBool(PoseParameter::Shot, isAiming);
}

void WeaponProceduralAnimationController::SetLCMReady(bool isReady) {
  if (_lcmLayer) _lcmLayer->SetReadyState(isReady);
  if (_poseStateMachineLayer) _poseStateMachineLayer->SetBool(PoseParameter::Ready, isReady);
}

void WeaponProceduralAnimationController::SetGroundedState(bool isGrounded) {
  if (_lcmLayer) _lcmLayer->SetGroundedState(isGrounded);
}

void WeaponProceduralAnimationController::SetCrouchState(bool isCrouching) {
  if (_lcmLayer) _lcmLayer->SetCrouchState(isCrouching);
}

void WeaponProceduralAnimationController::SetMoveState(bool isMoving, float directionX, float directionY) {
  if (!_poseStateMachineLayer || !_poseStateMachineLayer->controller()) return;
  _poseStateMachineLayer->SetFloat(PoseParameter::DirrX, directionX);
  _poseStateMachineLayer->SetFloat(PoseParameter::DirrY, directionY);
  _poseStateMachineLayer->SetBool(PoseParameter::IsMove, isMoving);
  if (_lcmLayer) _poseStateMachineLayer->SetFloat(PoseParameter::Stride, _lcmLayer->moveNormalizedTime);
}

// --- Pitch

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
  if (_poseStateMachineLayer) _poseStateMachineLayer->SetFloat(PoseParameter::Bend, bend);
}

ENGINE_DESCRIBE(WeaponProceduralAnimationController) {}
