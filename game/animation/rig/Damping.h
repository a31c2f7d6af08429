#pragma once

#include <span>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/animation/rig/trailing/JobsCalculator.h"

struct TrajectoryKeyInfo {
  engine::Vec3 position, direction;
};

// A line in the world along which objects are placed, for example the rounds of an ammunition belt.
class BaseTrajectoryProvider : public engine::Component {
 public:
  virtual std::span<const TrajectoryKeyInfo> keys() const = 0;
};

// A chain of joints that trails and swings behind its object. Each joint keeps its distance from the previous one.
class Damping : public BaseTrajectoryProvider {
 public:
  // Each joint is the child of the previous one, and the first is a child of this object. Their pose when the component
  // is first enabled is the rest pose.
  std::vector<engine::Ref<engine::SceneObject>> joints;
  bool UseGravity = false;
  float JointSmooth = 0.1f;  // seconds by which a joint lags behind

  std::span<const TrajectoryKeyInfo> keys() const override { return _keys; }  // one for each joint

  void OnEnable() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<Damping>& is);

 private:
  std::vector<JobsCalculator::DumpingTransformJobInfo> _links;
  std::vector<TrajectoryKeyInfo> _keys;
};
