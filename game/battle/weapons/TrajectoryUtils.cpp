#include "game/battle/weapons/TrajectoryUtils.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/weapons/ShootingUtils.h"
#include "game/net/battle/config/ThrowFlight.h"

using namespace engine;
using battle::BattleUnitThrowOriginData;

namespace {

struct Flight : ThrowFlight {
  std::vector<WallHitZone> hitZones;  // one for each position
};

Flight SimulateThrow(const BattleUnitThrowOriginData& origin, const ThrowTrajectoryConfig& tc, int layerMask,
                     bool endsAtFirstHit) {
  std::vector<WallHitZone> hitZones{WallHitZone::NONE};
  const auto cast = [&](const Vec3& from, const Vec3& step) -> std::optional<ThrowFlight::Hit> {
    const RaycastHit hit = Physics::SphereCast({from, step}, ThrowFlight::kBallRadius, step.Length(), layerMask);
    hitZones.push_back(hit ? TrajectoryUtils::GetHitZoneType(*hit.Object()) : WallHitZone::NONE);
    if (!hit) return std::nullopt;
    return ThrowFlight::Hit{hit.point, hit.normal};
  };
  return {ThrowFlight::Simulate(origin.Origin, origin.Direction, tc, cast, endsAtFirstHit), std::move(hitZones)};
}

bool CanFly(const ThrowTrajectoryConfig& tc, const char* operation) {
  if (tc.SimulationDurationMSec != 0 && tc.Velocity != 0) return true;
  Log::Error("[TrajectoryUtils.{0}] Some value is wrong! simulationDurationMSec={1}, velocity={2}", operation,
             tc.SimulationDurationMSec, tc.Velocity);
  return false;
}

// Returns one rotation for each position: in the direction of movement, with the additional pitch `pitchAt(index)` in
// degrees.
template <class Pitch>
std::vector<Quat> FacingAhead(TrajectoryUtils::Positions positions, const Vec3& originalDir, const Pitch& pitchAt) {
  std::vector<Quat> rotations{Quat::Look(originalDir)};
  for (size_t i = 1; i < positions.size(); ++i) {
    rotations.push_back(Quat::Look(positions[i] - positions[i - 1]) * Quat::Euler(pitchAt(i), 0, 0));
  }
  return rotations;
}

std::vector<Quat> RotationsAlong(const Flight& flight, const Vec3& direction, const ThrowTrajectoryConfig& tc) {
  switch (tc.RotationType) {
    case ThrowRotationType::Empty:
      break;
    case ThrowRotationType::OneTurn:
      return TrajectoryUtils::CalculateOneTurnRotation(flight.places, direction);
    case ThrowRotationType::ForwardToNextPos:
      return TrajectoryUtils::CalculateForwardToNextPosRotation(flight.places, direction);
    case ThrowRotationType::OneTurnToSpecificRot:
      return TrajectoryUtils::CalculateOneTurnToSpecificRotRotation(flight.places, direction, flight.lastNormal);
    case ThrowRotationType::InfiniteRotation:
      return TrajectoryUtils::CalculateInfiniteRotation(flight.places, direction, tc.RotationValue);
    default:
      Log::Error("[TrajectoryUtils.CalculateLikeOldGrenades] Unsupported rotation type '{0}'!", tc.RotationType);
  }
  return std::vector<Quat>(flight.places.size());
}

}  // namespace

std::string BattleUnitThrowTrajectory::ToString() const {
  std::string text = Format("[BattleUnitThrowTrajectory] CurrentTime={0}, LastHitNormal={1}", BattleTimeMSec(),
                            LastHitNormal ? LastHitNormal->ToString() : "");
  if (!PointsData.empty()) text += "\nTransforms:";
  for (int index = 0; const ThrowTrajectoryPoint& point : PointsData) {
    text += Format("\n{0} => [PointData] Position={1}, Rotation={2}, Timestamp={3}, HitZoneType={4}", index++,
                   point.Position, point.Rotation.EulerAngles(), point.Timestamp, point.HitZoneType);
  }
  return text;
}

