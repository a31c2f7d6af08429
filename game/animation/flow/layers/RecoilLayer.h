#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/RecoilAnimation.h"

// Shows a shot's kick on the body: it moves the hands' targets, and each bone of the trunk takes its share of the turn.
class RecoilLayer : public BaseAnimationFlowLayer {
 public:
  static void Describe(engine::ClassBuilder<RecoilLayer>& is);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  engine::Ref<RecoilAnimation> _recoilAnimation;
};
