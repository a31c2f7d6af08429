/*
 * Wraps a Detour mesh and its query object, and answers path questions in the engine's own types.
 * A query starts with Find, which picks the mesh and polygon nearest to a point. FindRoute then
 * collects the polygons to the goal, and Corners turns them into points to walk through. Results
 * and filters live in arrays and objects that the mesh reuses, so a later call overwrites them.
 * Obstacles never change the geometry, just the flags that filters test.
 */
#include "engine/navigation/NavMesh.h"

#include <recastnavigation/DetourNavMeshQuery.h>

#include "engine/navigation/NavBuilder.h"

namespace engine {

// Arrays of NavPolygon are passed straight to Detour, so a Detour build with 64-bit references
// must fail here.
static_assert(std::is_same_v<NavPolygon, dtPolyRef>);

// Creates empty Detour objects, which are unusable until Read has initialized them.
NavMesh::NavMesh()
    : _mesh(std::make_unique<dtNavMesh>()),
      _query(std::make_unique<dtNavMeshQuery>()),
      _filter(std::make_unique<dtQueryFilter>()) {}
// Defined here because the header only declares the Detour classes, and unique_ptr needs their
// full types to delete them.
NavMesh::~NavMesh() = default;

std::unique_ptr<NavMesh> NavMesh::Read(std::string bytes, std::vector<Ref<NavLink>> links,
                                       std::vector<Ref<NavObstacle>> obstacles) {
  constexpr int kMaxSearched = 4096;  // maximum number of polygons searched for a path
  // Detour reads the header before anything else, so shorter data must not reach it. The empty
  // result of BuildNavMesh also ends here.
  if (bytes.size() < sizeof(dtMeshHeader)) return nullptr;
  std::unique_ptr<NavMesh> mesh(new NavMesh);
  mesh->_bytes = std::move(bytes);
  mesh->_links = std::move(links);
  mesh->_obstacles = std::move(obstacles);
  // Detour keeps pointers into this buffer, so the address is taken after the move into the
  // member. The flags value 0 leaves the ownership with _bytes.
  auto* const data = reinterpret_cast<unsigned char*>(mesh->_bytes.data());
  if (dtStatusFailed(mesh->_mesh->init(data, static_cast<int>(mesh->_bytes.size()), 0)) ||
      dtStatusFailed(mesh->_query->init(mesh->_mesh.get(), kMaxSearched))) {
    return nullptr;
  }
  mesh->ApplyObstacles();
  return mesh;
}

// Each call changes the one shared filter, so use the result before the next call. A polygon
// passes if its flags share a bit with the mask, so flags of 0 block it even with kAllAreas.
const dtQueryFilter* NavMesh::FilterOf(const NavFilter& filter) {
  _filter->setIncludeFlags(static_cast<unsigned short>(filter.areaMask));
  return _filter.get();
}

void NavMesh::ApplyObstacles() {
  // The const overload of getTile is the public one. The mesh consists of a single tile.
  const dtMeshTile& tile = *std::as_const(*_mesh).getTile(0);
  // Polygons from offMeshBase on are links, which keep their flags.
  for (dtPoly& polygon : std::span(tile.polys, tile.header->offMeshBase)) {
    if (polygon.getArea() == NavSource::kOpenArea) continue;
    // Area 1 belongs to obstacle 0, and area 3 to obstacle 2.
    const Ref<NavObstacle>& obstacle = _obstacles.at(polygon.getArea() - NavSource::kFirstObstacleArea);
    polygon.flags = obstacle && obstacle->IsActiveAndEnabled() ? 0 : 1 << static_cast<int>(NavArea::Walkable);
  }
  ++_version;
}

NavSpot NavMesh::Find(const Vec3& point, const Vec3& reach, const NavFilter& filter) {
  NavSpot nearest;
  for (NavSurface* surface : NavSurface::Active()) {
    // The type is compared first, because Mesh may have to build the mesh.
    NavMesh* const mesh = surface->AgentTypeId() == filter.agentTypeId ? surface->Mesh() : nullptr;
    const NavSpot spot = mesh ? mesh->Nearest(point, reach, filter) : NavSpot{};
    if (spot && (!nearest || Distance(spot.position, point) < Distance(nearest.position, point))) nearest = spot;
  }
  return nearest;
}

NavSpot NavMesh::Nearest(const Vec3& point, const Vec3& reach, const NavFilter& filter) {
  // Excludes links, because agents do not stand on them.
  const NavFilter ground{filter.agentTypeId, filter.areaMask & ~(1 << static_cast<int>(NavArea::Jump))};
  NavSpot spot;
  _query->findNearestPoly(&point.x, &reach.x, FilterOf(ground), &spot.polygon, &spot.position.x);
  // A polygon of 0 means that nothing was found. The mesh then stays null, which makes the spot
  // false.
  if (spot.polygon) spot.mesh = this;
  return spot;
}

// The returned polygons point into _route, which Raycast also fills. Use them before calling
// either function.
NavRoute NavMesh::FindRoute(const NavSpot& start, const Vec3& goal, const NavFilter& filter) {
  const NavSpot end = Nearest(goal, kSearchExtents, filter);
  int count = 0;
  if (end) {
    _query->findPath(start.polygon, end.polygon, &start.position.x, &end.position.x, FilterOf(filter), _route.data(),
                     &count, kMaxPolygons);
  }
  while (count > 0 && _mesh->getOffMeshConnectionByRef(_route[count - 1])) --count;
  // Links at the end were cut off, so that the route ends on ground: a ground polygon followed by
  // a link leaves a count of 1.
  if (count == 0) return {};
  NavRoute route{NavPathStatus::Complete, {_route.data(), static_cast<size_t>(count)}, end.position};
  // If the goal cannot be reached, Detour returns the way to the polygon nearest to it. The end
  // must then move onto that last polygon.
  if (route.polygons.back() != end.polygon) {
    route.status = NavPathStatus::Partial;
    _query->closestPointOnPoly(route.polygons.back(), &end.position.x, &route.end.x, nullptr);
  }
  return route;
}

std::span<const NavCorner> NavMesh::Corners(const Vec3& start, const Vec3& end, std::span<const NavPolygon> polygons) {
  constexpr int kMaxCorners = std::tuple_size_v<decltype(_corners)>;
  float positions[kMaxCorners][3];
  unsigned char kinds[kMaxCorners];
  NavPolygon entered[kMaxCorners];
  int count = 0;
  _query->findStraightPath(&start.x, &end.x, polygons.data(), static_cast<int>(polygons.size()), positions[0], kinds,
                           entered, &count, kMaxCorners);
  // A corner where a link begins stores the link's polygon, which LinkAt can resolve. Paths with
  // more than 128 corners are cut short.
  for (int i = 0; i < count; ++i) {
    _corners[i] = {{positions[i][0], positions[i][1], positions[i][2]},
                   kinds[i] & DT_STRAIGHTPATH_OFFMESH_CONNECTION ? entered[i] : 0};
  }
  return {_corners.data(), static_cast<size_t>(count)};
}

std::optional<NavEdgeHit> NavMesh::Raycast(const NavSpot& start, const Vec3& to, const NavFilter& filter) {
  float part = 0;
  int count = 0;
  NavEdgeHit hit;
  _query->raycast(start.polygon, &start.position.x, &to.x, FilterOf(filter), &part, &hit.normal.x, _route.data(),
                  &count, kMaxPolygons);
  // Detour reports a huge value if the ray meets no edge. Otherwise, 0.4 on a walk from x = 0 to x
  // = 10 means a hit at x = 4.
  if (part > 1) return {};
  const Vec3 point = Lerp(start.position, to, part);
  // The ray ignores height, so the point is moved onto the last polygon it visited.
  _query->closestPointOnPoly(count > 0 ? _route[count - 1] : start.polygon, &point.x, &hit.position.x, nullptr);
  return hit;
}

// Ground polygons have no connection and give null. For links, userId is the index in the list
// passed to Read.
NavLink* NavMesh::LinkAt(NavPolygon polygon) const {
  const dtOffMeshConnection* const link = _mesh->getOffMeshConnectionByRef(polygon);
  return link ? _links.at(link->userId).Get() : nullptr;
}

}  // namespace engine
