#include "engine/physics/Colliders.h"

namespace engine {

Colliders& Colliders::Get() {
  // Outlives every static that may still hold a scene.
  static Colliders& colliders = *new Colliders;
  return colliders;
}

void Colliders::NoteMove(Collider& collider) {
  if (collider._movedIndex >= 0) return;
  collider._movedIndex = static_cast<int>(_moved.size());
  _moved.push_back(&collider);
}

void Colliders::Remove(Collider& collider) {
  if (collider._movedIndex >= 0) _moved[std::exchange(collider._movedIndex, -1)] = nullptr;
  if (!collider._leaf) return;
  _tree.remove(static_cast<BoundsNode*>(std::exchange(collider._leaf, nullptr)));
  --_count;
}

void Colliders::Update() {
  if (_moved.empty()) return;
  for (Collider* collider : _moved) {
    if (!collider) continue;
    collider->_movedIndex = -1;
    btDbvtVolume volume = VolumeOf(collider->Place());
    if (collider->_leaf) {
      // What moves will move on: the leaf gets some room.
      _tree.update(static_cast<BoundsNode*>(collider->_leaf), volume, 0.1f);
    } else {
      collider->_leaf = _tree.insert(volume, collider);
      ++_count;
    }
  }
  _moved.clear();
  if (_count > 2 * _arrangedCount) {
    _tree.optimizeTopDown();
    _arrangedCount = _count;
  }
}

RaycastHit Colliders::Cast(const Sweep& sweep, float maxDistance, int layerMask) const {
  const Collider* met = nullptr;
  Contact nearest;
  float reach = maxDistance;
  ForEachOnWay(_tree.m_root, sweep, reach, [&](void* thing) {
    const Collider& collider = *static_cast<const Collider*>(thing);
    if (!(layerMask >> collider.Owner().Layer() & 1)) return;
    if (collider.isTrigger && !Physics::queriesHitTriggers) return;
    const Contact contact = collider.Meet(sweep, reach);
    if (contact.distance > reach || contact.distance >= nearest.distance) return;
    nearest = contact;
    reach = contact.distance;
    met = &collider;
  });
  if (!met) return {};
  const Vec3 center = sweep.origin + sweep.direction * nearest.distance;
  return {const_cast<Collider*>(met), center - nearest.normal * sweep.radius, nearest.normal, nearest.distance};
}

}  // namespace engine
