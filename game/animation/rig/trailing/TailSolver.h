#pragma once

#include <vector>

#include "game/animation/rig/trailing/JobsCalculator.h"

// A chain of joints that trails its object, or swings behind it like a spring: a tail, a strap or an aerial.
class TailSolver : public engine::Component {
 public:
  // Each joint is the child of the previous one, and the first is a child of this object. The initial pose is the rest
  // pose.
  std::vector<engine::Ref<engine::SceneObject>> joints;
  engine::Quat baseRotationOffset;  // rotation from this object's space to that of the chain's rest pose
  float smoothing = 0.15f;          // seconds by which a joint lags behind
  bool isSpringStyle = false;
  float springFrequency = 30, springDamping = 0.3f;

  void OnEnable() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<TailSolver>& is);

 private:
  void Swing(engine::Quat rotation, float deltaSeconds);

  std::vector<JobsCalculator::DumpingTransformJobInfo> _links;
};
