#include "engine/physics/Colliders.h"

#include "engine/base/Time.h"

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
  const int layer = collider.Owner().Layer();
  if (collider._layer != layer) {
    TakeOut(collider);
    collider._layer = layer;
    NoteOtherPairs();
  }
  if (collider._movedIndex >= 0) return;
  std::vector<Collider*>& moved = _layers.at(layer).moved;
  collider._movedIndex = static_cast<int>(moved.size());
  moved.push_back(&collider);
  _used |= 1u << layer;
}

void Colliders::Remove(Collider& collider) {
  if (collider.IsTrigger()) std::erase(_triggers, &collider);
  TakeOut(collider);
}

void Colliders::TakeOut(Collider& collider) {
  Layer& layer = _layers[collider._layer];
  if (collider._movedIndex >= 0) layer.moved[std::exchange(collider._movedIndex, -1)] = nullptr;
  if (!collider._leaf) return;
  layer.tree.remove(static_cast<BoundsNode*>(std::exchange(collider._leaf, nullptr)));
  --layer.count;
  layer.version = ++_lastVersion;
}

void Colliders::Update(int layers) {
  ForEachLayer(layers, [this](int layer) {
    if (!_layers[layer].moved.empty()) Update(_layers[layer]);
  });
}

void Colliders::UpdateOnceAFrame(int layers) {
  ForEachLayer(layers, [this](int layer) {
    if (_layers[layer].updatedInFrame != Time::FrameCount()) Update(1 << layer);
  });
}

void Colliders::Update(Layer& layer) {
  layer.updatedInFrame = Time::FrameCount();
  layer.version = ++_lastVersion;
  for (Collider* collider : layer.moved) {
    if (!collider) continue;
    collider->_movedIndex = -1;
    collider->_version = layer.version;
    collider->_placedBounds = collider->Place();
    btDbvtVolume volume = VolumeOf(collider->_placedBounds);
    if (collider->_leaf) {
      // What moves will move on: the leaf gets some room, for a few frames of a run.
      constexpr float kRoom = 0.25f;
      layer.tree.update(static_cast<BoundsNode*>(collider->_leaf), volume, kRoom);
    } else {
      collider->_leaf = layer.tree.insert(volume, collider);
      ++layer.count;
    }
  }
  layer.moved.clear();
  if (layer.count > 2 * layer.arrangedCount) {
    layer.tree.optimizeTopDown();
    layer.arrangedCount = layer.count;
  }
}

}  // namespace engine
