#pragma once

#include <optional>
#include <string_view>

#include "engine/navigation/Navigation.h"
#include "game/maps/NavMeshSurfacesContainer.h"

// The names must be those of the engine's agent types.
ENGINE_ENUM(NavMeshAgentType, int32_t, None = -1, Humanoid, TurretMovable, Copter);

// Tells whether the battle's map has a navigation surface for a type of vehicle or aircraft.
class NavMeshSurfacesController {
 public:
  explicit NavMeshSurfacesController(const NavMeshSurfacesContainer* container);  // null if the map has none
  bool HasAnyNavMeshSurfaceForAgent(NavMeshAgentType at) const;

 private:
  engine::Ref<const NavMeshSurfacesContainer> _navMeshSurfacesContainer;
};

namespace NavMeshUtils {

std::optional<std::string_view> GetAgentName(int agentTypeID);
std::optional<int> GetAgentID(NavMeshAgentType agentType);
engine::NavFilter CreateQueryFilter(int agentTypeID, int areaIndex);  // allows only this area
// Moves `pos` to the nearest point on the surface. Returns false if there is none within `maxDistance`.
bool GetClosestPosOnNavMesh(engine::Vec3& pos, float maxDistance, const engine::NavFilter& filter = {});

}  // namespace NavMeshUtils
