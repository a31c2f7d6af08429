#pragma once

#include <string>
#include <vector>

#include "engine/navigation/Navigation.h"
#include "engine/physics/ConvexPart.h"

namespace engine {

// The input for building a navigation mesh, in world space.
struct NavSource {
  struct Link {
    Vec3 start, end;
    bool leadsBothWays = true;
  };
  // Area types of polygons: kFirstObstacleArea + i below the obstacle with index i, and kOpenArea elsewhere.
  static constexpr int kOpenArea = 63, kFirstObstacleArea = 1;
  static constexpr int kMaxObstacles = kOpenArea - kFirstObstacleArea;

  NavAgentType agent;
  std::vector<ConvexPart> convexParts;
  std::vector<Link> links;  // polygons of links store the link's index
  std::vector<OrientedBox> obstacles;

  uint64_t Hash() const;  // changes if the resulting mesh would differ
};

// Returns the mesh in the format that NavMesh reads. Empty if there is no walkable surface.
std::string BuildNavMesh(const NavSource& source);

constexpr uint64_t kHashSeed = 14695981039346656037u;
uint64_t HashOf(std::string_view bytes, uint64_t before = kHashSeed);

}  // namespace engine
