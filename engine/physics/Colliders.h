#pragma once

#include <array>
#include <bit>
#include <vector>

#include "engine/physics/BoundsTree.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ConvexPart.h"
#include "engine/physics/Physics.h"

namespace engine {

// All active and enabled colliders, by layer. Their poses are updated only when a query needs their layer, so a query
// against the map's walls does not update the limbs of ten fighters.
//
// `layers` is always a mask with one bit for each layer.
class Colliders {
 public:
  static Colliders& Get();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void NoteMove(Collider& collider);
  void Add(LimbCluster& cluster) { _clusters.push_back(&cluster); }
  void Remove(LimbCluster& cluster) { std::erase(_clusters, &cluster); }
  void Join(Collider& limb, LimbCluster* cluster);
  // Makes all cached query results invalid. Call it after a change of the rules for which colliders detect each other.
  void NoteOtherPairs() { _pairsVersion = ++_lastVersion; }

  // Call it before any query below except Cast, which updates what it needs.
  void Update(int layers);

  // Returns the version number of the latest change on these layers. It increases when a collider is added, removed or
  // moved, and when the rules for which colliders detect each other change. A cached query result is valid until the
  // version changes.
  int64_t Version(int layers) const {
    int64_t version = _pairsVersion;
    ForEachLayer(layers, [&](int layer) { version = std::max(version, _layers[layer].version); });
    return version;
  }
  int64_t Version(const Collider& collider) const { return std::max(_pairsVersion, collider._version); }
  // Returns the mask of those layers that have changed since `version`.
  int ChangedSince(int64_t version, int layers) const {
    int changed = 0;
    ForEachLayer(layers, [&](int layer) { changed |= Version(1 << layer) > version ? 1 << layer : 0; });
    return changed;
  }
  const std::vector<Collider*>& Triggers() const { return _triggers; }

  // The first collider hit by the sweep for which counts(collider) is true.
  template <class F>
  RaycastHit Cast(const Sweep& sweep, float maxDistance, int layers, const F& counts) {
    Collider* nearestCollider = nullptr;
    Contact nearest;
    float reach = maxDistance;
    // The map's layer is the first one. Colliders behind its walls then need not be tested.
    ForEachLayer(layers, [&](int layer) {
      UpdateOnWay(sweep, reach, layer);
      ForEachOnWay(_layers[layer].tree.m_root, sweep, reach, [&](void* thing) {
        Collider& collider = *static_cast<Collider*>(thing);
        const bool isElsewhere = collider._movedIndex >= 0;
        if (isElsewhere || !counts(collider)) return;
        const Contact contact = collider.Intersect(sweep, reach);
        if (contact.distance > reach || contact.distance >= nearest.distance) return;
        nearest = contact;
        reach = contact.distance;
        nearestCollider = &collider;
      });
    });
    if (!nearestCollider) return {};
    const Vec3 center = sweep.origin + sweep.direction * nearest.distance;
    return {nearestCollider, center - nearest.normal * sweep.radius, nearest.normal, nearest.distance};
  }

  // Calls visit(collider) for those near the bounds. The visitor must not add, move or remove colliders.
  template <class F>
  void ForEachWithin(const Bounds& bounds, int layers, const F& visit) const {
    const btDbvtVolume volume = VolumeOf(bounds);
    ForEachLayer(layers, [&](int layer) {
      engine::ForEachWithin(_layers[layer].tree.m_root, volume,
                            [&](void* thing) { visit(*static_cast<Collider*>(thing)); });
    });
  }

 private:
  struct Layer {
    btDbvt tree;
    std::vector<Collider*> moved;
    int count = 0, arrangedCount = 0;
    int64_t version = 0;
  };

  template <class F>
  void ForEachLayer(int layers, const F& visit) const {
    for (uint32_t left = layers & _used; left != 0; left &= left - 1) visit(std::countr_zero(left));
  }
  std::vector<Collider*>& MovedListOf(const Collider& collider);
  // Updates the moved colliders of the layer, except those of limb clusters far from the sweep.
  void UpdateOnWay(const Sweep& sweep, float reach, int layer);
  void Place(LimbCluster& cluster);
  void Place(std::vector<Collider*>& moved);
  void TakeOut(Collider& collider);

  std::array<Layer, 32> _layers;
  uint32_t _used = 0;                           // layers that have ever had a collider
  int64_t _lastVersion = 0, _pairsVersion = 0;  // 64 bits, because ten fighters use some ten thousand versions a second
  std::vector<Collider*> _triggers;
  std::vector<LimbCluster*> _clusters;
};

}  // namespace engine