// --- Origin of a throw

Vec3 TrajectoryUtils::OriginBeforeWall(const Vec3& eye, const Vec3& hand) {
  const Vec3 way = hand - eye;
  const RaycastHit wall = Physics::SphereCast({eye, way}, kWallClearance, way.Length(), LayersHelper::kMapLayers);
  return wall ? eye + way.Normalized() * wall.distance : hand;
}

Ray TrajectoryUtils::CalculateShotRay(const Camera& camera, float dirUpAdditionalAngleDeg) {
  const Ray look = camera.ViewportToRay({0.5f, 0.5f});
  const float angleToUp = Angle(look.direction, Vec3::Up());
  if (angleToUp <= dirUpAdditionalAngleDeg) return {look.origin, Vec3::Up()};
  const Vec3 side = Cross(look.direction, Vec3::Up());
  return {look.origin, (Quat::AngleAxis(dirUpAdditionalAngleDeg, side) * look.direction).Normalized()};
}

BattleUnitThrowOriginData TrajectoryUtils::CalculateBattleUnitThrowOriginData(const Camera& camera,
                                                                              const Vec3& shotOriginPos,
                                                                              int startTimestamp,
                                                                              const ThrowTrajectoryConfig& tc) {
  return {startTimestamp, shotOriginPos, CalculateShotRay(camera, tc.DirUpAdditionalAngleDeg).direction};
}

// --- Trajectory

BattleUnitThrowTrajectory TrajectoryUtils::CalculateLikeOldGrenades(const BattleUnitThrowOriginData& origin,
                                                                    const ThrowTrajectoryConfig& tc,
                                                                    int collisionLayerMask) {
  if (!CanFly(tc, "CalculateLikeOldGrenades")) return {{{origin.Origin, {}, origin.StartTimestamp}}, {}};
  const Flight flight = SimulateThrow(origin, tc, collisionLayerMask, false);
  const std::vector<Quat> rotations = RotationsAlong(flight, origin.Direction, tc);
  const float duration = static_cast<float>(tc.SimulationDurationMSec);
  const int stepCount = std::max(tc.SimulationDurationMSec / ThrowFlight::kStepMSec, 1);
  const int step = static_cast<int>(duration / static_cast<float>(stepCount) / std::max(tc.MoveSpeedScale, 0.01f));
  BattleUnitThrowTrajectory trajectory{{}, flight.endNormal};
  for (size_t i = 0; i < flight.places.size(); ++i) {
    trajectory.PointsData.push_back(
        {flight.places[i], rotations[i], origin.StartTimestamp + static_cast<int>(i) * step, flight.hitZones[i]});
  }
  return trajectory;
}

BattleUnitThrowTrajectory TrajectoryUtils::CalculateLikeOldGrenadesSimplified(const BattleUnitThrowOriginData& origin,
                                                                              const ThrowTrajectoryConfig& tc,
                                                                              int collisionLayerMask,
                                                                              bool showReflections) {
  if (!CanFly(tc, "CalculateLikeOldGrenadesSimplified")) return {{{origin.Origin, {}, 0}}, {}};
  const Flight flight = SimulateThrow(origin, tc, collisionLayerMask, !showReflections);
  BattleUnitThrowTrajectory trajectory;
  for (const Vec3& place : flight.places) trajectory.PointsData.push_back({place});
  if (flight.lastNormal != Vec3()) trajectory.LastHitNormal = flight.lastNormal;
  return trajectory;
}

WallHitZone TrajectoryUtils::GetHitZoneType(const SceneObject& object) {
  const WallHitZone zone = ShootingUtils::GetWallHitZoneByTag(object);
  return zone == WallHitZone::NONE ? WallHitZone::METAL : zone;
}

// --- Rotations

std::vector<Quat> TrajectoryUtils::CalculateForwardToNextPosRotation(Positions positions, const Vec3& originalDir) {
  return FacingAhead(positions, originalDir, [](size_t) { return 0.f; });
}

