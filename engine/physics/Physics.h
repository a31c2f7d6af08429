#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/physics/Collider.h"

// This folder has collisions and physics: colliders and queries, rigid bodies, joints, and a capsule for characters.

namespace engine {

// The first collider that a query hit.
struct RaycastHit {
  Ref<Collider> collider;  // null if nothing was hit
  Vec3 point, normal;      // the point on the collider's surface, and the surface's normal there
  float distance = 0;      // the distance covered; for a sphere cast, by its centre

  explicit operator bool() const { return static_cast<bool>(collider); }
  SceneObject* Object() const { return collider ? &collider->Owner() : nullptr; }
};

// Whether a query hits triggers.
enum class Triggers { Meet, Ignore };

// Queries against the colliders at the current poses of their objects. A query ignores colliders in which it starts,
// and the back of a mesh.
class Physics {
 public:
  // Masks have one bit for each layer. The default mask leaves out this layer.
  static constexpr int kIgnoredLayer = 2;
  static constexpr int kDefaultLayers = ~(1 << kIgnoredLayer);
  static constexpr float kNoLimit = std::numeric_limits<float>::infinity();

  static constexpr Vec3 kGravity{0, -9.81f, 0};

  // The direction need not be normalised. With a zero direction, nothing is hit.
  static RaycastHit Raycast(const Ray& ray, float maxDistance = kNoLimit, int layerMask = kDefaultLayers,
                            Triggers triggers = Triggers::Meet);
  static RaycastHit SphereCast(const Ray& ray, float radius, float maxDistance = kNoLimit,
                               int layerMask = kDefaultLayers, Triggers triggers = Triggers::Meet);
  static RaycastHit Linecast(const Vec3& from, const Vec3& to, int layerMask = kDefaultLayers,
                             Triggers triggers = Triggers::Meet);
  // The first hit of each ray, in the order of `rays`.
  static std::vector<RaycastHit> RaycastAll(std::span<const Ray> rays, float maxDistance = kNoLimit,
                                            int layerMask = kDefaultLayers);
  // One of the colliders that overlap the box, or null. A mesh is hollow: only its triangles count.
  static Collider* OverlapBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation = {},
                              int layerMask = kDefaultLayers, Triggers triggers = Triggers::Meet);

  // Whether bodies, capsules and triggers on these two layers detect each other. By default all do.
  static bool LayersCollide(int a, int b);
  static int LayersMetBy(int layer);  // mask of the layers that detect this layer, with one bit for each
  static void SetLayersCollide(int a, int b, bool collide);
};

// Raycasts and sphere casts whose results are read in a later frame. The results show the world at the time of Ask. Use
// the same object again, because it keeps its memory.
class CastBatch {
 public:
  struct Cast {
    Ray ray;
    float maxDistance = Physics::kNoLimit;
    int layerMask = Physics::kDefaultLayers;
    float radius = 0;  // above 0: a sphere cast
    Triggers triggers = Triggers::Meet;
  };

  // Starts the casts. Returns false and does nothing if the last results have not been taken yet.
  bool Ask(std::span<const Cast> casts);
  bool IsWaiting() const { return _askedInFrame.has_value(); }
  // Returns one result for each cast, from the frame after Ask on. The results can be taken once, and stay valid until
  // the next Ask. Returns no value if there are none to take.
  std::optional<std::span<const RaycastHit>> TakeAnswer();

 private:
  std::vector<RaycastHit> _hits;
  std::optional<int> _askedInFrame;
};

}  // namespace engine
