#include "game/animation/states/BlendingUtility.h"

using namespace engine;

std::vector<float> BlendingUtility::Cartesian2D(Vec2 samplePoint, std::span<const Vec2> points) {
  std::vector<float> weights(points.size(), 1);
  float sum = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    // The weight falls on the way to every other thing and is 0 from there on.
    for (size_t j = 0; j < points.size(); ++j) {
      if (i == j) continue;
      const Vec2 way = points[j] - points[i];
      weights[i] = std::min(weights[i], Clamp01(1 - Dot(samplePoint - points[i], way) / way.SqrLength()));
    }
    sum += weights[i];
  }
  for (float& weight : weights) weight /= sum;
  return weights;
}
