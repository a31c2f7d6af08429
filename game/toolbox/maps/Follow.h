#pragma once

#include "engine/scene/SceneObject.h"

// Keeps its object rigidly with a target, as if it were a child.
class Follow : public engine::Component {
 public:
  // The follower takes the target's rotation. The offset is in the target's own space.
  void SetTarget(engine::SceneObject& target, const engine::Vec3& positionOffset);
  void Disable() { _target = nullptr; }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Follow>& is);

 protected:
  engine::Ref<engine::SceneObject> _target;
  engine::Vec3 _positionOffset;
  engine::Quat _rotationOffset;
};

// The same for a camera that its scene gives a target: it keeps how it stands to it.
class SimpleCameraFollow : public Follow {
 public:
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<SimpleCameraFollow>& is);
};

// Turns its object as another is turned, when it is told to.
class DummyCameraConstraint : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> dummyCameraTransform;
  void RotateByDummy();
  static void Describe(engine::ClassBuilder<DummyCameraConstraint>& is);
};
