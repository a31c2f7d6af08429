#pragma once

#include <optional>

#include "engine/animation/PoseMixer.h"
#include "game/animation/flow/AnimationFlowCore.h"

// Puts the targets of all four limbs where the limbs are, so that the solver holds them there whatever the layers in
// between do to the bones.
class AnimatorIKSyncLayer : public BaseAnimationFlowLayer {
 public:
  static void Describe(engine::ClassBuilder<AnimatorIKSyncLayer>& is);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float) override { rig.SyncTargets(pose); }
};

// Plays one clip in place of what the animator shows, and puts the limbs' targets where that leaves them. One that does
// not loop stays at its end.
class AnimationPlayer : public BaseAnimationFlowLayer {
 public:
  AnimationPlayer() { sceletonProcessingMask.ToggleAll(); }

  SceletonBoneIDMask sceletonProcessingMask;  // the bones that take its pose

  engine::AnimationClip* Clip() const { return _clip.Get(); }
  // From its beginning; the same one goes on. Null gives him back to the animator.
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
