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

// The whole trajectory of a thrown object, from the hand to where it comes to rest.
struct BattleUnitThrowTrajectory {
  std::vector<ThrowTrajectoryPoint> PointsData;  // at least one
  std::optional<engine::Vec3> LastHitNormal;     // of the surface on which it ends; empty if it ends in the air

  std::string ToString() const;
};

// Trajectories of thrown objects. A trajectory depends only on its origin, the item's settings and the map, so every
// client computes the same one, and only the origin is sent.
namespace TrajectoryUtils {

// --- Origin of a throw
constexpr float kWallClearance = 0.06f;  // metres between a wall and the point that OriginBeforeWall returns
// The position of the hand or muzzle. If a wall is between it and the eye, the point directly before that wall, so that
// nothing starts inside or behind the wall.
engine::Vec3 OriginBeforeWall(const engine::Vec3& eye, const engine::Vec3& hand);
engine::Ray CalculateShotRay(const engine::Camera& camera, float dirUpAdditionalAngleDeg);
// Returns the origin of a throw from `shotOriginPos`, in the look direction raised by the configured angle.
battle::BattleUnitThrowOriginData CalculateBattleUnitThrowOriginData(const engine::Camera& camera,
                                                                     const engine::Vec3& shotOriginPos,
                                                                     int startTimestamp,
                                                                     const ThrowTrajectoryConfig& tc);

// --- Trajectory. If duration or velocity is 0, logs an error and returns only the origin.
BattleUnitThrowTrajectory CalculateLikeOldGrenades(const battle::BattleUnitThrowOriginData& origin,
                                                   const ThrowTrajectoryConfig& tc,
                                                   int collisionLayerMask = LayersHelper::kMapLayers);
// Only positions, for the preview line that the thrower sees. Without `showReflections` it ends at the first surface.
BattleUnitThrowTrajectory CalculateLikeOldGrenadesSimplified(const battle::BattleUnitThrowOriginData& origin,
                                                             const ThrowTrajectoryConfig& tc,
                                                             int collisionLayerMask = LayersHelper::kMapLayers,
                                                             bool showReflections = false);
WallHitZone GetHitZoneType(const engine::SceneObject& object);

// --- One rotation for each position. `originalDir` is the direction of the throw.
using Positions = std::span<const engine::Vec3>;
std::vector<engine::Quat> CalculateOneTurnRotation(Positions positions, const engine::Vec3& originalDir);
std::vector<engine::Quat> CalculateForwardToNextPosRotation(Positions positions, const engine::Vec3& originalDir);
std::vector<engine::Quat> CalculateInfiniteRotation(Positions positions, const engine::Vec3& originalDir,
                                                    float rotationValue);
// With the last rotation, the object lies on a surface with the normal `toDir`.
std::vector<engine::Quat> CalculateOneTurnToSpecificRotRotation(Positions positions, const engine::Vec3& originalDir,
                                                                const engine::Vec3& toDir);

// --- For developers who tune throws
std::vector<engine::Vec3> SimplifyTrajectoryDouglasPeucker(Positions points, float threshold);
float PerpendicularDistance(const engine::Vec3& point, const engine::Vec3& lineStart, const engine::Vec3& lineEnd);
struct TrajectoryStats {
  float totalDistance = 0, totalDurationMSec = 0, speed = 0;  // metres, milliseconds, metres a second
};
TrajectoryStats CalculateAdditionalTrajectoryData(const BattleUnitThrowTrajectory& trajectory);
void PrintTrajectoryStepsInfo(const BattleUnitThrowTrajectory& trajectory);

}  // namespace TrajectoryUtils
