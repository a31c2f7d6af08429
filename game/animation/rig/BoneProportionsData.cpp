/*
 * Looks up bone positions by name and writes them to the bones of a model, either on request or in
 * OnLateFrame while isEnable is set.
 */
#include "game/animation/rig/BoneProportionsData.h"

#include <algorithm>

using namespace engine;

const BoneData& BoneProportionsData::GetBoneData(std::string_view name) const {
  // One shared empty entry lets the method return a reference even without a match. Its position
  // is what an unlisted bone receives.
  static const BoneData kNone;
  const auto found = std::ranges::find(bonesData, name, &BoneData::boneName);
  return found == bonesData.end() ? kNone : *found;
}

// Only local positions are written, so the rotations set by the animation remain. Empty slots in
// the bone list are skipped.
void AnimationRetargetingEvaluator::RetargetAnimation() {
  if (!proportionData) return;
  for (const Ref<SceneObject>& bone : bones) {
    if (bone) bone->SetLocalPosition(proportionData->GetBoneData(bone->Name()).localPosition);
  }
}

void AnimationRetargetingEvaluator::OnLateFrame() {
  if (isEnable) RetargetAnimation();
}

ENGINE_DESCRIBE(BoneData) {
  is.Fields<&BoneData::boneName, &BoneData::localPosition>();
}
ENGINE_DESCRIBE(BoneProportionsData) {
  is.Fields<&BoneProportionsData::bonesData, &BoneProportionsData::dummyBackpacksPositionOffset>();
}
ENGINE_DESCRIBE(AnimationRetargetingEvaluator) {
  using Self = AnimationRetargetingEvaluator;
  is.Fields<&Self::bones, &Self::proportionData, &Self::isEnable>();
}
ENGINE_DESCRIBE(SpineController) {
  is.Fields<&SpineController::spines>();
}
