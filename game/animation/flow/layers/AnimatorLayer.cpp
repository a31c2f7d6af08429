/*
 * Lets a controller pose the masked bones, hides abrupt changes behind a short blend, and then
 * aligns the rotors and limb targets with the result. Process runs these steps in that order,
 * since the targets must follow the pose that is finally shown. Play and OnCut only mark a change;
 * the next Process does the blending, from the rotations that the previous one stored. The links
 * to the held item's parts are separate: BindAnimationSampler builds them, and OnLateFrame
 * transfers their values.
 */
#include "game/animation/flow/layers/AnimatorLayer.h"

#include "engine/animation/AnimatorController.h"

using namespace engine;

namespace {

constexpr float kCutBlendSeconds = 0.17f;
// Reference values for an additive rotation of the hips: the hips' yaw in the clips, in degrees, for a straight stance
// and for a turned one. A stance counts as turned if the clip's yaw is above `kMinTurnedHipsYaw`.
constexpr float kStraightHipsYaw = 270, kTurnedHipsYaw = 300, kMinTurnedHipsYaw = 290;

}  // namespace

AnimatorLayer::AnimatorLayer() {
  using enum SceletonBoneID;
  // Hips and legs stay out of the mask and keep the incoming pose, but PostprocessHips may still
  // turn the hips.
  sceletonProcessingMask.ToggleAll();
  for (const SceletonBoneID bone :
       {Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot, LeftToes, RightToes}) {
    sceletonProcessingMask.RemoveFlag(bone);
  }
}

void AnimatorLayer::OnInitialize(Pose& pose, const FlowRigStreamData&) {
  // Prevents the first cut after this from blending out of rotations that were stored earlier.
  _hasShown = false;
  _currentHipsYawRotation = kStraightHipsYaw;
  Attach(pose, Owner());
}

void AnimatorLayer::Play(Name state, int layer, std::optional<float> normalizedTime) {
  OnCut();
  SecondController::Play(state, layer, normalizedTime);
}

void AnimatorLayer::BindAnimationSampler(const ObjectBindingSampler& sampler) {
  // Without this, links to the previous item would remain beside the new ones.
  ClearSampler();
  for (const FlowObjectSampleData& own : objectsSampleData) {
    const FlowObjectSampleData* const part =
        own.targetTransform ? sampler.FindBinding(own.targetTransform->Name()) : nullptr;
    // An object without a target, or without a counterpart of the same name in the item, is left
    // out.
    if (!part) continue;
    for (const char* field : {"localPosition", "localRotation"}) {
      if (own.enableTransformSampling)
        _objectBindings.emplace_back(own.targetTransform.Get(), part->targetTransform.Get(), field, field);
    }
    for (const FlowAnimatedBindingData& from : own.bindings) {
      // Properties are paired by path, and one that the item's part lacks is skipped.
      if (const FlowAnimatedBindingData* const to = part->FindBiningData(from.propertyPath())) {
        _objectBindings.emplace_back(from.targetComponent.Get(), to->targetComponent.Get(), from.propertyName,
                                     to->propertyName);
      }
    }
  }
}

void AnimatorLayer::OnLateFrame() {
  // The item's parts are brought up to date before the clip events go out.
  for (const RegularDataLink& link : _objectBindings) link.TransferForward();
  RaiseClipEvents();
}

void AnimatorLayer::OnCut() {
  _beforeCut = _shown;
  // Becomes 1 if a pose has been shown, otherwise 0, which means no blend. A cut during a running
  // blend starts from the blended rotations, so the pose doesn't jump.
  _cutBlendRemaining = _hasShown;
}

void AnimatorLayer::Process(Pose& pose, FlowRigStreamData& rig, float deltaSeconds) {
  PlayOnMaskedBones(pose, rig);
  BlendAfterCut(pose, rig, deltaSeconds);
  // Set after the blend, so that this rotation takes effect at once instead of fading in after a
  // cut.
  rig.SetBoneRotation(pose, SceletonBoneID::SpineRotor, spineRotorRotation);

  rig.MoveLookRotorToNeck(pose);
  rig.rightArm.SyncEffector(pose);
  rig.leftArm.SyncEffector(pose);
  for (const FlowLimb* limb : {&rig.rightArm, &rig.leftArm, &rig.rightLeg, &rig.leftLeg}) limb->SyncHint(pose);
  if (debug_Active) rig.DrawDebugSceletonForStream(pose, debug_BonesColor);
}

