/*
 * Slides cartridges along a line of points. CreateLineFrom builds the line from cartridges at
 * rest; OnFrame raises `progress` up to `restProgress` and places each cartridge by its index. The
 * points are relative to the object, so keys() converts them on each call, and its span is valid
 * until the next one.
 */
#include "game/animation/rig/trailing/MachineGunBelt.h"

#include "engine/base/Time.h"

using namespace engine;

namespace {

Vec3 SampleBeltKeys(std::span<const TrajectoryKeyInfo> keys, float along) {
  // Scales by the number of keys, not of gaps. With 5 keys, 0.3 gives 1.5, halfway between keys 1
  // and 2, and from 0.8 on the last key is used.
  const float place = Clamp01(along) * static_cast<float>(keys.size());
  const auto before = static_cast<size_t>(place);
  if (before + 1 >= keys.size()) return keys.back().position;
  return Lerp(keys[before].position, keys[before + 1].position, place - std::floor(place));
}

}  // namespace

std::span<const TrajectoryKeyInfo> RigidTrajectory::keys() const {
  _keys.resize(points.size());
  for (size_t i = 0; i < points.size(); ++i) _keys[i].position = Owner().TransformPoint(points[i]);
  return _keys;
}

void MachineGunBelt::CreateLineFrom(std::span<SceneObject* const> rounds) {
  if (rounds.size() < 2) return;
  auto& line = Owner().AddComponent<RigidTrajectory>();
  // Adds a point one spacing before the first cartridge, where that cartridge starts after Feed():
  // x values of 2 and 3 give 1.
  line.points = {rounds[0]->LocalPosition() * 2 - rounds[1]->LocalPosition()};
  for (const SceneObject* round : rounds) line.points.push_back(round->LocalPosition());
  trajectoryProvider = &line;
  bullets.assign(rounds.rbegin(), rounds.rend());
  progressOffset = 1 / static_cast<float>(line.points.size());
  // With 4 rounds, the line has 5 points and the offset is 0.2. The front cartridge then rests at
  // 1 - 0.2 = 0.8, which is the last key.
  progress = restProgress = -progressOffset;
}

void MachineGunBelt::OnFrame() {
  const auto keys = trajectoryProvider ? trajectoryProvider->keys() : std::span<const TrajectoryKeyInfo>();
  if (keys.empty()) return;
  progress = std::min(progress + Time::Delta(), restProgress);
  for (size_t i = 0; i < bullets.size(); ++i) {
    const float along = 1 - progressOffset * static_cast<float>(i) + progress;
    if (bullets[i]) bullets[i]->SetPosition(SampleBeltKeys(keys, along));
  }
}

ENGINE_DESCRIBE(RigidTrajectory) {
  is.Fields<&RigidTrajectory::points>();
}

ENGINE_DESCRIBE(MachineGunBelt) {
  using Self = MachineGunBelt;
  is.Fields<&Self::trajectoryProvider, &Self::bullets, &Self::progressOffset, &Self::progress, &Self::restProgress>();
}
