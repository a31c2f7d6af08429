#include "game/animation/rig/trailing/MachineGunBelt.h"

#include "engine/base/Time.h"

using namespace engine;

namespace {

Vec3 SampleBeltKeys(std::span<const TrajectoryKeyInfo> keys, float along) {
  const float place = Clamp01(along) * static_cast<float>(keys.size());
  const auto before = static_cast<size_t>(place);
  if (before + 1 >= keys.size()) return keys.back().position;
  return Lerp(keys[before].position, keys[before + 1].position, place - std::floor(place));
}

}  // namespace

void MachineGunBelt::OnFrame() {
  if (!trajectoryProvider || trajectoryProvider->keys().empty()) return;
  progress += Time::Delta();
  for (size_t i = 0; i < bullets.size(); ++i) {
    const float along = 1 - progressOffset * static_cast<float>(i) + progress;
    if (bullets[i]) bullets[i]->SetPosition(SampleBeltKeys(trajectoryProvider->keys(), along));
  }
}

ENGINE_DESCRIBE(MachineGunBelt) {
  using Self = MachineGunBelt;
  is.Fields<&Self::trajectoryProvider, &Self::bullets, &Self::progressOffset, &Self::progress>();
}
