#pragma once

#include <span>
#include <vector>

#include "engine/wire/Value.h"
#include "game/animation/rig/Damping.h"

// The path of a thrown object, stored as a list of positions at equal intervals of time.
class TrajectoryInfo {
 public:
  std::vector<TrajectoryKeyInfo> trajectoryKeys;
  std::vector<TrajectoryKeyInfo> rebounds;  // the bounces, each with the normal of the surface

  engine::Vec3 final() const;  // the end position
  // Returns the position at `progress`, interpolated between the keys. After the last key, it does not change.
  engine::Vec3 SampleKeys(float progress) const { return SampleKeys(progress, trajectoryKeys); }
  static engine::Vec3 SampleKeys(float progress, std::span<const TrajectoryKeyInfo> keys);

  // Only the positions are sent. FromHashtable throws WireError if the message has none.
  engine::Array ToHashtable() const;
  static TrajectoryInfo FromHashtable(const engine::Dictionary& data);
};

namespace TrajectoryCalculator {

// Simulates an object that falls and bounces like a dropped bomb. `velocity` is in metres per step. Below `sleepSpeed`
// it comes to rest; with `stick` it stops where it first hits the map.
TrajectoryInfo BuildTrajectory(const engine::Vec3& startDirection, const engine::Vec3& fromPosition, int iterations,
                               float velocity, float sleepSpeed, bool stick);

}  // namespace TrajectoryCalculator
