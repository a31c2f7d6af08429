#pragma once

#include <optional>

#include "engine/animation/PoseMixer.h"
#include "game/animation/flow/AnimationFlowCore.h"

// Moves the targets of all four limbs to the limbs' current positions, so that the solver restores these positions,
// whatever later layers do to the bones.
class AnimatorIKSyncLayer : public BaseAnimationFlowLayer {
 public:
  static void Describe(engine::ClassBuilder<AnimatorIKSyncLayer>& is);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float) override { rig.SyncTargets(pose); }
};

// Plays a single clip instead of the animator's pose, and moves the limbs' targets to the result. A clip that does not
// loop stops at its last frame.
class AnimationPlayer : public BaseAnimationFlowLayer {
 public:
  AnimationPlayer() { sceletonProcessingMask.ToggleAll(); }

  SceletonBoneIDMask sceletonProcessingMask;  // the bones that the clip poses

  engine::AnimationClip* Clip() const { return _clip.Get(); }
  // Plays the clip from its start, unless the same clip is already playing. Null returns control to the animator.
  void SetAnimationClip(engine::AnimationClip* clip);
  void Play() { _isPaused = false; }
  void Pause() { _isPaused = true; }

  static void Describe(engine::ClassBuilder<AnimationPlayer>& is);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  engine::Ref<engine::AnimationClip> _clip;
  std::optional<engine::BoundClip> _boundClip;
  float _seconds = 0;
  bool _isPaused = false;
};
