#pragma once

#include <cmath>
#include <cstdint>

#include "engine/base/Math.h"

namespace MathUtils {

struct DirectionAndDistance {
  engine::Vec3 normalizedVector;
  float distance;
};
// For offsets that have a length.
inline DirectionAndDistance GetNormalizedVectorAndDistance(const engine::Vec3& originalVector) {
  const float distance = originalVector.Length();
  return {originalVector / distance, distance};
}

// Compares sequence numbers that wrap around at 16 bits.
constexpr bool IsOlderThan(uint16_t num_1, uint16_t num_2) {
  return static_cast<int16_t>(num_1 - num_2) < 0;
}

// An exponentially weighted moving average: 0 means that there is none yet, so the first sample is taken as it is.
inline double CalculateEWMA(double curValue, double newValue, double alpha) {
  return std::fabs(curValue) < 1e-7 ? newValue : newValue * alpha + (1 - alpha) * curValue;
}
inline float CalculateEWMA(float curValue, float newValue, float alpha) {
  return engine::Approximately(curValue, 0) ? newValue : newValue * alpha + (1 - alpha) * curValue;
}

}  // namespace MathUtils

// What engine::Mat4 leaves to its users.
namespace Matrix4x4Extension {

// A unit vector; zero where the matrix leaves no length.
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
