/*
 * Simulates a thrown object step by step with raycasts, samples the recorded path, and converts it
 * to and from message data. BuildTrajectory adds one key per step, so the index of a key stands
 * for time, which SampleKeys relies on. A path restored by FromHashtable can be sampled in the
 * same way, but has no rebounds.
 */
#include "game/toolbox/code/TrajectoryCalculator.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

constexpr uint8_t kPathKey = 15, kPathX = 1, kPathY = 2, kPathZ = 3;

Vec3 TrajectoryInfo::final() const {
  return trajectoryKeys.empty() ? Vec3() : trajectoryKeys.back().position;
}

Vec3 TrajectoryInfo::SampleKeys(float progress, std::span<const TrajectoryKeyInfo> keys) {
  if (keys.empty()) return {};
  const auto count = static_cast<float>(keys.size());
  // With 4 keys, a progress of 0.6 gives 2.4, which is 40% of the way from the third key to the
  // fourth. From 0.75 on, the last key is returned.
  const float at = Clamp(count * progress, 0.f, count);
  const auto key = static_cast<size_t>(at);
  if (key + 1 >= keys.size()) return keys.back().position;
  return Lerp(keys[key].position, keys[key + 1].position, at - static_cast<float>(key));
}

Array TrajectoryInfo::ToHashtable() const {
  Array path(ValueType::Dictionary);
  for (const TrajectoryKeyInfo& key : trajectoryKeys) {
    path.Add(Dictionary{{kPathX, key.position.x}, {kPathY, key.position.y}, {kPathZ, key.position.z}});
  }
  return path;
}

TrajectoryInfo TrajectoryInfo::FromHashtable(const Dictionary& data) {
  TrajectoryInfo info;
  for (const Value& value : data.Get<Array>(kPathKey)) {
    const auto place = value.As<Dictionary>();
    info.trajectoryKeys.push_back({{place.Get<float>(kPathX), place.Get<float>(kPathY), place.Get<float>(kPathZ)}, {}});
  }
  return info;
}

TrajectoryInfo TrajectoryCalculator::BuildTrajectory(const Vec3& startDirection, const Vec3& fromPosition,
                                                     int iterations, float velocity, float sleepSpeed, bool stick) {
  using L = LayersHelper;
  constexpr int kObstacleLayers =
      ~L::Mask(L::IGNORE_RAYCAST, L::WEAPON_CAMERA, L::IGNORE_MY_PHYSICS, L::IGNORE_PHYSICS);
  if (velocity <= 0) {
    Log::Error("Trajectory Calculator Error! Velocity is equal or less zero! it make no sense! Velocity set to one");
    velocity = 1;
  }
  TrajectoryInfo info;
  Vec3 place = fromPosition, step = startDirection.Normalized() * velocity;
  info.trajectoryKeys.push_back({place, step.Normalized()});
  // The start is already stored as the first key, so the path has at least one key even if
  // `iterations` is zero.
  for (int i = 1; i < iterations; ++i) {
    // The ray covers the whole way of the coming step, so a fast object cannot skip over a thin
    // obstacle.
    const RaycastHit hit = Physics::Raycast({place, step}, step.Length(), kObstacleLayers);
    if (hit) {
      info.rebounds.push_back({hit.point, hit.normal});
      // The rest of the step is dropped after a hit, and gravity is not applied in this pass.
      place = hit.point;
      float speed = step.Length() * Configuration::DroppedBombBounce;
      // Keeps the object moving, because it cannot come to rest on a wall.
      if (hit.normal.y <= 0.01f) speed = std::max(speed, 2 * sleepSpeed);
      // Mirrors the step at the surface: (3, -4, 0) on level ground with the normal (0, 1, 0) has
      // a dot product of -4 and leaves as (3, 4, 0). Only the direction (0.6, 0.8, 0) is kept,
      // because `speed` already holds the reduced length.
      const Vec3 away = (step - hit.normal * (2 * Dot(step, hit.normal))).Normalized();
      // A zero step marks the object as resting: the branch below then neither moves it nor
      // applies gravity.
      step = speed < sleepSpeed ? Vec3() : away * speed;
    } else if (step != Vec3()) {
      place += step;
      step.y -= Configuration::DroppedBombGravity;
    }
    info.trajectoryKeys.push_back({place, step.Normalized()});
    // The loop ends only after the key is stored, so the last key is the point of impact.
    if (hit && stick) break;
  }
  return info;
}
