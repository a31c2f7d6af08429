#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"

// How much each of several things placed on a plane has to say at a point of it. There is one weight a thing, and
// together they make 1. Things that are in one place share theirs.
namespace BlendingUtility {

std::vector<float> Cartesian2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points);
// Into as many weights as there are points.
void Cartesian2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points, std::span<float> weights);
// For directions and speeds: by the angle around the origin, and the distance from it.
std::vector<float> Polar2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points);

}  // namespace BlendingUtility
