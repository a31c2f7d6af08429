#pragma once

#include "engine/physics/Physics.h"

namespace RaycastUtils {

// What each ray meets first, in their order. Answers whether any meets something.
inline bool AsyncRaycast(std::span<const engine::Ray> rays, std::vector<engine::RaycastHit>& hits, float distance,
                         int layerMask) {
  hits = engine::Physics::RaycastAll(rays, distance, layerMask);
  return std::ranges::any_of(hits, [](const engine::RaycastHit& hit) { return static_cast<bool>(hit); });
}

}  // namespace RaycastUtils
