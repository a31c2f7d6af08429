/*
 * Computes the path of a thrown object step by step, with a cast from the caller to find what it
 * hits. A free step moves the object and lets gravity bend the next one; a hit makes Bounce work
 * out the next step from the surface's normal.
 */
#include "game/net/battle/config/ThrowFlight.h"

#include <algorithm>

using namespace engine;

namespace {

Vec3 Bounce(const Vec3& step, const Vec3& normal, const ThrowTrajectoryConfig& config, float& speed) {
  constexpr float kMinRise = 0.1f;
  const Vec3 away = (step - normal * (2 * Dot(step, normal))).Normalized();
  speed = step.Length() * config.ReflectVectorGravityPercent;
  // Gravity also acts on the rebound. With a vertical rebound of 0.5 and a gravity of 0.6 the rise
  // would be -0.1, so on a floor it becomes 0.1.
  const float rise = away.y * speed - config.Gravity;
  return {away.x * speed, rise > 0 ? rise : normal.y >= 0 ? kMinRise : -kMinRise, away.z * speed};
}

}  // namespace

ThrowFlight ThrowFlight::Simulate(const Vec3& origin, const Vec3& direction, const ThrowTrajectoryConfig& config,
                                  const Cast& cast, bool endsAtFirstHit) {
  constexpr float kMinSpeed = 0.2f, kMinFloorNormalY = 0.75f;
  // Metres between the surface that was hit and the start of the next step. Within kBallRadius, a cast would miss the
  // surface, and the object would fall through the ground.
  constexpr float kClearance = 0.02f;
  ThrowFlight flight{.places = {origin}};
  Vec3 place = origin;
  Vec3 step = direction.Normalized() * config.Velocity;
  const int duration = config.SimulationDurationMSec;
  const int steps = duration < 2 * kStepMSec ? 0 : std::max(duration / kStepMSec - 1, 1);
  for (int i = 0; i < steps && step != Vec3(); ++i) {
    const std::optional<Hit> hit = cast(place, step);
    // Cleared by each free step, so it remains only if the last step hit something, whereas
    // lastNormal keeps the latest hit.
    flight.endNormal = hit ? std::optional(hit->normal) : std::nullopt;
    if (!hit) {
      place += step;
      flight.places.push_back(place);
      step.y -= config.Gravity;
      continue;
    }
    place = hit->point + hit->normal * kClearance;
    flight.lastNormal = hit->normal;
    flight.places.push_back(hit->point);
    float speed = 0;
    step = Bounce(step, hit->normal, config, speed);
    const bool isStoppedByFloor = config.StopOnHitWithHorizontalSurface && hit->normal.y > kMinFloorNormalY;
    if (endsAtFirstHit || isStoppedByFloor || speed <= kMinSpeed) break;
  }
  return flight;
}
