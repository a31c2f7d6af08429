#pragma once

#include <span>
#include <vector>

#include "engine/physics/Collider.h"

namespace engine {

// What a query met first.
struct RaycastHit {
  Ref<Collider> collider;  // null: nothing
  Vec3 point, normal;      // of the collider's surface
  float distance = 0;      // for a sphere, the way of its centre

  explicit operator bool() const { return static_cast<bool>(collider); }
  SceneObject* Object() const { return collider ? &collider->Owner() : nullptr; }
};

// Questions about the colliders, which stand where their objects stand at this moment. A query does not meet what it
// begins in, nor the back of a mesh.
class Physics {
 public:
  // One bit a layer. Without a mask, queries pass the layer that is kept for things that they shall not meet.
  static constexpr int kIgnoredLayer = 2;
  static constexpr int kDefaultLayers = ~(1 << kIgnoredLayer);
  static constexpr float kNoLimit = std::numeric_limits<float>::infinity();

  // Whether queries meet triggers.
  static inline bool queriesHitTriggers = true;

  // The direction need not have length 1. One without a length meets nothing.
  static RaycastHit Raycast(const Ray& ray, float maxDistance = kNoLimit, int layerMask = kDefaultLayers);
  static RaycastHit SphereCast(const Ray& ray, float radius, float maxDistance = kNoLimit,
                               int layerMask = kDefaultLayers);
  // What each ray meets first, in their order.
  static std::vector<RaycastHit> RaycastAll(std::span<const Ray> rays, float maxDistance = kNoLimit,
                                            int layerMask = kDefaultLayers);
};

}  // namespace engine
