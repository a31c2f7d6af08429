#pragma once

#include <string>
#include <vector>

#include "engine/navigation/Navigation.h"
#include "engine/physics/ConvexPart.h"

namespace engine {

// All that a navigation mesh is made of, in the world's space.
struct NavSource {
  struct Link {
    Vec3 start, end;
    bool leadsBothWays = true;
  };
  // The polygons under an obstacle are of an area of their own, whose number says which one it is.
  static constexpr int kOpenArea = 63, kFirstObstacleArea = 1;
  static constexpr int kMaxObstacles = kOpenArea - kFirstObstacleArea;

  NavAgentType agent;
  std::vector<ConvexPart> convexParts;
  std::vector<Link> links;  // a link's polygon bears its number
  std::vector<OrientedBox> obstacles;

  uint64_t Sum() const;  // another one for whatever gives another mesh
};

// The mesh as NavMesh reads it; empty where there is nothing to walk on.
std::string BuildNavMesh(const NavSource& source);

constexpr uint64_t kEmptySum = 14695981039346656037u;
uint64_t HashOf(std::string_view bytes, uint64_t before = kEmptySum);

}  // namespace engine
