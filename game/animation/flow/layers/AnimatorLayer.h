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

// Plays the controller of the item in his hands on trunk, arms and fingers, sets his trunk upright whatever the hips
// do, and puts the hands' targets where that leaves them. The feet's targets stay where the legs' clips want them: a
// blend of two poses of a leg lifts the foot or presses it into the ground, a blend of its two places does not.
class AnimatorLayer : public BaseAnimationFlowLayer, public SecondController {
 public:
  AnimatorLayer();

  SceletonBoneIDMask sceletonProcessingMask;  // the bones that take the controller's pose: from the spine up
  engine::Quat spineRotorRotation;            // within the root
  AnimationProccessSettings hipsPostproccessRataionSettings;  // how much the hips take of it all the same
  bool debug_Active = false;
  engine::Color debug_BonesColor;

  void SetAnimatorController(engine::AnimatorController* controller) { SetRuntimeAnimatorController(controller); }
  void Play(Name state, int layer = -1, std::optional<float> normalizedTime = {}) override;
  bool IsObjectActive() const override { return Owner().IsActive(); }

  // Objects of the rig that the clips move in place of an item's parts. Those of the sampler's item follow them.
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
  void SoftenCut(engine::Pose& pose, const FlowRigStreamData& rig, float deltaSeconds);
  engine::Quat ProcessedHips(const engine::Quat& own, const engine::Quat& played);

  std::vector<RegularDataLink> _objectBindings;

  // The joints as they were shown last, and before a cut. They go over to the new pose in a moment.
  std::array<engine::Quat, kSceletonBoneCount> _shown, _beforeCut;
  bool _hasShown = false;
  float _cutLeft = 0;  // 1..0
  float _currentHipsYawRotation = 0;
};
