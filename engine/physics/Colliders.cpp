#include "engine/physics/Colliders.h"

namespace engine {

Colliders& Colliders::Get() {
  // Never destroyed, because static objects may still hold a scene at exit.
  static Colliders& colliders = *new Colliders;
  return colliders;
}

void Colliders::Add(Collider& collider) {
  // The first Ref to an object allocates memory. Make one here, so that this does not happen when the collider is hit.
  const Ref<Collider> first = &collider;
  if (collider.IsTrigger()) _triggers.push_back(&collider);
  LimbCluster* const cluster = collider.Owner().GetComponentInParent<LimbCluster>();
  Join(collider, cluster && cluster->IsActiveAndEnabled() ? cluster : nullptr);
  NoteMove(collider);
}

void Colliders::Remove(Collider& collider) {
  if (collider.IsTrigger()) std::erase(_triggers, &collider);
  TakeOut(collider);
  Join(collider, nullptr);
}

void Colliders::Join(Collider& limb, LimbCluster* cluster) {
  if (limb._cluster == cluster) return;
  const bool hasMoved = limb._movedIndex >= 0;
  if (hasMoved) MovedListOf(limb)[std::exchange(limb._movedIndex, -1)] = nullptr;
  if (limb._cluster) std::erase(limb._cluster->_limbs, &limb);
  limb._cluster = cluster;
  if (cluster) cluster->_limbs.push_back(&limb);
  if (hasMoved) NoteMove(limb);
}

std::vector<Collider*>& Colliders::MovedListOf(const Collider& collider) {
  return collider._cluster ? collider._cluster->_moved : _layers[collider._layer].moved;
}

void Colliders::NoteMove(Collider& collider) {
  const int layer = collider.Owner().Layer();
  if (collider._layer != layer) {
    TakeOut(collider);
    collider._layer = layer;
    NoteOtherPairs();
  }
  if (collider._movedIndex >= 0) return;
  std::vector<Collider*>& moved = MovedListOf(collider);
  collider._movedIndex = static_cast<int>(moved.size());
  moved.push_back(&collider);
  if (collider._cluster) collider._cluster->_movedLayers |= 1 << layer;
  _used |= 1u << layer;
}

void Colliders::TakeOut(Collider& collider) {
  if (collider._movedIndex >= 0) MovedListOf(collider)[std::exchange(collider._movedIndex, -1)] = nullptr;
  if (!collider._leaf) return;
  Layer& layer = _layers[collider._layer];
  layer.tree.remove(static_cast<BoundsNode*>(std::exchange(collider._leaf, nullptr)));
  // Place rebuilds the tree when it has more than twice `arrangedCount` colliders. So lower this count when colliders
  // are removed. Otherwise the tree would not be rebuilt while the next map fills it.
  layer.arrangedCount = std::min(layer.arrangedCount, --layer.count);
  layer.version = ++_lastVersion;
}

void Colliders::Update(int layers) {
  ForEachLayer(layers, [this](int layer) { Place(_layers[layer].moved); });
  for (LimbCluster* cluster : _clusters) {
    if (cluster->_movedLayers & layers) Place(*cluster);
  }
}

void Colliders::UpdateOnWay(const Sweep& sweep, float reach, int layer) {
  Place(_layers[layer].moved);
  for (LimbCluster* cluster : _clusters) {
    if (!(cluster->_movedLayers >> layer & 1)) continue;
    const Vec3 toCluster = cluster->Owner().Position() - sweep.origin;
    const Vec3 aside = toCluster - sweep.direction * Clamp(Dot(toCluster, sweep.direction), 0.0f, reach);
    if (aside.Length() <= cluster->radius + sweep.radius) Place(*cluster);
  }
}

void Colliders::Place(LimbCluster& cluster) {
  Place(cluster._moved);
  cluster._movedLayers = 0;
}

void Colliders::Place(std::vector<Collider*>& moved) {
  bool hasGrown = false;
  for (Collider* collider : moved) {
    if (!collider) continue;
    Layer& layer = _layers[collider->_layer];
    collider->_movedIndex = -1;
    collider->_version = layer.version = ++_lastVersion;
    collider->_placedBounds = collider->Place();
    btDbvtVolume volume = VolumeOf(collider->_placedBounds);
    if (collider->_leaf) {
      // Moving colliders usually move again. With this margin around their bounds, the tree need not be updated each
      // time.
      constexpr float kTreeMarginMetres = 0.25f;
      layer.tree.update(static_cast<BoundsNode*>(collider->_leaf), volume, kTreeMarginMetres);
    } else {
      collider->_leaf = layer.tree.insert(volume, collider);
      ++layer.count;
      hasGrown = true;
    }
  }
  moved.clear();
  if (!hasGrown) return;
  for (Layer& layer : _layers) {
    if (layer.count <= 2 * layer.arrangedCount) continue;
    layer.tree.optimizeTopDown();
    layer.arrangedCount = layer.count;
  }
}

}  // namespace engine
