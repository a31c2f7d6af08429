/*
 * Builds a binary tree of bounding volumes over a mesh's triangles and shares it for as long as
 * someone holds it. Of looks for a living tree in a map of weak pointers, which has no lock, and
 * otherwise builds one. The nodes point into the tree's own vectors, so neither vector may
 * reallocate once Build has started.
 */
#include "engine/physics/TriangleTree.h"

namespace engine {

std::shared_ptr<const TriangleTree> TriangleTree::Of(Mesh& mesh) {
  static std::unordered_map<const Mesh*, std::weak_ptr<const TriangleTree>> known;
  std::weak_ptr<const TriangleTree>& entry = known[&mesh];
  std::shared_ptr<const TriangleTree> tree = entry.lock();
  // A new mesh may have the address of a destroyed one.
  if (!tree || tree->_mesh != &mesh) {
    std::erase_if(known, [](const auto& item) { return item.second.expired(); });
    tree.reset(new TriangleTree(mesh));
    // Looked up again, because erase_if may have removed the element that `entry` refers to.
    known[&mesh] = tree;
  }
  return tree;
}

TriangleTree::TriangleTree(Mesh& mesh) : _mesh(&mesh), _bounds(mesh.LocalBounds()) {
  const auto& indices = mesh.Indices();
  const auto corner = [positions = mesh.GetPositions(), &indices](size_t i) { return positions[indices[i]]; };
  _triangles.reserve(indices.size() / 3);
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    _triangles.push_back({corner(i), corner(i + 1), corner(i + 2)});
  }
  if (_triangles.empty()) return;
  // A binary tree with n leaves has 2n - 1 nodes, so 5 triangles need 9. Reserving them keeps the
  // references and child pointers valid while Build appends. With no triangles, the subtraction
  // would wrap round, hence the return above.
  _nodes.reserve(2 * _triangles.size() - 1);
  Build(_triangles);
}

// Splits the triangles into two halves along their longest axis, recursively.
BoundsNode* TriangleTree::Build(std::span<Triangle> triangles) {
  Bounds bounds{triangles[0][0], {}};
  for (const Triangle& triangle : triangles) {
    for (const Vec3& corner : triangle) bounds.Encapsulate(corner);
  }
  BoundsNode& node = _nodes.emplace_back();
  node.volume = VolumeOf(bounds);
  node.childs[1] = nullptr;
  node.data = triangles.data();
  if (triangles.size() == 1) return &node;

  const Vec3& spread = bounds.extents;
  const Vec3 side = spread.x > spread.y && spread.x > spread.z ? Vec3::Right()
                    : spread.y > spread.z                      ? Vec3::Up()
                                                               : Vec3::Forward();
  const auto middle = triangles.begin() + triangles.size() / 2;
  // The sum of the corners is three times their mean and gives the same order. Deeper calls
  // reorder triangles within their own half, so a leaf's pointer stays right.
  std::ranges::nth_element(triangles, middle, {}, [&](const Triangle& triangle) {
    return Dot(triangle[0] + triangle[1] + triangle[2], side);
  });
  node.childs[0] = Build({triangles.begin(), middle});
  node.childs[1] = Build({middle, triangles.end()});
  return &node;
}

}  // namespace engine
