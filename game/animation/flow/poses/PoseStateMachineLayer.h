#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/pose/PoseMachinePlayer.h"

// This folder has the layers that apply whole poses to a fighter: those of the weapon, of the skin's proportions, and
// of the menu and the podium.

// Runs the state machine with the poses of the held weapon, for example for a reload. A pose consists of offsets for
// the hands' positions in the clips. The right hand's offset moves the weapon and both hands; the left hand's offset
// moves only that hand. Abrupt changes, for example to another weapon, are blended over a short time.
class PoseStateMachineLayer : public BaseAnimationFlowLayer, public PoseMachinePlayer {
 public:
  static void Describe(engine::ClassBuilder<PoseStateMachineLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void UpdateLayerQueued() override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void OnCut() override;

  bool _isApplied = false;
  StreamPoseData _shown, _beforeCut;
  float _cutBlendRemaining = 0;  // remaining fraction of the blend from `_beforeCut`, 1 to 0
};
