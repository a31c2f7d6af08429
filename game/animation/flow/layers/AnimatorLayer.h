#pragma once

#include <array>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/flow/data/AnimationData.h"
#include "game/animation/rig/RegularDataLink.h"
#include "game/animation/states/SecondController.h"

// This folder has the layers of a fighter's animation.

struct AnimationProccessSettings {
  AxisWeight axisWeight;
  bool isAdditive = false;
  static void Describe(engine::ClassBuilder<AnimationProccessSettings>& is);
};

// Plays the held item's controller on trunk, arms and fingers. Keeps the trunk upright, whatever the hips do, and moves
// the hands' targets to the resulting pose. The feet's targets keep the positions from the clips of the legs: blending
// two rotations of a leg would lift the foot or push it into the ground, blending two target positions does not.
class AnimatorLayer : public BaseAnimationFlowLayer, public SecondController {
 public:
  AnimatorLayer();

  SceletonBoneIDMask sceletonProcessingMask;                  // the bones that the controller poses: from the spine up
  engine::Quat spineRotorRotation;                            // relative to the root
  AnimationProccessSettings hipsPostproccessRataionSettings;  // how much the controller affects the hips
  bool debug_Active = false;
  engine::Color debug_BonesColor;

  void SetAnimatorController(engine::AnimatorController* controller) { SetRuntimeAnimatorController(controller); }
  void Play(Name state, int layer = -1, std::optional<float> normalizedTime = {}) override;
  bool IsObjectActive() const override { return Owner().IsActive(); }

  // Objects of the rig that represent parts of the held item in the clips. BindAnimationSampler lets the parts of the
  // item's model follow them.
  std::vector<FlowObjectSampleData> objectsSampleData;
  void BindAnimationSampler(const ObjectBindingSampler& sampler);
  void ClearSampler() { _objectBindings.clear(); }

  void OnFrame() override { RaiseStateEvents(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimatorLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Advance(float deltaSeconds) override { Step(deltaSeconds); }
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void DisableLayer() override { Detach(); }
  void OnCut() override;

  void PlayOnMaskedBones(engine::Pose& pose, const FlowRigStreamData& rig);
  void BlendAfterCut(engine::Pose& pose, const FlowRigStreamData& rig, float deltaSeconds);
  engine::Quat PostprocessHips(const engine::Quat& own, const engine::Quat& played);

  std::vector<RegularDataLink> _objectBindings;

  // The joint rotations as last shown, and as shown before the last abrupt change. After a change, the pose is blended
  // from the old rotations for a short time.
  std::array<engine::Quat, kSceletonBoneCount> _shown, _beforeCut;
  bool _hasShown = false;
  float _cutBlendRemaining = 0;  // remaining fraction of the blend from `_beforeCut`, 1 to 0
  float _currentHipsYawRotation = 0;
};
