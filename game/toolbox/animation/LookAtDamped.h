#pragma once

#include "engine/scene/SceneObject.h"

// Smoothly rotates its object towards another one.
class LookAtDamped : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;
  float smooth = 0;  // approximate duration in seconds

  void OnEnable() override { _velocity = {}; }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<LookAtDamped>& is);

 private:
  engine::Vec3 _velocity;
};

// A LookAtDamped that turns slowly by default.
class RotationDamping : public LookAtDamped {
 public:
  RotationDamping() { smooth = 0.55f; }
  static void Describe(engine::ClassBuilder<RotationDamping>& is);
};
