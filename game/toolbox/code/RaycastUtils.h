#pragma once

#include "engine/physics/Physics.h"

namespace RaycastUtils {

// Stores the first hit of each ray in `hits`. Returns whether any ray has hit something.
inline bool AsyncRaycast(std::span<const engine::Ray> rays, std::vector<engine::RaycastHit>& hits, float distance,
                         int layerMask) {
  hits = engine::Physics::RaycastAll(rays, distance, layerMask);
  return std::ranges::any_of(hits, [](const engine::RaycastHit& hit) { return static_cast<bool>(hit); });
}

}  // namespace RaycastUtils
