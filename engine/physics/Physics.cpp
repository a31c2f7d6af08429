/*
 * Answers ray, sphere and box queries through the shared Colliders object, and keeps the table of
 * layers that ignore each other. Rays, lines and batches all end in SphereCast, while OverlapBox
 * gathers convex parts and tests them itself. The queries select by the caller's mask and do not
 * consult the table.
 */
#include "engine/physics/Physics.h"

#include "engine/base/Time.h"
#include "engine/physics/Colliders.h"

namespace engine {

namespace {

// Starts as zeros, so all layers meet. SetLayersCollide keeps it symmetric: if a ignores b, b
// ignores a.
std::array<uint32_t, 32> passedLayers;  // for each layer, the mask of layers that it ignores

bool Counts(const Collider& collider, Triggers triggers) {
  return triggers == Triggers::Meet || !collider.IsTrigger();
}

}  // namespace

RaycastHit Physics::Raycast(const Ray& ray, float maxDistance, int layerMask, Triggers triggers) {
  return SphereCast(ray, 0, maxDistance, layerMask, triggers);
}

RaycastHit Physics::SphereCast(const Ray& ray, float radius, float maxDistance, int layerMask, Triggers triggers) {
  // Normalising leaves `maxDistance` as the only limit on length, so Linecast can pass an unscaled
  // difference.
  const Sweep sweep{ray.origin, ray.direction.Normalized(), radius};
  if (sweep.direction == Vec3{}) return {};
  return Colliders::Get().Cast(sweep, maxDistance, layerMask,
                               [=](const Collider& collider) { return Counts(collider, triggers); });
}

RaycastHit Physics::Linecast(const Vec3& from, const Vec3& to, int layerMask, Triggers triggers) {
  return Raycast({from, to - from}, Distance(from, to), layerMask, triggers);
}

std::vector<RaycastHit> Physics::RaycastAll(std::span<const Ray> rays, float maxDistance, int layerMask) {
  std::vector<RaycastHit> hits;
  hits.reserve(rays.size());
  // A miss adds an empty hit, which keeps the indices equal to those of `rays`.
  for (const Ray& ray : rays) hits.push_back(Raycast(ray, maxDistance, layerMask));
  return hits;
}

Collider* Physics::OverlapBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation, int layerMask,
                              Triggers triggers) {
  const Bounds bounds = Bounds{{}, halfSize}.Transformed(Mat4::TRS(center, rotation, Vec3::One()));
  // Keeps its memory between calls, which therefore must not run at the same time.
  static std::vector<ConvexPart> convexParts;
  convexParts.clear();
  Colliders::Get().Update(layerMask);
  Colliders::Get().ForEachWithin(bounds, layerMask, [&](Collider& collider) {
    if (Counts(collider, triggers)) collider.AddConvexParts(bounds, convexParts);
  });
  const ConvexPart box{OrientedBox{center, halfSize, rotation}};
  // The bounds enclose the rotated box and may reach colliders beside it, so each part needs this
  // exact test. The first match wins, not the nearest.
  const auto met =
      std::ranges::find_if(convexParts, [&](const ConvexPart& convexPart) { return Overlap(box, convexPart); });
  return met == convexParts.end() ? nullptr : met->collider;
}

bool Physics::LayersCollide(int a, int b) {
  // If layer 5 ignores only layer 3, its mask is 8, and 8 >> 3 & 1 gives 1: they do not collide.
  return !(passedLayers.at(a) >> b & 1);
}

int Physics::LayersMetBy(int layer) {
  return static_cast<int>(~passedLayers.at(layer));
}

void Physics::SetLayersCollide(int a, int b, bool collide) {
  for (const auto& [layer, other] : {std::pair{a, b}, std::pair{b, a}}) {
    // Clears the bit of the other layer first, then sets it again only if the two should ignore
    // each other.
    passedLayers.at(layer) = (passedLayers.at(layer) & ~(1u << other)) | (collide ? 0 : 1u << other);
  }
  Colliders::Get().NoteOtherPairs();
}

bool CastBatch::Ask(std::span<const Cast> casts) {
  if (IsWaiting()) return false;
  // The casts run at once; only their delivery waits for another frame.
  _askedInFrame = Time::FrameCount();
  _hits.clear();
  for (const Cast& cast : casts) {
    _hits.push_back(Physics::SphereCast(cast.ray, cast.radius, cast.maxDistance, cast.layerMask, cast.triggers));
  }
  return true;
}

std::optional<std::span<const RaycastHit>> CastBatch::TakeAnswer() {
  // After Ask in frame 7, this returns nothing in frame 7 and the hits once from frame 8 on.
  if (!_askedInFrame || _askedInFrame == Time::FrameCount()) return {};
  _askedInFrame.reset();
  return _hits;
}

}  // namespace engine
