/*
 * Connects a list of layers to an animator and gives them one shared rig. DeployLayers builds the
 * rig, initializes the layers and only then registers this component as a pose layer; from there
 * Process hands the pose and the rig through the layers in list order, so each one sees what the
 * earlier ones left. DisposeLayers undoes the registration, and both may be called repeatedly.
 */
#include "game/animation/flow/AnimationFlowCore.h"

using namespace engine;

// Compares the exact dynamic type, so a derived layer is not found; this is what makes the
// static_cast in GetFlowLayer valid.
BaseAnimationFlowLayer* AnimationFlowCore::FindLayer(const std::type_info& type) const {
  for (const Ref<BaseAnimationFlowLayer>& entry : animationFlowLayers) {
    BaseAnimationFlowLayer* const layer = entry.Get();
    if (layer && typeid(*layer) == type) return layer;
  }
  return nullptr;
}

void AnimationFlowCore::SetOpticsTransform(SceneObject* optics) {
  if (optics && _animator) _streamRig.opticsHandle = _animator->GetPose().Add(*optics);
}

void AnimationFlowCore::DeployLayers() {
  // The exchange stands last, so a call without layers or an animator does not count as deployed
  // and can be repeated later.
  if (animationFlowLayers.empty() || !_animator || std::exchange(_isDeployed, true)) return;
  Pose& pose = _animator->GetPose();
  InitStreamData(pose);
  for (const auto& layer : animationFlowLayers) {
    if (layer) layer->OnInitialize(pose, _streamRig);
  }
  _animator->AddLayer(this);
}

void AnimationFlowCore::InitStreamData(Pose& pose) {
  using enum SceletonBoneID;
  if (sceletonData.sceletonBones.empty()) sceletonData = FlowCharacterSceletonData::Of(_animator->Owner());
  FlowRigStreamData rig(pose, sceletonData, lookEffectorSettings);
  rig.rightArm = rig.BindLimb(pose, RightUpperArm, rightIKSettings);
  rig.leftArm = rig.BindLimb(pose, LeftUpperArm, leftIKSettings);
  rig.rightLeg = rig.BindLimb(pose, RightUpperLeg, rightLegIKSettings);
  rig.leftLeg = rig.BindLimb(pose, LeftUpperLeg, leftLegIKSettings);
  // The rig is built anew, so optics set before deployment must be carried over or the assignment
  // below would lose them.
  rig.opticsHandle = _streamRig.opticsHandle;
  _streamRig = rig;
}

void AnimationFlowCore::DisposeLayers() {
  if (!std::exchange(_isDeployed, false)) return;
  if (_animator) _animator->RemoveLayer(this);
  for (const auto& layer : animationFlowLayers) {
    if (layer) layer->DisableLayer();
  }
}

void AnimationFlowCore::OnDisable() {
  if (_isDisposeOnDisable) DisposeLayers();
}

void AnimationFlowCore::OnFrame() {
  if (!IsLateUpdate) UpdateLayerQueue();
}

void AnimationFlowCore::OnLateFrame() {
  if (IsLateUpdate) UpdateLayerQueue();
}

void AnimationFlowCore::UpdateLayerQueue() {
  for (const auto& layer : animationFlowLayers) {
    // The flag is tested for each layer because an event raised by one may dispose them all; the
    // rest are then skipped.
    if (layer && _isDeployed) layer->UpdateLayerQueued();
  }
}

void AnimationFlowCore::Advance(float deltaSeconds) {
  for (const auto& layer : animationFlowLayers) {
    // Layers run on the animator's time: at speed 0.5 a frame of 0.02 s counts as 0.01 s.
    if (layer) layer->Advance(deltaSeconds * _animator->speed);
  }
}

void AnimationFlowCore::Process(Pose& pose, float deltaSeconds) {
  OnPoseBegun(pose);
  // Arm offsets start from zero in each pose, so those of the last pose do not add up.
  _streamRig.rightArm.offsets = _streamRig.leftArm.offsets = {};
  for (const auto& layer : animationFlowLayers) {
    if (layer) layer->Process(pose, _streamRig, deltaSeconds * _animator->speed);
  }
}

ENGINE_DESCRIBE(BaseAnimationFlowLayer) {
  is.Fields<&BaseAnimationFlowLayer::weight>();
}

ENGINE_DESCRIBE(AnimationFlowCore) {
  using Self = AnimationFlowCore;
  is.Fields<&Self::animationFlowLayers, &Self::_animator, &Self::rightIKSettings, &Self::leftIKSettings,
            &Self::rightLegIKSettings, &Self::leftLegIKSettings, &Self::lookEffectorSettings, &Self::sceletonData,
            &Self::IsLateUpdate, &Self::_isDisposeOnDisable>();
}
