#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/pose/PoseMachinePlayer.h"

// This folder has the layers that apply whole poses to a fighter: those of the weapon, of the skin's proportions, and
// of the menu and the podium.

// Plays the held weapon's pose state machine, and adds its pose to the targets from the clips. The right hand's offsets
// are in weapon space. The left hand moves with the right one, and its own offsets are added. Abrupt changes, for
// example to another weapon, are blended over a short time.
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
