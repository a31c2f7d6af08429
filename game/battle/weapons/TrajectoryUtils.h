#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/battle/world/motion/NetworkThrowTrajectoryInterpolator.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/config/ThrowTrajectories.h"

namespace engine {
class Camera;
}

// The whole way of something thrown, from the hand to where it comes to rest.
struct BattleUnitThrowTrajectory {
  std::vector<ThrowTrajectoryPoint> PointsData;  // at least one
  std::optional<engine::Vec3> LastHitNormal;     // of the surface on which it ends; none in the air

  std::string ToString() const;
};

// How thrown things fly. A way follows from its origin, its figures and the map alone, so every client works out the
// same one, and nothing of the flight travels.
namespace TrajectoryUtils {

// --- Where a throw begins: at `shotOriginPos`, along the look raised by the figures' angle
engine::Ray CalculateShotRay(const engine::Camera& camera, float dirUpAdditionalAngleDeg);
battle::BattleUnitThrowOriginData CalculateBattleUnitThrowOriginData(const engine::Camera& camera,
                                                                     const engine::Vec3& shotOriginPos,
                                                                     int startTimestamp,
                                                                     const ThrowTrajectoryConfig& tc);
// Of a launcher, along its ray. With a wall right before it, the shot begins at the ray's own origin.
battle::BattleUnitThrowOriginData CalculateBattleUnitThrowOriginData(const engine::Ray& ray,
                                                                     const engine::Vec3& shotOriginPos,
                                                                     int startTimestamp,
                                                                     const ThrowTrajectoryConfig& tc);

// --- How it goes on. A duration or a velocity of 0 is an error, and the way only its origin.
constexpr int kMap = LayersHelper::Mask(LayersHelper::DEFAULT);
BattleUnitThrowTrajectory CalculateLikeOldGrenades(const battle::BattleUnitThrowOriginData& origin,
                                                   const ThrowTrajectoryConfig& tc, int collisionLayerMask = kMap);
// Only the places, for the line that the thrower sees. Without reflections it ends at the first surface.
BattleUnitThrowTrajectory CalculateLikeOldGrenadesSimplified(const battle::BattleUnitThrowOriginData& origin,
                                                             const ThrowTrajectoryConfig& tc,
                                                             int collisionLayerMask = kMap,
                                                             bool showReflections = false);
WallHitZone GetHitZoneType(const engine::SceneObject& object);

// --- A rotation for each place. `originalDir` is the throw's.
using Places = std::span<const engine::Vec3>;
std::vector<engine::Quat> CalculateOneTurnRotation(Places positions, const engine::Vec3& originalDir);
std::vector<engine::Quat> CalculateForwardToNextPosRotation(Places positions, const engine::Vec3& originalDir);
std::vector<engine::Quat> CalculateInfiniteRotation(Places positions, const engine::Vec3& originalDir,
                                                    float rotationValue);
// The thing ends lying on a surface with this normal.
std::vector<engine::Quat> CalculateOneTurnToSpecificRotRotation(Places positions, const engine::Vec3& originalDir,
                                                                const engine::Vec3& toDir);

// --- For whoever tunes throws
std::vector<engine::Vec3> SimplifyTrajectoryDouglasPeucker(Places points, float threshold);
float PerpendicularDistance(const engine::Vec3& point, const engine::Vec3& lineStart, const engine::Vec3& lineEnd);
struct TrajectoryStats {
  float totalDistance = 0, totalDurationMSec = 0, speed = 0;  // metres, milliseconds, metres a second
};
TrajectoryStats CalculateAdditionalTrajectoryData(const BattleUnitThrowTrajectory& trajectory);
void PrintTrajectoryStepsInfo(const BattleUnitThrowTrajectory& trajectory);

}  // namespace TrajectoryUtils
