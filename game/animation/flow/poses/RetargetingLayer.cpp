/*
 * Overwrites bone positions with those of a skin's proportions and hands the solver the matching
 * arm offsets. The setters do the lookups by name in advance: one resolves the bones into
 * `_bones`, and both call FindModification to find the entry for this pair of item and skin.
 * Process then only applies these results in each run.
 */
#include "game/animation/flow/poses/RetargetingLayer.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

using namespace engine;

void RetargetingLayer::SetRetargetingData(BoneProportionsData* proportions) {
  _boneProportionsData = proportions;
  _bones.clear();
  // Comes before the null check, so that removing the proportions also drops the entry that was
  // found for them.
  FindModification();
  if (!proportions) return;
  for (const BoneData& bone : proportions->bonesData) {
    try {
      _bones.push_back({FlowSceletonUtility::CATRigBoneNameToID(bone.boneName), bone.localPosition});
    } catch (const std::out_of_range&) {
      Log::Error("[RetargetingLayer] {0} names {1}, which is no bone", proportions->Name(), bone.boneName);
    }
  }
}

void RetargetingLayer::SetAnimationData(AnimationData* data) {
  _animationData = data;
  FindModification();
}

// Starts from -1, so a missing asset or a skin without an entry cannot leave an old index behind.
// If several entries name the same skin, the first one counts.
void RetargetingLayer::FindModification() {
  _proportionModificationIndex = -1;
  if (!_animationData || !_boneProportionsData) return;
  const std::vector<ProportionState>& all = _animationData->proportionModificators;
  const auto found = std::ranges::find(all, _boneProportionsData->Name(), &ProportionState::playerSkinSystemName);
  if (found != all.end()) _proportionModificationIndex = static_cast<int>(found - all.begin());
}

void RetargetingLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  for (const auto& [boneID, localPosition] : _bones) {
    const int bone = rig.Bone(boneID);
    // Skips bones that this rig lacks and those that the mask excludes; they keep the position
    // they have.
    if (bone < 0 || !mask.HasFlag(boneID)) continue;
    pose.Drive(bone, AnimatedProperty::Position);
    // Replaces the position and leaves the rotation as it is, so the bone still turns as animated.
    pose[bone].position = localPosition;
  }
  if (debug_Active) rig.DrawDebugSceletonForStream(pose, debug_BonesColor);
  // Without an entry, the arms' offsets stay as they were before this layer ran.
  if (_proportionModificationIndex < 0 || !_animationData) return;

  // The index dates from the last setter call. If `proportionModificators` is reordered or
  // shortened afterwards, FindModification must run again first.
  const ProportionState& state = _animationData->proportionModificators[_proportionModificationIndex];
  // Assigns all offsets of the arm at once, so values set earlier are replaced, not added to.
  rig.rightArm.offsets = {{state.rightArmEffectorPositionOffset, state.rightArmEffectorRotationOffset},
                          state.rightArmHintOffset,
                          state.rightCollarboneRotationOffset,
                          state.rightUpperArmCrunchAngle,
                          state.rightLowerArmCrunchAngle};
  rig.leftArm.offsets = {{state.leftArmEffectorPositionOffset, state.leftArmEffectorRotationOffset},
                         state.leftArmHintOffset,
                         state.leftCollarboneRotationOffset,
                         state.leftUpperArmCrunchAngle,
                         state.leftLowerArmCrunchAngle};
}

ENGINE_DESCRIBE(RetargetingLayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&RetargetingLayer::debug_Active, &RetargetingLayer::debug_BonesColor>();
}
