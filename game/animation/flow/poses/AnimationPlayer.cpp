#include "game/animation/flow/poses/AnimationPlayer.h"

#include <array>

using namespace engine;

void AnimationPlayer::SetAnimationClip(AnimationClip* clip) {
  if (std::exchange(_clip, clip) == clip) return;
  _boundClip.reset();
  _seconds = 0;
  _isPaused = false;
}

void AnimationPlayer::Process(Pose& pose, FlowRigStreamData& rig, float deltaSeconds) {
  if (!_clip) return;
  if (!_boundClip || !_boundClip->IsFresh()) _boundClip.emplace(*_clip, pose);
  if (!_isPaused) _seconds += deltaSeconds;
  const float rounds = _clip->length > 0 ? _seconds / _clip->length : 0;

  // Sets all bones to the rest pose first, because a clip has no keys for bones that always stay in this pose. `before`
  // has the previous poses. They are restored for bones that the clip must not change.
  std::array<BonePose, kSceletonBoneCount> before;
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    const int bone = rig.Bone(static_cast<SceletonBoneID>(i));
    if (bone >= 0) before[i] = std::exchange(pose[bone], pose.Rest(bone));
  }
  PoseMixer mixer;
  mixer.Add(*_boundClip, _clip->isLooping ? Repeat(rounds, 1) : Clamp01(rounds), 1);
  mixer.BlendInto(pose);
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    const auto id = static_cast<SceletonBoneID>(i);
    if (rig.Bone(id) >= 0 && !sceletonProcessingMask.HasFlag(id)) pose[rig.Bone(id)] = before[i];
  }
  rig.SyncTargets(pose);
}

ENGINE_DESCRIBE(AnimatorIKSyncLayer) {
  is.Base<BaseAnimationFlowLayer>();
}

ENGINE_DESCRIBE(AnimationPlayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&AnimationPlayer::_clip>();
}