std::vector<Quat> TrajectoryUtils::CalculateOneTurnRotation(Positions positions, const Vec3& originalDir) {
  const float first = Quat::Look(originalDir).EulerAngles().x;
  const float each = 360 / std::max(static_cast<float>(positions.size()) - 1, 1.f);
  return FacingAhead(positions, originalDir, [=](size_t i) { return first + each * static_cast<float>(i); });
}

std::vector<Quat> TrajectoryUtils::CalculateInfiniteRotation(Positions positions, const Vec3& originalDir,
                                                             float rotationValue) {
  return FacingAhead(positions, originalDir, [=](size_t i) { return rotationValue * 360 * static_cast<float>(i); });
}

std::vector<Quat> TrajectoryUtils::CalculateOneTurnToSpecificRotRotation(Positions positions, const Vec3& originalDir,
                                                                         const Vec3& toDir) {
  const Quat start = Quat::Look(originalDir), end = Quat::Look(-toDir) * Quat::Euler(-90, 0, 0);
  if (positions.size() < 2) return {end};
  std::vector<Quat> rotations{start};
  for (size_t i = 1; i < positions.size(); ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(positions.size() - 1);
    rotations.push_back(Lerp(start, end, share) * Quat::Euler(share * 360, 0, 0));
  }
  return rotations;
}

// --- For developers who tune throws

std::vector<Vec3> TrajectoryUtils::SimplifyTrajectoryDouglasPeucker(Positions points, float threshold) {
  if (points.size() <= 2) return {points.begin(), points.end()};
  size_t split = 0;
  float farthest = 0;
  for (size_t i = 1; i + 1 < points.size(); ++i) {
    const float distance = PerpendicularDistance(points[i], points.front(), points.back());
    if (distance > farthest) farthest = distance, split = i;
  }
  if (farthest <= threshold) return {points.front(), points.back()};
  std::vector<Vec3> simple = SimplifyTrajectoryDouglasPeucker(points.first(split + 1), threshold);
  const std::vector<Vec3> rest = SimplifyTrajectoryDouglasPeucker(points.subspan(split), threshold);
  simple.insert(simple.end(), rest.begin() + 1, rest.end());
  return simple;
}

float TrajectoryUtils::PerpendicularDistance(const Vec3& point, const Vec3& lineStart, const Vec3& lineEnd) {
  const Vec3 line = lineEnd - lineStart, way = point - lineStart;
  return lineStart == lineEnd ? 0 : std::abs(way.y * line.x - way.x * line.y) / line.Length();
}

TrajectoryUtils::TrajectoryStats TrajectoryUtils::CalculateAdditionalTrajectoryData(
    const BattleUnitThrowTrajectory& trajectory) {
  TrajectoryStats stats;
  const std::vector<ThrowTrajectoryPoint>& points = trajectory.PointsData;
  for (size_t i = 1; i < points.size(); ++i) {
    stats.totalDistance += Distance(points[i - 1].Position, points[i].Position);
    stats.totalDurationMSec += static_cast<float>(points[i].Timestamp - points[i - 1].Timestamp);
  }
  if (stats.totalDurationMSec > 0) stats.speed = stats.totalDistance / (stats.totalDurationMSec * 0.001f);
  return stats;
}

void TrajectoryUtils::PrintTrajectoryStepsInfo(const BattleUnitThrowTrajectory& trajectory) {
  Log::Info("[PrintTrajectoryStepsInfo STARTED!]");
  const std::vector<ThrowTrajectoryPoint>& points = trajectory.PointsData;
  for (size_t i = 1; i < points.size(); ++i) {
    const auto step = CalculateAdditionalTrajectoryData({{points[i - 1], points[i]}, {}});
    Log::Info("{0} => {1} timeDiffMSec={2}, dist={3}, speed={4}", i - 1, i, step.totalDurationMSec, step.totalDistance,
              step.speed);
  }
  Log::Info("[PrintTrajectoryStepsInfo FINISHED!]");
}
