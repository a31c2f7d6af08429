#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/pose/PoseData.h"

// Holds the fighter's hands in one pose, whatever the clips do with the rest of the body. A target with an active
// constraint follows a part of the body: the right hand and the elbows follow the chest, the left hand follows the
// weapon. The clip's value "Gesture" (0 to 1) blends the arms back to the clip.
class PosePlayerLayer : public BaseAnimationFlowLayer {
 public:
  bool IsPlayed = false;
  bool IsUsingSpineRotations = true;  // the spine is only posed if the pose's `useSpineRotations` is also true

  void SetSourcePoseData(PoseData* pose) { _currentPose = pose; }  // null: the layer changes nothing
  PoseData* currentPose() const { return _currentPose.Get(); }

  static void Describe(engine::ClassBuilder<PosePlayerLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void TurnBones(engine::Pose& pose, const FlowRigStreamData& rig, float share) const;

  engine::Ref<PoseData> _currentPose;
  int _gestureValue = -1, _atGripValue = -1;
};
