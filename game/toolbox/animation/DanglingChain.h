#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// One link of a strap or a cable: it hangs from its target, keeps its distance, and swings after it.
class SimulationJoint : public engine::Component {
 public:
  float lenght = 0;  // metres from its target

  void Simulate(float deltaTime);
  void DoInertia(float deltaTime);

  void OnStart() override;  // the distance that it has now is the one that it keeps
  static void Describe(engine::ClassBuilder<SimulationJoint>& is);

 private:
  void KeepDistance();

  engine::Ref<engine::SceneObject> _target;
  float _mass = 1;
  engine::Vec3 _rotationOffset;                    // degrees
  engine::Vec3 _deltaMax{0.025f, 0.025f, 0.025f};  // by how much the swing changes in a step
  engine::Vec3 _lastPosition, _velocity;
};

// Moves the links of a chain, in their order, by a fixed step in every frame.
class SimulationCanvas : public engine::Component {
 public:
  engine::Vec3 closestPointOnCanvas(const engine::Vec3& currentPoint) const;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SimulationCanvas>& is);

 private:
  engine::Bounds _bounds;
  std::vector<engine::Ref<SimulationJoint>> _joints;
  float _smoothRate = 0;  // seconds of a step
};
