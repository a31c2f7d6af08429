#pragma once

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/RecoilAnimation.h"

// Shows a shot's recoil on the body: moves the hands' targets, and turns each bone of the trunk by its fraction of the
// rotation.
class RecoilLayer : public BaseAnimationFlowLayer {
 public:
  static void Describe(engine::ClassBuilder<RecoilLayer>& is);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  engine::Ref<RecoilAnimation> _recoilAnimation;
};
