#include "engine/physics/Physics.h"

#include "engine/physics/Colliders.h"

namespace engine {

namespace {

RaycastHit Cast(const Ray& ray, float radius, float maxDistance, int layerMask) {
  const Sweep sweep{ray.origin, ray.direction.Normalized(), radius};
  if (sweep.direction == Vec3{}) return {};
  Colliders::Get().Update();
  return Colliders::Get().Cast(sweep, maxDistance, layerMask);
}

}  // namespace

RaycastHit Physics::Raycast(const Ray& ray, float maxDistance, int layerMask) {
  return Cast(ray, 0, maxDistance, layerMask);
}

RaycastHit Physics::SphereCast(const Ray& ray, float radius, float maxDistance, int layerMask) {
  return Cast(ray, radius, maxDistance, layerMask);
}

std::vector<RaycastHit> Physics::RaycastAll(std::span<const Ray> rays, float maxDistance, int layerMask) {
  std::vector<RaycastHit> hits;
  hits.reserve(rays.size());
  for (const Ray& ray : rays) hits.push_back(Raycast(ray, maxDistance, layerMask));
  return hits;
}

}  // namespace engine
