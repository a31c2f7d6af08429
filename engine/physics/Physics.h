#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/physics/Collider.h"

// This folder has what is solid: colliders and the questions asked of them, rigid bodies, and the capsule that walks.

namespace engine {

// What a query met first.
struct RaycastHit {
  Ref<Collider> collider;  // null: nothing
  Vec3 point, normal;      // of the collider's surface
  float distance = 0;      // for a sphere, the way of its centre

  explicit operator bool() const { return static_cast<bool>(collider); }
  SceneObject* Object() const { return collider ? &collider->Owner() : nullptr; }
};

// Whether a query meets triggers.
enum class Triggers { Meet, Ignore };

// Questions about the colliders, which stand where their objects stand at this moment. A query does not meet what it
// begins in, nor the back of a mesh.
class Physics {
 public:
  // One bit a layer. Without a mask, queries pass the layer that is kept for things that they shall not meet.
  static constexpr int kIgnoredLayer = 2;
  static constexpr int kDefaultLayers = ~(1 << kIgnoredLayer);
  static constexpr float kNoLimit = std::numeric_limits<float>::infinity();

  static constexpr Vec3 kGravity{0, -9.81f, 0};

  // The direction need not have length 1. One without a length meets nothing.
  static RaycastHit Raycast(const Ray& ray, float maxDistance = kNoLimit, int layerMask = kDefaultLayers,
                            Triggers triggers = Triggers::Meet);
  static RaycastHit SphereCast(const Ray& ray, float radius, float maxDistance = kNoLimit,
                               int layerMask = kDefaultLayers, Triggers triggers = Triggers::Meet);
  static RaycastHit Linecast(const Vec3& from, const Vec3& to, int layerMask = kDefaultLayers,
                             Triggers triggers = Triggers::Meet);
  // What each ray meets first, in their order.
  static std::vector<RaycastHit> RaycastAll(std::span<const Ray> rays, float maxDistance = kNoLimit,
                                            int layerMask = kDefaultLayers);
  // One of the colliders that reach into the box, or null. Of a mesh only the triangles count, not what they enclose.
  static Collider* OverlapBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation = {},
                              int layerMask = kDefaultLayers, Triggers triggers = Triggers::Meet);

  // Whether bodies, capsules and triggers on these two layers take notice of each other. At first all do.
  static bool LayersCollide(int a, int b);
  static int LayersMetBy(int layer);  // one bit for each
  static void SetLayersCollide(int a, int b, bool collide);
};

// Casts that are asked in one frame and answered in a later one, about the world as it was. It keeps its memory.
class CastBatch {
 public:
  struct Cast {
    Ray ray;
    float maxDistance = Physics::kNoLimit;
    int layerMask = Physics::kDefaultLayers;
    float radius = 0;  // of a sphere
    Triggers triggers = Triggers::Meet;
  };

  // False, and nothing is asked, while the last answer has not been taken.
  bool Ask(std::span<const Cast> casts);
  bool IsWaiting() const { return _askedInFrame.has_value(); }
  // A hit for each cast, once, good until the next question. Nothing: there is no answer yet, which is not the same as
  // that nothing was met.
  std::optional<std::span<const RaycastHit>> TakeAnswer();

 private:
  std::vector<RaycastHit> _hits;
  std::optional<int> _askedInFrame;
};

}  // namespace engine
