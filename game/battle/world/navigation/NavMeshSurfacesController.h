#pragma once

#include <optional>
#include <string_view>

#include "engine/navigation/Navigation.h"
#include "game/maps/NavMeshSurfacesContainer.h"

// Named as the engine's kinds of agents are.
ENGINE_ENUM(NavMeshAgentType, int32_t, None = -1, Humanoid, TurretMovable, Copter);

// Tells what drives or flies whether the battle's map has a surface for it.
class NavMeshSurfacesController {
 public:
  explicit NavMeshSurfacesController(const NavMeshSurfacesContainer* container);  // null for a map without one
  bool HasAnyNavMeshSurfaceForAgent(NavMeshAgentType at) const;

 private:
  engine::Ref<const NavMeshSurfacesContainer> _navMeshSurfacesContainer;
};

namespace NavMeshUtils {

std::optional<std::string_view> GetAgentName(int agentTypeID);
std::optional<int> GetAgentID(NavMeshAgentType agentType);
engine::NavFilter CreateQueryFilter(int agentTypeID, int areaIndex);  // of this one area
// Moves `pos` onto the surface, if that is near enough.
bool GetClosestPosOnNavMesh(engine::Vec3& pos, float maxDistance, const engine::NavFilter& filter = {});

}  // namespace NavMeshUtils
