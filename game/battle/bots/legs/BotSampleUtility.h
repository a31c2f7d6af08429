#pragma once

#include <optional>

#include "engine/base/Math.h"

// Choose a random point on the navigation mesh near `pos`. There may be no path to this point.
namespace BotSampleUtility {

std::optional<engine::Vec3> TryGetRandomPointOnNavMesh(const engine::Vec3& pos, float radius);  // in a sphere
std::optional<engine::Vec3> TryGetRandomPointOnNavMesh(const engine::Vec3& pos, float minRadius,
                                                       float maxRadius);  // on a horizontal ring

}  // namespace BotSampleUtility
