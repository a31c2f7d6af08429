#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/pose/PoseData.h"

// Holds his hands in one pose, whatever the clips do with the rest of him. A target whose constraint is used goes
// along: the right hand's and the elbows' with his chest, the left hand's with the weapon. As far as a clip's value
// "Gesture" rises, his arms are the clip's again.
class PosePlayerLayer : public BaseAnimationFlowLayer {
 public:
  bool IsPlayed = false;
  bool IsUsingSpineRotations = true;  // where the pose wants that, too

  void SetSourcePoseData(PoseData* pose) { _currentPose = pose; }  // or none
  PoseData* currentPose() const { return _currentPose.Get(); }

  static void Describe(engine::ClassBuilder<PosePlayerLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void TurnBones(engine::Pose& pose, const FlowRigStreamData& rig, float share) const;

  engine::Ref<PoseData> _currentPose;
  int _gestureValue = -1, _atGripValue = -1;
};
