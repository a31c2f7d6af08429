#pragma once

#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "engine/wire/Value.h"

// A point of a spline with its two tangents.
struct BaseMapWaypoint {
  // Returns nothing if a value is missing.
  static std::optional<BaseMapWaypoint> TryToParse(const engine::Dictionary& table);
  std::string ToString() const;

  engine::Vec3 Position, LeftTangent, RightTangent;
};

struct PlaneBombingLineWaypoint : BaseMapWaypoint {};
