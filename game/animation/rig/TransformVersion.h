#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/rig/PositionAndRotationData.h"

// The position and rotation of an object at some time.
struct TransformVersion : PositionAndRotationData {
  TransformVersion() = default;
  TransformVersion(const engine::Vec3& position, const engine::Quat& rotation)
      : PositionAndRotationData{position, rotation} {}
  explicit TransformVersion(const engine::SceneObject& transform)
      : TransformVersion(transform.Position(), transform.Rotation()) {}

  engine::Vec3 eulerRotation() const { return rotation.EulerAngles(); }  // degrees, each within 0..360
  static void Describe(engine::ClassBuilder<TransformVersion>& is);
};
