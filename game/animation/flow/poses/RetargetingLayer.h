#pragma once

#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/AnimationData.h"
#include "game/animation/rig/BoneProportionsData.h"

// Moves the bones to the positions that a skin with special proportions defines, but does not change the targets of the
// limbs. Also sets the solver's offsets that the arms need to hold the item with these proportions.
class RetargetingLayer : public BaseAnimationFlowLayer {
 public:
  RetargetingLayer() { mask.ToggleAll(); }

  SceletonBoneIDMask mask;  // the bones that may be moved
  bool debug_Active = false;
  engine::Color debug_BonesColor;

  // Null restores the default proportions. Logs an error for each unknown bone, and ignores it.
  void SetRetargetingData(BoneProportionsData* proportions);
  bool IsRetargetDataValid() const { return static_cast<bool>(_boneProportionsData); }
  // `data` belongs to the held item. Can be called before or after SetRetargetingData.
  void SetAnimationData(AnimationData* data);

  static void Describe(engine::ClassBuilder<RetargetingLayer>& is);

 private:
  struct RetargetBone {
    SceletonBoneID boneID;
    engine::Vec3 localPosition;
  };

  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void FindModification();

  engine::Ref<BoneProportionsData> _boneProportionsData;
  std::vector<RetargetBone> _bones;
  engine::Ref<AnimationData> _animationData;
  int _proportionModificationIndex = -1;
};
