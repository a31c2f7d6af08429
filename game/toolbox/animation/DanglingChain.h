#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// One link of a strap or cable. It hangs from its target at a fixed distance, and swings when the target moves.
class SimulationJoint : public engine::Component {
 public:
  float lenght = 0;  // distance from the target in metres

  void Simulate(float deltaTime);
  void DoInertia(float deltaTime);

  void OnStart() override;  // stores the current distance from the target
  static void Describe(engine::ClassBuilder<SimulationJoint>& is);

 private:
  void KeepDistance();

  engine::Ref<engine::SceneObject> _target;
  float _mass = 1;
  engine::Vec3 _rotationOffset;                    // degrees
  engine::Vec3 _deltaMax{0.025f, 0.025f, 0.025f};  // change of the swing per frame
  engine::Vec3 _lastPosition, _velocity;
};

// Moves the links of a chain in each frame, one after the other. The simulated time per frame is constant and does not
// depend on the frame rate.
class SimulationCanvas : public engine::Component {
 public:
  engine::Vec3 closestPointOnCanvas(const engine::Vec3& currentPoint) const;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SimulationCanvas>& is);

 private:
  engine::Bounds _bounds;
  std::vector<engine::Ref<SimulationJoint>> _joints;
  float _smoothRate = 0;  // simulated seconds per frame
};
