#pragma once

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include "engine/physics/Lanes.h"
#include "engine/physics/Sweep.h"

namespace engine {

// Bounding volume hierarchies. Each leaf holds an item and its bounds, each inner node two children and the bounds of
// both.
using BoundsNode = btDbvtNode;

inline btDbvtVolume VolumeOf(const Bounds& bounds) {
  constexpr float kSkin = 1e-3f;  // added on all sides, so that flat items have a volume
  const Vec3 &c = bounds.center, &e = bounds.extents;
  return btDbvtVolume::FromCE({c.x, c.y, c.z}, {e.x + kSkin, e.y + kSkin, e.z + kSkin});
}

// Finds the leaves in the path of a sweep.
template <class Visitor>
struct TreeWalk {
  static constexpr float kNever = std::numeric_limits<float>::infinity();

  const Lanes origin, radius, per;  // `per` is 1 divided by the sweep's direction, for each axis
  const float& reach;
  const Visitor& visit;

  // Returns the distance at which the sweep enters the node's bounds, or kNever if it does not reach them.
  float Enter(const BoundsNode& node) const {
    const Lanes a = (LanesOf(node.volume.Mins()) - radius - origin) * per;
    const Lanes b = (LanesOf(node.volume.Maxs()) + radius - origin) * per;
    const Lanes in = a < b ? a : b, out = a < b ? b : a;
    const float enter = Greater(Greater(in[0], in[1]), Greater(in[2], 0));
    const float leave = -Greater(Greater(-out[0], -out[1]), Greater(-out[2], -reach));
    return enter <= leave ? enter : kNever;
  }
  static float Greater(float a, float b) { return a > b ? a : b; }

  void Visit(const BoundsNode& node) const {
    if (node.isleaf()) return visit(node.data);
    const BoundsNode *near = node.childs[0], *far = node.childs[1];
    float nearEnter = Enter(*near), farEnter = Enter(*far);
    if (farEnter < nearEnter) {
      std::swap(near, far);
      std::swap(nearEnter, farEnter);
    }
    if (nearEnter < kNever) Visit(*near);
    if (farEnter < kNever && farEnter <= reach) Visit(*far);
  }
};

// Calls visit(item) for every leaf that the sweep may touch within `reach`, the nearest ones first. After a hit,
// `visit` can reduce `reach`, so that leaves further away are skipped.
template <class Visitor>
void ForEachOnWay(const BoundsNode* root, const Sweep& sweep, const float& reach, const Visitor& visit) {
  const auto per = [](float speed) { return 1 / (speed == 0 ? 1e-30f : speed); };
  const Vec3& way = sweep.direction;
  const TreeWalk<Visitor> walk{LanesOf(sweep.origin), LanesOf(Vec3::One() * sweep.radius),
                               LanesOf(Vec3{per(way.x), per(way.y), per(way.z)}), reach, visit};
  if (root && walk.Enter(*root) < walk.kNever) walk.Visit(*root);
}

// Calls visit(item) for every leaf whose bounds overlap the volume.
template <class Visitor>
void ForEachWithin(const BoundsNode* node, const btDbvtVolume& volume, const Visitor& visit) {
  if (!node || !Intersect(node->volume, volume)) return;
  if (node->isleaf()) return visit(node->data);
  ForEachWithin(node->childs[0], volume, visit);
  ForEachWithin(node->childs[1], volume, visit);
}

}  // namespace engine
