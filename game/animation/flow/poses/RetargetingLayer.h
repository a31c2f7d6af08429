#pragma once

#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/AnimationData.h"
#include "game/animation/rig/BoneProportionsData.h"

// Gives the skeleton the build of a skin that has one of its own: it moves bones within their parents and leaves the
// targets where the clips have set them. It also asks the solver for what the held item needs in such arms.
class RetargetingLayer : public BaseAnimationFlowLayer {
 public:
  RetargetingLayer() { mask.ToggleAll(); }

  SceletonBoneIDMask mask;  // the bones that it may move
  bool debug_Active = false;
  engine::Color debug_BonesColor;

  // Null: the common build. A bone that no fighter has is left out, with an error.
  void SetRetargetingData(BoneProportionsData* proportions);
  bool IsRetargetDataValid() const { return static_cast<bool>(_boneProportionsData); }
  void SetAnimationData(AnimationData* data);  // the held item's; in either order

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