void AnimatorLayer::PlayOnMaskedBones(Pose& pose, const FlowRigStreamData& rig) {
  struct Kept {
    int bone;
    BonePose pose;
  };
  std::array<Kept, kSceletonBoneCount> kept;
  int keptCount = 0;
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    const auto id = static_cast<SceletonBoneID>(i);
    const int bone = rig.Bone(id);
    // Apply can write to bones outside the mask, so their incoming poses are saved here and put
    // back afterwards. A negative index means that the rig lacks the bone.
    if (bone >= 0 && !sceletonProcessingMask.HasFlag(id)) kept[keptCount++] = {bone, pose[bone]};
  }
  Apply();

  const int hips = rig.Bone(SceletonBoneID::Hips);
  // Must be read before the loop below restores the incoming hips.
  const Quat playedHips = hips >= 0 ? pose[hips].rotation : Quat();
  for (int i = 0; i < keptCount; ++i) pose[kept[i].bone] = kept[i].pose;
  if (hips >= 0 && IsValid()) pose[hips].rotation = PostprocessHips(pose[hips].rotation, playedHips);
}

Quat AnimatorLayer::PostprocessHips(const Quat& own, const Quat& played) {
  const auto& [axisWeight, isAdditive] = hipsPostproccessRataionSettings;
  if (!isAdditive) return axisWeight.Blend(own, played);
  // The additive mode applies only the difference between the played hips and a reference yaw.
  // With a settled reference of 270, a played yaw of 280 turns the hips by -10 degrees.
  const float stance = played.EulerAngles().y > kMinTurnedHipsYaw ? kTurnedHipsYaw : kStraightHipsYaw;
  // Each call halves the distance to the reference, so a change of stance from 270 to 300 passes
  // through 285 and 292.5 instead of jumping.
  _currentHipsYawRotation = LerpAngle(_currentHipsYawRotation, stance, 0.5f);
  return axisWeight.Blend(own, own * Quat::Euler(0, _currentHipsYawRotation, 0) * played.Inverse());
}

void AnimatorLayer::BlendAfterCut(Pose& pose, const FlowRigStreamData& rig, float deltaSeconds) {
  _cutBlendRemaining = std::max(_cutBlendRemaining - deltaSeconds / kCutBlendSeconds, 0.0f);
  // A step of 0.017 seconds after a cut leaves 0.9 of the blend, which gives the old rotations a
  // weight of about 0.97.
  const float oldWeight = SmoothStep(0, 1, _cutBlendRemaining);
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    const auto id = static_cast<SceletonBoneID>(i);
    const int bone = rig.Bone(id);
    if (bone < 0 || !sceletonProcessingMask.HasFlag(id)) continue;
    if (oldWeight > 0) pose[bone].rotation = Lerp(pose[bone].rotation, _beforeCut[i], oldWeight);
    // Stored with or without a blend, because the next cut starts from here. The index is the
    // bone's ID, not its place in the pose.
    _shown[i] = pose[bone].rotation;
  }
  // A step without duration doesn't count as shown.
  _hasShown |= deltaSeconds > 0;
}

ENGINE_DESCRIBE(AnimationProccessSettings) {
  is.Fields<&AnimationProccessSettings::axisWeight, &AnimationProccessSettings::isAdditive>();
}

ENGINE_DESCRIBE(AnimatorLayer) {
  using Self = AnimatorLayer;
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&Self::spineRotorRotation, &Self::hipsPostproccessRataionSettings, &Self::debug_Active,
            &Self::debug_BonesColor, &Self::objectsSampleData>();
  // The member belongs to a base class, so its pointer has that class's type and needs the cast to
  // become one of AnimatorLayer.
  is.Field("animatorController", static_cast<Ref<AnimatorController> Self::*>(&Self::_animatorController));
}
