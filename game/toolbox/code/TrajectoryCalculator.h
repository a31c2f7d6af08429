#pragma once

#include <span>
#include <vector>

#include "engine/wire/Value.h"
#include "game/animation/rig/Damping.h"

// A way as a list of keys, which is read by the share of it that is covered.
class TrajectoryInfo {
 public:
  std::vector<TrajectoryKeyInfo> trajectoryKeys;
  std::vector<TrajectoryKeyInfo> rebounds;  // with the normal of what was met

  engine::Vec3 final() const;  // where it ends
  // From the last key's share on, it stays there.
  engine::Vec3 SampleKeys(float progress) const { return SampleKeys(progress, trajectoryKeys); }
  static engine::Vec3 SampleKeys(float progress, std::span<const TrajectoryKeyInfo> keys);

  // Only the places travel. WireError for a message without them.
  engine::Array ToHashtable() const;
  static TrajectoryInfo FromHashtable(const engine::Dictionary& data);
};

namespace TrajectoryCalculator {

// The way of something that is dropped, with the fall and the bounce of a bomb: `velocity` metres a step. Below
// `sleepSpeed` it comes to rest, and with `stick` where it first hits the map.
TrajectoryInfo BuildTrajectory(const engine::Vec3& startDirection, const engine::Vec3& fromPosition, int iterations,
                               float velocity, float sleepSpeed, bool stick);

}  // namespace TrajectoryCalculator
