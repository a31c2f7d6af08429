#include "engine/render/PointLight.h"

#include <algorithm>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/render/Gpu.h"

namespace engine {

namespace {

constexpr float kMergeDistance = 0.2f;      // metres; lights that are closer to each other count as one
constexpr float kMaxDistanceInRanges = 10;  // beyond this multiple of its range, a light covers too few pixels

std::vector<const PointLight*> activeLights;

}  // namespace

int PointLight::Choose(const Vec3& eye, std::span<Lamp> lamps) {
  // The importance of a light: its strength, multiplied by roughly the fraction of the image that it covers.
  const auto weight = [&](const Lamp& lamp) {
    const float share = lamp.range / (lamp.range + Distance(lamp.position, eye));
    return lamp.light.Length() * share * share;
  };
  size_t count = 0;
  for (const PointLight* each : activeLights) {
    const Source source = each->CurrentSource();
    if (source.strength <= 0 || Distance(source.position, eye) >= each->range * kMaxDistanceInRanges) continue;
    Lamp lamp{source.position, gpu::Linear(each->color) * (each->power * source.strength), each->range};
    // Several lights at one point are flashes of the same muzzle. Use only the strongest.
    const auto same = std::ranges::find_if(lamps.first(count), [&](const Lamp& chosen) {
      return Distance(chosen.position, lamp.position) < kMergeDistance;
    });
    if (same != lamps.begin() + count) {
      if (weight(lamp) > weight(*same)) *same = lamp;
      continue;
    }
    for (Lamp& chosen : lamps.first(count)) {
      if (weight(lamp) > weight(chosen)) std::swap(lamp, chosen);
    }
    if (count < lamps.size()) lamps[count++] = lamp;
  }
  return static_cast<int>(count);
}

void PointLight::OnEnable() {
  activeLights.push_back(this);
}
void PointLight::OnDisable() {
  std::erase(activeLights, this);
}

ENGINE_DESCRIBE(PointLight) {
  is.Base<Component>();
  is.Fields<&PointLight::color, &PointLight::power, &PointLight::range>();
}

}  // namespace engine
