#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "game/net/battle/config/ThrowTrajectories.h"

// The path of a thrown object. It only depends on the origin, the configuration and the map, so every client computes
// the same path, the server can check it, and no positions need to be sent.
struct ThrowFlight {
  struct Hit {
    engine::Vec3 point, normal;  // the point of the surface that was hit, and the normal there
  };
  // Sphere cast with kBallRadius from `from` to `from + step`. Returns the first surface of the map that it hits.
  using Cast = std::function<std::optional<Hit>(const engine::Vec3& from, const engine::Vec3& step)>;
  static constexpr float kBallRadius = 0.01f;  // metres
  static constexpr int kStepMSec = 100;        // duration of a simulation step

  std::vector<engine::Vec3> places;  // the origin, then one position for each step
  engine::Vec3 lastNormal;
  // Normal of the surface on which the object comes to rest; empty if the flight ends in the air.
  std::optional<engine::Vec3> endNormal;

  static ThrowFlight Simulate(const engine::Vec3& origin, const engine::Vec3& direction,
                              const ThrowTrajectoryConfig& config, const Cast& cast, bool endsAtFirstHit = false);
};
