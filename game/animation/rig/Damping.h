#pragma once

#include <span>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/animation/rig/trailing/JobsCalculator.h"

struct TrajectoryKeyInfo {
  engine::Vec3 position, direction;
};

// A line through the world, along which something is laid: the rounds of a belt.
class BaseTrajectoryProvider : public engine::Component {
 public:
  virtual std::span<const TrajectoryKeyInfo> keys() const = 0;
};

// A chain of joints that trails and swings behind its object. Each keeps its distance from the one before it.
class Damping : public BaseTrajectoryProvider {
 public:
  // A chain: each joint is the child of the one before, the first of this object. Enabling takes them as they stand.
  std::vector<engine::Ref<engine::SceneObject>> joints;
  bool UseGravity = false;
  float JointSmooth = 0.1f;  // seconds by which a joint trails

  std::span<const TrajectoryKeyInfo> keys() const override { return _keys; }  // one for each joint

  void OnEnable() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<Damping>& is);

 private:
  std::vector<JobsCalculator::DumpingTransformJobInfo> _links;
  std::vector<TrajectoryKeyInfo> _keys;
};
