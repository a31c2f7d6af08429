#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/pose/PoseMachinePlayer.h"

// This folder has the layers that bring whole poses to a fighter: his weapon's, his skin's build, and those of the menu
// and the podium.

// Plays the held weapon's machine of poses, and adds its pose to the targets that the clips have set. The right hand's
// offsets lie in the weapon's own frame, and the left hand goes along; its own offsets come on top. Whatever would make
// the hands jump, such as another weapon or a freeze, is spread over a moment.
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
  float _cutLeft = 0;  // 1..0
};
