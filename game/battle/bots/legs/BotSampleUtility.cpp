#include "game/battle/bots/legs/BotSampleUtility.h"

#include "engine/navigation/Navigation.h"

using namespace engine;

std::optional<Vec3> BotSampleUtility::TryGetRandomPointOnNavMesh(const Vec3& pos, float radius) {
  return Navigation::Sample(pos + Random::InsideUnitSphere() * radius, radius);
}

std::optional<Vec3> BotSampleUtility::TryGetRandomPointOnNavMesh(const Vec3& pos, float minRadius, float maxRadius) {
  const Vec2 way = Random::InsideUnitCircle().Normalized() * Random::Range(minRadius, maxRadius);
  return Navigation::Sample(pos + Vec3{way.x, 0, way.y}, maxRadius);
}
