#pragma once

#include <array>
#include <bit>
#include <vector>

#include "engine/physics/BoundsTree.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ConvexPart.h"
#include "engine/physics/Physics.h"

namespace engine {

// All colliders that are active and enabled, layer by layer. They are brought in line with their objects when somebody
// looks at their layer: who asks about the map's walls need not wait for the limbs of ten fighters.
//
// Layers are given as a mask, with one bit for each.
class Colliders {
 public:
  static Colliders& Get();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void NoteMove(Collider& collider);
  void Add(LimbCluster& cluster) { _clusters.push_back(&cluster); }
  void Remove(LimbCluster& cluster) { std::erase(_clusters, &cluster); }
  void Join(Collider& limb, LimbCluster* cluster);
  // Something else has changed that says which colliders notice each other.
  void NoteOtherPairs() { _pairsVersion = ++_lastVersion; }

  // Before any of the questions below but a cast.
  void Update(int layers);

  // All changes are counted, and this is the number of the last one that any collider on these layers has seen: by its
  // coming, going or moving, or by noticing others than before. What a question has found holds until then.
  int64_t Version(int layers) const {
    int64_t version = _pairsVersion;
    ForEachLayer(layers, [&](int layer) { version = std::max(version, _layers[layer].version); });
    return version;
  }
  int64_t Version(const Collider& collider) const { return std::max(_pairsVersion, collider._version); }
  // Those of the layers that have another version.
  int ChangedSince(int64_t version, int layers) const {
    int changed = 0;
    ForEachLayer(layers, [&](int layer) { changed |= Version(1 << layer) > version ? 1 << layer : 0; });
    return changed;
  }
  const std::vector<Collider*>& Triggers() const { return _triggers; }

  // The first that the sweep meets of those for which counts(collider) holds.
  template <class F>
  RaycastHit Cast(const Sweep& sweep, float maxDistance, int layers, const F& counts) {
    Collider* met = nullptr;
    Contact nearest;
    float reach = maxDistance;
    // The map's own layer comes first: behind its walls, nobody has to be looked at.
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
        met = &collider;
      });
    });
    if (!met) return {};
    const Vec3 center = sweep.origin + sweep.direction * nearest.distance;
    return {met, center - nearest.normal * sweep.radius, nearest.normal, nearest.distance};
  }

  // Calls visit(collider) for those near the bounds. The visitor must not add, move or remove any.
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
  std::vector<Collider*>& MovedWith(const Collider& collider);
  // Leaves out the limbs of whoever is far from the way.
  void UpdateOnWay(const Sweep& sweep, float reach, int layer);
  void Place(LimbCluster& cluster);
  void Place(std::vector<Collider*>& moved);
  void TakeOut(Collider& collider);

  std::array<Layer, 32> _layers;
  uint32_t _used = 0;                           // layers that have ever had one
  int64_t _lastVersion = 0, _pairsVersion = 0;  // ten fighters use up some ten thousand a second
  std::vector<Collider*> _triggers;
  std::vector<LimbCluster*> _clusters;
};

}  // namespace engine
