#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

// This folder finds ways: the mesh of where one can walk, how it is built from colliders, and the agents that follow
// it.

namespace engine {

// A kind of thing that finds its way. Each has surfaces of its own, on which it fits.
struct NavAgentType {
  int id = 0;
  std::string_view name;
  float radius = 0, height = 0, stepHeight = 0;  // metres
  float slopeLimit = 0;                          // degrees
};

// What a part of a surface is. Links are of the area Jump.
enum class NavArea { Walkable, NotWalkable, Jump };

// Which surfaces and areas a question is about.
struct NavFilter {
  static constexpr int kAllAreas = -1;
  int agentTypeId = 0;
  int areaMask = kAllAreas;  // one bit an area
};

// Partial: it ends as near to the goal as one can get. Invalid: start or goal are not at a surface.
ENGINE_ENUM(NavPathStatus, uint8_t, Complete, Partial, Invalid);

struct NavPath {
  NavPathStatus status = NavPathStatus::Invalid;
  std::vector<Vec3> corners;  // with the start and the end
  Vec3 goal;                  // as it was asked for

  float Length() const;
};

struct NavEdgeHit {
  Vec3 position;
  Vec3 normal;  // of the edge, towards the surface
};

// Questions about the active NavSurfaces. Where a kind of agent has several, the one nearest to the start answers.
class Navigation {
 public:
  // "Humanoid", "TurretMovable" and "Copter", in the order of their ids.
  static std::span<const NavAgentType> AgentTypes();
  static const NavAgentType* FindAgentType(std::string_view name);
  static const NavAgentType* FindAgentType(int id);
  static int AreaIndex(std::string_view name);  // "Walkable", "Not Walkable", "Jump"; -1 for any other

  // The nearest point of a surface, if one is within the distance.
  static std::optional<Vec3> Sample(const Vec3& point, float maxDistance, const NavFilter& filter = {});
  // Where a straight walk meets the edge of the surface; nothing where it arrives. One that does not begin at a surface
  // is blocked at its start.
  static std::optional<NavEdgeHit> Raycast(const Vec3& from, const Vec3& to, const NavFilter& filter = {});
  // False where the path is invalid. A path that is used again needs no new memory.
  static bool CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, const NavFilter& filter = {});
};

}  // namespace engine
