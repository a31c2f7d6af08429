#pragma once

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

// A position and a rotation, in the world or relative to another object.
struct PositionAndRotationData {
  engine::Vec3 position;
  engine::Quat rotation;

  engine::Vec3 TransformPoint(const engine::Vec3& p) const { return position + rotation * p; }
  engine::Vec3 InverseTransformVector(const engine::Vec3& v) const { return rotation.Inverse() * v; }
  engine::Vec3 InverseTransformPoint(const engine::Vec3& p) const { return InverseTransformVector(p - position); }
  engine::Vec3 TransformVector(const engine::Vec3& v) const { return rotation * v; }

  // Operators for poses. Note that a - b is inconsistent: the position is that of b minus that of a, but the rotation
  // leads from b to a.
  PositionAndRotationData operator+(const PositionAndRotationData& b) const {
    return {position + b.position, rotation * b.rotation};
  }
  PositionAndRotationData operator-(const PositionAndRotationData& b) const {
    return {b.position - position, b.rotation.Inverse() * rotation};
  }
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<PositionAndRotationData>& is);
  bool operator==(const PositionAndRotationData&) const = default;
};
