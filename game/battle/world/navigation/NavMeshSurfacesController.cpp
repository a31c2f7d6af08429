/*
 * Matches the game's agent types with the navigation surfaces of the map.
 * HasAnyNavMeshSurfaceForAgent converts the type to the engine's ID and looks for a surface with
 * that ID. It reads the container at each call, so disabling the container takes effect at once;
 * the constructor only logs the list. The NavMeshUtils functions keep no state.
 */
#include "game/battle/world/navigation/NavMeshSurfacesController.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

NavMeshSurfacesController::NavMeshSurfacesController(const NavMeshSurfacesContainer* container)
    : _navMeshSurfacesContainer(container) {
  if (!container || container->Surfaces().empty()) {
    Log::Info("[NavMeshSurfacesController.ctor] Has no any NavMeshSurfaces!");
    return;
  }
  for (int index = 0; const Ref<NavSurface>& surface : container->Surfaces()) {
    Log::Info("[NavMeshSurfacesController.ctor] [{0}] => {1} {2}", index++, surface->agentType, surface->AgentTypeId());
  }
}

bool NavMeshSurfacesController::HasAnyNavMeshSurfaceForAgent(NavMeshAgentType at) const {
  if (!_navMeshSurfacesContainer || !_navMeshSurfacesContainer->IsActiveAndEnabled()) return false;
  const std::optional<int> id = NavMeshUtils::GetAgentID(at);
  if (!id) {
    Log::Error("[NavMeshSurfacesContainer.HasAnyNavMeshSurfaceForAgent] Can't find agent type ID for agent type '{0}'!",
               at);
    return false;
  }
  return std::ranges::any_of(_navMeshSurfacesContainer->Surfaces(),
                             [&](const Ref<NavSurface>& surface) { return surface && surface->AgentTypeId() == *id; });
}

std::optional<std::string_view> NavMeshUtils::GetAgentName(int agentTypeID) {
  const NavAgentType* const type = Navigation::FindAgentType(agentTypeID);
  return type ? std::optional(type->name) : std::nullopt;
}

std::optional<int> NavMeshUtils::GetAgentID(NavMeshAgentType agentType) {
  // The link to the engine is the name, not the number: Humanoid is 0 in the enum, but its ID is
  // the one that the engine has for that name.
  const NavAgentType* const type = Navigation::FindAgentType(ToText(agentType));
  return type ? std::optional(type->id) : std::nullopt;
}

NavFilter NavMeshUtils::CreateQueryFilter(int agentTypeID, int areaIndex) {
  // The filter takes a bit mask, so area 3 becomes 8. The mask of 31 keeps the shift within the
  // width of an int.
  return {agentTypeID, 1 << (areaIndex & 31)};
}

bool NavMeshUtils::GetClosestPosOnNavMesh(Vec3& pos, float maxDistance, const NavFilter& filter) {
  const std::optional<Vec3> closest = Navigation::Sample(pos, maxDistance, filter);
  // `pos` changes only on success, so the caller keeps its original position otherwise.
  if (closest) pos = *closest;
  return closest.has_value();
}
