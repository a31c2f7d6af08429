#pragma once

#include "game/animation/pose/PoseMachinePlayer.h"
#include "game/toolbox/animation/PoseRig.h"

// Updates a pose state machine in OnLateFrame. It restarts each time the component is enabled.
class BaseStateMachineEvaluator : public engine::Component, public PoseMachinePlayer {
 public:
  void OnEnable() override { Initialize(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<BaseStateMachineEvaluator>& is);

 protected:
  // Receives the new pose after each update. `additiveData` is the additive pose of the first layer, or null.
  virtual void OnLayersUpdated(const RuntimePoseData& data, const PoseData* additiveData) = 0;
};

// Applies the state machine's pose to a model's objects and bends its arms. If a state has an additive pose, the
// difference between the clips and that pose is added.
class PoseEvaluator : public BaseStateMachineEvaluator {
 public:
  PoseRig rig;
  bool IsEvaluateData = true;  // false: the pose is calculated, but not applied

  const RuntimePoseData& basePoseData() const { return _basePoseData; }
  static void Describe(engine::ClassBuilder<PoseEvaluator>& is);

 private:
  void OnLayersUpdated(const RuntimePoseData& data, const PoseData* additiveData) override;
  void PlaceItem(const PoseConstraintSettings& onLeftHand) const;
  void TurnFingersAndSpine() const;

  RuntimePoseData _basePoseData;
};
