#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"

namespace engine {
class Mesh;
class Model;
class TriangleTree;
}  // namespace engine

namespace backend {

// What stops a bullet on one map. It has a tree of its own, since the physics is one world for the whole process, and a
// test shares that with the client's scene.
class MapWalls {
 public:
  // Each is built once. A map without a model has no walls.
  static const MapWalls& Of(const std::string& systemName);

  explicit MapWalls(const engine::Model* model);
  ~MapWalls();

  // As with the client's rays, a wall in which the line begins is not in its way.
  bool IsFree(const engine::Vec3& from, const engine::Vec3& to) const;

 private:
  std::unique_ptr<engine::Mesh> _mesh;
  std::shared_ptr<const engine::TriangleTree> _tree;
};

}  // namespace backend
