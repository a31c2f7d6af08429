#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"

// Blend weights for samples that are placed on a plane, at a given point of it. Returns one weight for each sample; the
// sum is 1. Samples at the same position share their weight.
namespace BlendingUtility {

std::vector<float> Cartesian2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points);
// `weights` must be as long as `points`.
void Cartesian2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points, std::span<float> weights);
// Like Cartesian2D, but for points that stand for directions and speeds: uses the angle around the origin and the
// distance from it.
std::vector<float> Polar2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points);

}  // namespace BlendingUtility
