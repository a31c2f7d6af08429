#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "game/net/battle/config/ThrowTrajectories.h"

// The path of something thrown. It follows from its origin, its figures and the map alone, so every client works out
// the same one, the server can check it, and nothing of the flight travels.
struct ThrowFlight {
  struct Hit {
    engine::Vec3 point, normal;  // of the surface
  };
  // Returns the first surface of the map that a ball of kBallRadius meets on its way from `from` to `from + step`.
  using Cast = std::function<std::optional<Hit>(const engine::Vec3& from, const engine::Vec3& step)>;
  static constexpr float kBallRadius = 0.01f;  // metres
  static constexpr int kStepMSec = 100;        // of the duration

  std::vector<engine::Vec3> places;  // the first is the origin; each of the others follows from one cast
  engine::Vec3 lastNormal;
  std::optional<engine::Vec3> endNormal;  // of the surface on which it comes to rest

  static ThrowFlight Simulate(const engine::Vec3& origin, const engine::Vec3& direction,
                              const ThrowTrajectoryConfig& config, const Cast& cast, bool endsAtFirstHit = false);
};
