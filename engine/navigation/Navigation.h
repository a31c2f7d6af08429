#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

// This folder finds paths: navigation meshes, how they are built from colliders, and agents that walk on them.

namespace engine {

// A type of agent. Each type has its own surfaces, which fit its size.
struct NavAgentType {
  int id = 0;
  std::string_view name;
  float radius = 0, height = 0, stepHeight = 0;  // metres
  float slopeLimit = 0;                          // degrees
};

// The type of a part of a surface. Links are of type Jump.
enum class NavArea { Walkable, NotWalkable, Jump };

// The surfaces and areas to use.
struct NavFilter {
  static constexpr int kAllAreas = -1;
  int agentTypeId = 0;
  int areaMask = kAllAreas;  // one bit for each area
};

// Partial: ends as near to the goal as possible. Invalid: the start or goal is not near a surface.
ENGINE_ENUM(NavPathStatus, uint8_t, Complete, Partial, Invalid);

struct NavPath {
  NavPathStatus status = NavPathStatus::Invalid;
  std::vector<Vec3> corners;  // including start and end
  Vec3 goal;                  // the requested goal, even if the path ends elsewhere

  float Length() const;
};

struct NavEdgeHit {
  Vec3 position;
  Vec3 normal;  // of the edge, pointing towards the surface
};

// Queries on the active NavSurfaces. If there are several for an agent type, the one nearest to the start is used.
class Navigation {
 public:
  // The agent types "Humanoid", "TurretMovable" and "Copter", in the order of their ids.
  static std::span<const NavAgentType> AgentTypes();
  static const NavAgentType* FindAgentType(std::string_view name);
  static const NavAgentType* FindAgentType(int id);
  static int AreaIndex(std::string_view name);  // "Walkable", "Not Walkable", "Jump"; -1 for any other

  // The nearest position on a surface, if there is one within `maxDistance`.
  static std::optional<Vec3> Sample(const Vec3& point, float maxDistance, const NavFilter& filter = {});
  // Where a straight walk hits the edge of the surface. Returns nothing if it reaches `to`. If `from` is not near a
  // surface, the hit is at `from`.
  static std::optional<NavEdgeHit> Raycast(const Vec3& from, const Vec3& to, const NavFilter& filter = {});
  // Returns false if the path is invalid. Reuse `path` to avoid allocating memory.
  static bool CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, const NavFilter& filter = {});
};

}  // namespace engine
