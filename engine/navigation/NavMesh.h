#pragma once

#include <memory>

#include "engine/navigation/NavSurface.h"

class dtNavMesh;
class dtNavMeshQuery;
class dtPathCorridor;
class dtQueryFilter;

namespace engine {

using NavPolygon = unsigned;

// A position on a mesh.
struct NavSpot {
  Ref<NavMesh> mesh;
  NavPolygon polygon = 0;
  Vec3 position;

  explicit operator bool() const { return static_cast<bool>(mesh); }
};

// The polygons along a path.
struct NavRoute {
  NavPathStatus status = NavPathStatus::Invalid;
  std::span<const NavPolygon> polygons;
  Vec3 end;
};

struct NavCorner {
  Vec3 position;
  NavPolygon link = 0;  // the link that begins at this corner, or 0
};

// The polygons of one surface. Returned lists are valid until the next call of the same function.
class NavMesh : public Object {
 public:
  // Maximum distance between a surface and the start or goal of a path.
  static constexpr Vec3 kSearchExtents{2, 4, 2};
  static constexpr int kMaxPolygons = 512;  // maximum number of polygons in a route

  // Returns null if the data is invalid.
  static std::unique_ptr<NavMesh> Read(std::string bytes, std::vector<Ref<NavLink>> links,
                                       std::vector<Ref<NavObstacle>> obstacles);
  ~NavMesh() override;

  // The nearest position on all active surfaces, among the polygons within `reach` along each axis.
  static NavSpot Find(const Vec3& point, const Vec3& reach, const NavFilter& filter);
  NavRoute FindRoute(const NavSpot& start, const Vec3& goal, const NavFilter& filter);
  std::span<const NavCorner> Corners(const Vec3& start, const Vec3& end, std::span<const NavPolygon> polygons);
  std::optional<NavEdgeHit> Raycast(const NavSpot& start, const Vec3& to, const NavFilter& filter);
  NavLink* LinkAt(NavPolygon polygon) const;

  // Enables and disables polygons according to the obstacles.
  void ApplyObstacles();
  int Version() const { return _version; }  // increases with each call of ApplyObstacles

  dtNavMeshQuery& Query() { return *_query; }
  const dtQueryFilter* FilterOf(const NavFilter& filter);

 private:
  NavMesh();
  NavSpot Nearest(const Vec3& point, const Vec3& reach, const NavFilter& filter);

  std::string _bytes;
  std::unique_ptr<dtNavMesh> _mesh;
  std::unique_ptr<dtNavMeshQuery> _query;
  std::unique_ptr<dtQueryFilter> _filter;
  std::vector<Ref<NavLink>> _links;
  std::vector<Ref<NavObstacle>> _obstacles;
  int _version = 0;
  std::array<NavPolygon, kMaxPolygons> _route;
  std::array<NavCorner, 128> _corners;
};

}  // namespace engine
