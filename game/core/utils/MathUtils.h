#pragma once

#include <cmath>
#include <cstdint>

#include "engine/base/Math.h"

namespace MathUtils {

struct DirectionAndDistance {
  engine::Vec3 normalizedVector;
  float distance;
};
// The vector must not be zero.
inline DirectionAndDistance GetNormalizedVectorAndDistance(const engine::Vec3& originalVector) {
  const float distance = originalVector.Length();
  return {originalVector / distance, distance};
}

// Compares sequence numbers that wrap around at 16 bits.
constexpr bool IsOlderThan(uint16_t num_1, uint16_t num_2) {
  return static_cast<int16_t>(num_1 - num_2) < 0;
}

// Returns the new exponentially weighted moving average. A `curValue` of 0 means that there is no average yet, so the
// result is `newValue`.
inline double CalculateEWMA(double curValue, double newValue, double alpha) {
  return std::fabs(curValue) < 1e-7 ? newValue : newValue * alpha + (1 - alpha) * curValue;
}
inline float CalculateEWMA(float curValue, float newValue, float alpha) {
  return engine::Approximately(curValue, 0) ? newValue : newValue * alpha + (1 - alpha) * curValue;
}

}  // namespace MathUtils

// Transformations that engine::Mat4 does not have.
namespace Matrix4x4Extension {

// Returns a unit vector, or zero if the transformed direction has no length.
inline engine::Vec3 TransformDirection(const engine::Mat4& matrix, const engine::Vec3& direction) {
  return matrix.TransformVector(direction).Normalized();
}
inline engine::Vec3 InverseTransformPoint(const engine::Mat4& matrix, const engine::Vec3& point) {
  return matrix.Inverse().TransformPoint(point);
}
inline engine::Vec3 InverseTransformVector(const engine::Mat4& matrix, const engine::Vec3& vector) {
  return matrix.Inverse().TransformVector(vector);
}
inline engine::Vec3 InverseTransformDirection(const engine::Mat4& matrix, const engine::Vec3& direction) {
  return TransformDirection(matrix.Inverse(), direction);
}

}  // namespace Matrix4x4Extension
