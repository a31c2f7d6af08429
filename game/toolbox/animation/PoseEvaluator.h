#pragma once

#include "game/animation/pose/PoseMachinePlayer.h"
#include "game/toolbox/animation/PoseRig.h"

// Steps a machine of poses in every late frame. It begins anew each time that it is enabled.
class BaseStateMachineEvaluator : public engine::Component, public PoseMachinePlayer {
 public:
  void OnEnable() override { Initialize(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<BaseStateMachineEvaluator>& is);

 protected:
  // With the first layer's additive pose, if it has one now.
  virtual void OnLayersUpdated(const RuntimePoseData& data, const PoseData* additiveData) = 0;
};

// Shows the machine's pose on a model's objects, and bends its arms. Where a state has an additive pose, as much as the
// clips differ from that comes on top.
class PoseEvaluator : public BaseStateMachineEvaluator {
 public:
  PoseRig rig;
  bool IsEvaluateData = true;  // else the pose is only worked out

  const RuntimePoseData& basePoseData() const { return _basePoseData; }
  static void Describe(engine::ClassBuilder<PoseEvaluator>& is);

 private:
  void OnLayersUpdated(const RuntimePoseData& data, const PoseData* additiveData) override;
  void PlaceItem(const PoseConstraintSettings& onLeftHand) const;
  void TurnFingersAndSpine() const;

  RuntimePoseData _basePoseData;
};
