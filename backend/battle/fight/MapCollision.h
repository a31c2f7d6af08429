#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "game/net/battle/config/ThrowFlight.h"

namespace engine {
class Mesh;
class Model;
class TriangleTree;
}  // namespace engine

namespace backend {

// The collision geometry of one map. It does not use Physics, because that is a single world for the whole process. In
// tests, the same process also has the client's scene in it.
class MapCollision {
 public:
  // Builds the geometry of each map once. A map without a model has no walls.
  static const MapCollision& Of(const std::string& systemName);

  explicit MapCollision(const engine::Model* model);
  ~MapCollision();

  // Whether no wall is between the two points. Ignores walls that contain `from`, as the client's raycasts do.
  bool IsLineFree(const engine::Vec3& from, const engine::Vec3& to) const;
  // The first surface that a ball of this radius meets on its way from `from` to `from + step`.
  std::optional<ThrowFlight::Hit> FindBounce(const engine::Vec3& from, const engine::Vec3& step, float radius) const;
  // The first surface below the point, or nothing within `depth` metres.
  std::optional<engine::Vec3> GroundBelow(const engine::Vec3& point, float depth) const;
  // Whether a fighter can stand here: on the ground or its edge, or on a ladder.
  bool CanStandAt(const engine::Vec3& feet) const;
  // Whether a fighter can get from one place to the other by a path no longer than `maxMetres`: straight ahead, round
  // a corner, or along the ground.
  bool IsReachable(const engine::Vec3& from, const engine::Vec3& to, float maxMetres) const;
  // The free distance from `from` in this direction, at most `maxMetres`.
  float ClearDistance(const engine::Vec3& from, const engine::Vec3& direction, float maxMetres) const;

 private:
  bool IsOpen(const engine::Vec3& from, const engine::Vec3& to) const;
  bool HasPath(const engine::Vec3& from, const engine::Vec3& to, float maxMetres) const;

  std::unique_ptr<engine::Mesh> _mesh;
  std::shared_ptr<const engine::TriangleTree> _tree;
  std::vector<engine::Bounds> _ladders;
};

}  // namespace backend
