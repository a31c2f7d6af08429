#pragma once

#include <vector>

#include "engine/physics/BoundsTree.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Piece.h"

namespace engine {

// All colliders that are active and enabled, brought in line with their objects when somebody looks.
class Colliders {
 public:
  static Colliders& Get();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void NoteMove(Collider& collider);

  void Update();
  const std::vector<Collider*>& Triggers() const { return _triggers; }

  // The first that the sweep meets of those for which counts(collider) holds.
  template <class F>
  RaycastHit Cast(const Sweep& sweep, float maxDistance, const F& counts) const {
    Collider* met = nullptr;
    Contact nearest;
    float reach = maxDistance;
    ForEachOnWay(_tree.m_root, sweep, reach, [&](void* thing) {
      Collider& collider = *static_cast<Collider*>(thing);
      if (!counts(collider)) return;
      const Contact contact = collider.Meet(sweep, reach);
      if (contact.distance > reach || contact.distance >= nearest.distance) return;
      nearest = contact;
      reach = contact.distance;
      met = &collider;
    });
    if (!met) return {};
    const Vec3 center = sweep.origin + sweep.direction * nearest.distance;
    return {met, center - nearest.normal * sweep.radius, nearest.normal, nearest.distance};
  }

  // Calls visit(collider) for those near the bounds. The visitor must not add, move or remove any.
  template <class F>
  void ForEachWithin(const Bounds& bounds, const F& visit) const {
    engine::ForEachWithin(_tree.m_root, VolumeOf(bounds), [&](void* thing) { visit(*static_cast<Collider*>(thing)); });
  }

 private:
  btDbvt _tree;
  std::vector<Collider*> _moved, _triggers;
  int _count = 0, _arrangedCount = 0;
};

}  // namespace engine
