/*
 * Answers navigation queries by finding a start spot with NavMesh::Find and passing the rest to
 * the mesh of that spot. The goal is therefore searched on the start's surface alone. Results are
 * copied out of the mesh's reused arrays, so callers can keep them. The tables of agent types and
 * area names are constant.
 */
#include "engine/navigation/Navigation.h"

#include "engine/navigation/NavMesh.h"

namespace engine {

namespace {

constexpr NavAgentType kAgentTypes[] = {
    {.id = 0, .name = "Humanoid", .radius = 0.45f, .height = 1.9f, .stepHeight = 0.4f, .slopeLimit = 45},
    {.id = 1, .name = "TurretMovable", .radius = 0.6f, .height = 1.2f, .stepHeight = 0.25f, .slopeLimit = 35},
    // A copter hovers above its surface. So the surface includes low obstacles, and excludes areas below roofs.
    {.id = 2, .name = "Copter", .radius = 0.9f, .height = 3.5f, .stepHeight = 1.3f, .slopeLimit = 60},
};
// The order must match NavArea, because the index is also the bit in an area mask: "Jump" is 2, so
// its bit is 4.
constexpr std::string_view kAreaNames[] = {"Walkable", "Not Walkable", "Jump"};

}  // namespace

float NavPath::Length() const {
  float length = 0;
  // Starts at 1, so a path with fewer than two corners has length 0.
  for (size_t i = 1; i < corners.size(); ++i) length += Distance(corners[i - 1], corners[i]);
  return length;
}

std::span<const NavAgentType> Navigation::AgentTypes() {
  return kAgentTypes;
}

const NavAgentType* Navigation::FindAgentType(std::string_view name) {
  const auto found = std::ranges::find(kAgentTypes, name, &NavAgentType::name);
  return found == std::end(kAgentTypes) ? nullptr : found;
}

const NavAgentType* Navigation::FindAgentType(int id) {
  const auto found = std::ranges::find(kAgentTypes, id, &NavAgentType::id);
  return found == std::end(kAgentTypes) ? nullptr : found;
}

int Navigation::AreaIndex(std::string_view name) {
  const auto found = std::ranges::find(kAreaNames, name);
  return found == std::end(kAreaNames) ? -1 : static_cast<int>(found - kAreaNames);
}

std::optional<Vec3> Navigation::Sample(const Vec3& point, float maxDistance, const NavFilter& filter) {
  const NavSpot spot = NavMesh::Find(point, Vec3::One() * maxDistance, filter);
  // The search covers a cube, whose corners are farther away than maxDistance. With a maximum of
  // 2, a spot offset by 1.5 along x and z is in the cube, but 2.12 away.
  if (!spot || Distance(spot.position, point) > maxDistance) return {};
  return spot.position;
}

std::optional<NavEdgeHit> Navigation::Raycast(const Vec3& from, const Vec3& to, const NavFilter& filter) {
  const NavSpot start = NavMesh::Find(from, NavMesh::kSearchExtents, filter);
  if (!start) return NavEdgeHit{from, {}};
  return start.mesh->Raycast(start, to, filter);
}

bool Navigation::CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, const NavFilter& filter) {
  // The old result is cleared first, so a failed call leaves no corners. Clearing keeps the
  // vector's memory.
  path.status = NavPathStatus::Invalid;
  path.corners.clear();
  path.goal = to;
  const NavSpot start = NavMesh::Find(from, NavMesh::kSearchExtents, filter);
  if (!start) return false;
  const NavRoute route = start.mesh->FindRoute(start, to, filter);
  path.status = route.status;
  if (route.status == NavPathStatus::Invalid) return false;
  for (const NavCorner& corner : start.mesh->Corners(start.position, route.end, route.polygons)) {
    path.corners.push_back(corner.position);
  }
  // A partial path also counts as success, so check the status if the goal must be reached.
  return true;
}

}  // namespace engine
