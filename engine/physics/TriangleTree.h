#pragma once

#include <memory>

#include "engine/physics/BoundsTree.h"
#include "engine/physics/ConvexPart.h"
#include "engine/render/Mesh.h"

namespace engine {

// A mesh's triangles in a bounding volume hierarchy. Colliders of the same mesh share it.
class TriangleTree {
 public:
  static std::shared_ptr<const TriangleTree> Of(Mesh& mesh);

  // Calls visit(triangle) for those that a sweep may touch; see ForEachOnWay in BoundsTree.h. All in the mesh's own
  // space.
  template <class Visitor>
  void ForEachOnWay(const Sweep& sweep, const float& reach, const Visitor& visit) const {
    engine::ForEachOnWay(_nodes.data(), sweep, reach, [&](void* thing) { visit(*static_cast<Triangle*>(thing)); });
  }
  template <class Visitor>
  void ForEachWithin(const Bounds& bounds, const Visitor& visit) const {
    engine::ForEachWithin(_nodes.data(), VolumeOf(bounds), [&](void* thing) { visit(*static_cast<Triangle*>(thing)); });
  }
  const Bounds& LocalBounds() const { return _bounds; }

 private:
  explicit TriangleTree(Mesh& mesh);
  BoundsNode* Build(std::span<Triangle> triangles);

  const Ref<Mesh> _mesh;
  const Bounds _bounds;
  std::vector<Triangle> _triangles;
  std::vector<BoundsNode> _nodes;
};

}  // namespace engine
