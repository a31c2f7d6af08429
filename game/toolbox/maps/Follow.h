#pragma once

#include "engine/scene/SceneObject.h"

// Keeps its object at a fixed offset from a target, as if it were a child of the target.
class Follow : public engine::Component {
 public:
  // The object also takes the target's rotation. The offset is in the target's local space.
  void SetTarget(engine::SceneObject& target, const engine::Vec3& positionOffset);
  void Disable() { _target = nullptr; }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Follow>& is);

 protected:
  engine::Ref<engine::SceneObject> _target;
  engine::Vec3 _positionOffset;
  engine::Quat _rotationOffset;
};

// Keeps a camera at its initial offset from a target that is set in the scene.
class SimpleCameraFollow : public Follow {
 public:
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<SimpleCameraFollow>& is);
};

// Copies the rotation of another object when RotateByDummy is called.
class DummyCameraConstraint : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> dummyCameraTransform;
  void RotateByDummy();
  static void Describe(engine::ClassBuilder<DummyCameraConstraint>& is);
};
