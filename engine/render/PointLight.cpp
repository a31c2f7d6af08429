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

int PointLight::Choose(const Vec3& eye, std::span<Shine> shines) {
  // How much of the image the light covers, and how strongly.
  const auto weight = [&](const Shine& shine) {
    const float share = shine.range / (shine.range + Distance(shine.position, eye));
    return shine.light.Length() * share * share;
  };
  size_t count = 0;
  for (const PointLight* each : activeLights) {
    const Source source = each->CurrentSource();
    if (source.strength <= 0 || Distance(source.position, eye) >= each->range * kMaxDistanceInRanges) continue;
    Shine shine{source.position, gpu::Linear(each->color) * (each->power * source.strength), each->range};
    // Several lights at one point are flashes of the same muzzle. Use only the strongest.
    const auto same = std::ranges::find_if(shines.first(count), [&](const Shine& chosen) {
      return Distance(chosen.position, shine.position) < kMergeDistance;
    });
    if (same != shines.begin() + count) {
      if (weight(shine) > weight(*same)) *same = shine;
      continue;
    }
    for (Shine& chosen : shines.first(count)) {
      if (weight(shine) > weight(chosen)) std::swap(shine, chosen);
    }
    if (count < shines.size()) shines[count++] = shine;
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
