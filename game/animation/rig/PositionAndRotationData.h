#pragma once

#include "engine/base/Math.h"

// A place with a direction: in the world, or in the space of another one.
struct PositionAndRotationData {
  engine::Vec3 position;
  engine::Quat rotation;

  engine::Vec3 TransformPoint(const engine::Vec3& p) const { return position + rotation * p; }
  engine::Vec3 InverseTransformVector(const engine::Vec3& v) const { return rotation.Inverse() * v; }
  bool operator==(const PositionAndRotationData&) const = default;
};
