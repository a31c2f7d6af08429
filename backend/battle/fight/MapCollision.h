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

// What stops a bullet on one map. It has a tree of its own, since the physics is one world for the whole process, and a
// test shares that with the client's scene.
class MapCollision {
 public:
  // Each map's walls are built once. A map without a model has no walls.
  static const MapCollision& Of(const std::string& systemName);

  explicit MapCollision(const engine::Model* model);
  ~MapCollision();

  // As with the client's rays, a wall in which the line begins is not in its way.
  bool IsLineFree(const engine::Vec3& from, const engine::Vec3& to) const;
  // The first surface that a ball meets on its way from `from` to `from + step`. Unlike bullets, thrown things pass the
  // scenery that breaks.
  std::optional<ThrowFlight::Hit> FindBounce(const engine::Vec3& from, const engine::Vec3& step, float radius) const;
  // The first thing below this point; nothing when there is none within so many metres.
  std::optional<engine::Vec3> GroundBelow(const engine::Vec3& point, float depth) const;
  // Whether somebody can stand here: on the ground or an edge of it, or on a ladder.
  bool CanStandAt(const engine::Vec3& feet) const;
  // Whether there is a way from one place to another that is no longer than this: straight ahead, round a corner, or
  // however the ground leads.
  bool IsReachable(const engine::Vec3& from, const engine::Vec3& to, float longest) const;
  // How far one who walks from there this way comes before a wall, and so far at most.
  float ClearDistance(const engine::Vec3& from, const engine::Vec3& direction, float longest) const;

 private:
  bool IsOpen(const engine::Vec3& from, const engine::Vec3& to) const;
  bool FindWay(const engine::Vec3& from, const engine::Vec3& to, float longest) const;

  std::unique_ptr<engine::Mesh> _mesh, _mapMesh;  // what stops bullets; of that, the map's own layer
  std::shared_ptr<const engine::TriangleTree> _tree, _mapTree;
  std::vector<engine::Bounds> _ladders;
};

}  // namespace backend
