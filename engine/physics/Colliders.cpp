#include "engine/physics/Colliders.h"

namespace engine {

Colliders& Colliders::Get() {
  // Outlives every static that may still hold a scene.
  static Colliders& colliders = *new Colliders;
  return colliders;
}

void Colliders::Add(Collider& collider) {
  // The first reference to an object takes memory: now, and not in the frame of the first hit.
  const Ref<Collider> first = &collider;
  if (collider.IsTrigger()) _triggers.push_back(&collider);
  NoteMove(collider);
}

void Colliders::NoteMove(Collider& collider) {
  if (collider._movedIndex >= 0) return;
  collider._movedIndex = static_cast<int>(_moved.size());
  _moved.push_back(&collider);
}

void Colliders::Remove(Collider& collider) {
  if (collider.IsTrigger()) std::erase(_triggers, &collider);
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
    collider->_placedBounds = collider->Place();
    btDbvtVolume volume = VolumeOf(collider->_placedBounds);
    if (collider->_leaf) {
      // What moves will move on: the leaf gets some room, for a few frames of a run.
      constexpr float kRoom = 0.25f;
      _tree.update(static_cast<BoundsNode*>(collider->_leaf), volume, kRoom);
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

}  // namespace engine
