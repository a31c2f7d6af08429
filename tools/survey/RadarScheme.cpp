#include "tools/survey/RadarScheme.h"

#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

constexpr int kSamples = 2;  // samples along each side of a pixel
constexpr float kNowhere = -1000;
constexpr Color kLow = Color::FromBytes(52, 84, 104), kHigh = Color::FromBytes(150, 172, 180),
                kBlocked = Color::FromBytes(20, 28, 38, 220), kEdge = Color::FromBytes(232, 238, 240);

// The height of the highest floor at this point that players can reach. Floors above kMaxHeight are ignored, so that
// the map shows the ground below a high deck.
float FloorAt(float x, float z, const Vec3& start, NavPath& path) {
  // Both in metres. The navigation surface ends a little before each wall. Floor that is at most `kBesideSurface` away
  // from it can be reached, too.
  constexpr float kMaxHeight = 3.5f, kBesideSurface = 0.7f;
  for (Vec3 from{x, kMaxHeight, z};;) {
    const RaycastHit floor = Physics::Raycast({from, -Vec3::Up()}, Physics::kNoLimit, 1);
    if (!floor) return kNowhere;
    const std::optional<Vec3> spot = Navigation::Sample(floor.point, kBesideSurface);
    if (spot && !Physics::OverlapBox(floor.point + Vec3::Up() * 0.3f, Vec3::One() * 0.01f, {}, 1) &&
        Navigation::CalculatePath(start, *spot, path) && path.status == NavPathStatus::Complete) {
      return floor.point.y;
    }
    from = floor.point - Vec3::Up() * 0.01f;
  }
}

}  // namespace

std::unique_ptr<Texture> DrawRadarScheme(int size, const Vec3& start) {
  const SceneObject *const first = Scenes::FindByTag("RadarMarkerLeftBottom"), *const last = Scenes::FindByTag(
                                                                                   "RadarMarkerRightTop");
  if (!first || !last) return nullptr;
  const int count = size * kSamples;
  const Vec3 step = (last->Position() - first->Position()) / count;
  std::vector<float> floors(count * count);
  NavPath path;
  for (int i = 0; i < count * count; ++i) {
    floors[i] = FloorAt(first->Position().x + (i % count + 0.5f) * step.x,
                        last->Position().z - (i / count + 0.5f) * step.z, start, path);
  }

  const auto floorAt = [&](int x, int y) { return floors[Clamp(y, 0, count - 1) * count + Clamp(x, 0, count - 1)]; };
  const auto isEnclosed = [&](int x, int y) {
    const auto meetsFloor = [&](int dx, int dy) {
      for (int i = 1; i < count / 8; ++i) {
        if (floorAt(x + dx * i, y + dy * i) != kNowhere) return true;
      }
      return false;
    };
    return meetsFloor(1, 0) + meetsFloor(-1, 0) + meetsFloor(0, 1) + meetsFloor(0, -1) >= 3;
  };
  const auto colorAt = [&](int x, int y) {
    const float floor = floorAt(x, y);
    if (floor == kNowhere) return isEnclosed(x, y) ? kBlocked : kEdge.WithAlpha(0);
    const float lowest = std::min(
        {floorAt(x - kSamples, y), floorAt(x + kSamples, y), floorAt(x, y - kSamples), floorAt(x, y + kSamples)});
    return floor - lowest > 0.5f ? kEdge : Lerp(kLow, kHigh, InverseLerp(-1.6f, 3, floor));
  };
  std::vector<uint32_t> pixels(size * size);
  for (int i = 0; i < size * size; ++i) {
    Color mean;
    for (int k = 0; k < kSamples * kSamples; ++k) {
      mean =
          Lerp(mean, colorAt(i % size * kSamples + k % kSamples, i / size * kSamples + k / kSamples), 1.0f / (k + 1));
    }
    pixels[i] = mean.ToBytes();
  }
  return Texture::FromPixels(size, size, std::move(pixels));
}
