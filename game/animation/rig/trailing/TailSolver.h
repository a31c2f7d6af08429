#pragma once

#include <vector>

#include "game/animation/rig/trailing/JobsCalculator.h"

// A chain of joints that trails its object, or swings after it like a spring: a tail, a strap, an aerial.
class TailSolver : public engine::Component {
 public:
  // A chain: each joint is the child of the one before, the first of this object. Its rest is how it first stands.
  std::vector<engine::Ref<engine::SceneObject>> joints;
  engine::Quat baseRotationOffset;  // from this object to the frame in which the chain rests
  float smoothing = 0.15f;          // seconds by which a joint trails
  bool isSpringStyle = false;
  float springFrequency = 30, springDamping = 0.3f;

  void OnEnable() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<TailSolver>& is);

 private:
  void Swing(engine::Quat rotation, float deltaSeconds);

  std::vector<JobsCalculator::DumpingTransformJobInfo> _links;
};
