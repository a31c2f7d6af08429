#include "game/animation/states/BlendingUtility.h"

#include <algorithm>

using namespace engine;

namespace {

// Gradient band interpolation: a point's weight decreases towards each other point, and is 0 beyond it.
// `vectorBetween(from, to, other)` returns the vector from `from` to `to`. Its scale may depend on `other`, the point
// towards which the weight decreases.
void ComputeGradientBandWeights(Vec2 sample, std::span<const Vec2> points, std::span<float> weights,
                                auto vectorBetween) {
  float sum = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    weights[i] = 1;
    for (const Vec2 other : points) {
      if (other == points[i]) continue;
      const Vec2 way = vectorBetween(points[i], other, other), gone = vectorBetween(points[i], sample, other);
      weights[i] = std::min(weights[i], Clamp01(1 - Dot(gone, way) / way.SqrLength()));
    }
    sum += weights[i];
  }
  for (size_t i = 0; i < points.size() && sum > 0; ++i) weights[i] /= sum;
}

Vec2 PolarVector(Vec2 from, Vec2 to, Vec2 other) {
  const bool hasAngle = from.SqrLength() * to.SqrLength() > 0;
  const float degrees = hasAngle ? std::atan2(from.x * to.y - from.y * to.x + 0.0f, Dot(from, to)) * kRadToDeg : 0;
  return {(to.Length() - from.Length()) * 2 / (from.Length() + other.Length()), 2 * degrees};
}

}  // namespace

void BlendingUtility::Cartesian2D(Vec2 samplePoint, std::span<const Vec2> points, std::span<float> weights) {
  ComputeGradientBandWeights(samplePoint, points, weights, [](Vec2 from, Vec2 to, Vec2) { return to - from; });
}

std::vector<float> BlendingUtility::Cartesian2D(Vec2 samplePoint, std::span<const Vec2> points) {
  std::vector<float> weights(points.size());
  Cartesian2D(samplePoint, points, weights);
  return weights;
}

std::vector<float> BlendingUtility::Polar2D(Vec2 samplePoint, std::span<const Vec2> points) {
  std::vector<float> weights(points.size());
  ComputeGradientBandWeights(samplePoint, points, weights, &PolarVector);
  return weights;
}
