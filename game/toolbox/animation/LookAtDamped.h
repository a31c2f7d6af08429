#pragma once

#include "engine/scene/SceneObject.h"

// Turns its object smoothly towards another.
class LookAtDamped : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;
  float smooth = 0;  // about so many seconds

  void OnEnable() override { _velocity = {}; }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<LookAtDamped>& is);

 private:
  engine::Vec3 _velocity;
};

// A slow one.
class RotationDamping : public LookAtDamped {
 public:
  RotationDamping() { smooth = 0.55f; }
  static void Describe(engine::ClassBuilder<RotationDamping>& is);
};
