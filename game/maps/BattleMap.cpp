/*
 * Builds a map's navigation when the map is created: first the links, by a recursive walk over the
 * object tree, then the surfaces.
 */
#include "game/maps/BattleMap.h"

#include "engine/navigation/NavSurface.h"
#include "game/maps/NavMeshSurfacesContainer.h"

using namespace engine;

namespace {

constexpr std::pair<std::string_view, NavLinkKind> kLinkSockets[] = {
    {"Climb", NavLinkKind::Manual}, {"Leap", NavLinkKind::JumpAcross}, {"Drop", NavLinkKind::DropDown}};

void AddLinks(SceneObject& object) {
  for (const auto& [name, kind] : kLinkSockets) {
    // A socket without "End" gets no link, but its children are still searched.
    const SceneObject* const end = object.Name() == name ? object.Find("End") : nullptr;
    if (!end) continue;
    NavLink& link = object.AddComponent<NavLink>();
    link.kind = kind;
    link.end = end->LocalPosition();
  }
  for (SceneObject& child : object.Children()) AddLinks(child);
}

}  // namespace

void BattleMap::OnCreate() {
  AddLinks(Owner());
  SceneObject& surfaces = SceneObject::Create("Navigation", &Owner());
  for (const NavAgentType& type : Navigation::AgentTypes()) {
    NavSurface& surface = SceneObject::Create(type.name, &surfaces).AddComponent<NavSurface>();
    surface.agentType = type.name;
    // Bits 0 and 2, so the mask is 1 | 4 = 5. Bit 6, kSceneryLayer, stays out.
    surface.layerMask = 1 | 1 << kLimitLayer;
  }
  // Comes last, when the surfaces to be found exist.
  surfaces.AddComponent<NavMeshSurfacesContainer>().FindNavMeshSurfaces();
}

ENGINE_DESCRIBE(BattleMap) {}
