#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"

// How much each of several things placed on a plane has to say at a point of it.
namespace BlendingUtility {

// One weight a thing; together they make 1. No two things may be in one place.
std::vector<float> Cartesian2D(engine::Vec2 samplePoint, std::span<const engine::Vec2> points);

}  // namespace BlendingUtility
