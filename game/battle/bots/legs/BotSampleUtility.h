#pragma once

#include <optional>

#include "engine/base/Math.h"

// One draw of a point where bots can stand, which need not be one that they can get to.
namespace BotSampleUtility {

std::optional<engine::Vec3> TryGetRandomPointOnNavMesh(const engine::Vec3& pos, float radius);  // in a ball
std::optional<engine::Vec3> TryGetRandomPointOnNavMesh(const engine::Vec3& pos, float minRadius,
                                                       float maxRadius);  // on a level ring

}  // namespace BotSampleUtility
