/*
 * Looks up the map's waypoints by team, and turns waypoints into flight curves. The look-ups share
 * OfTeam, which picks one of two lists or logs an error, and they return pointers or views into
 * the stored contract instead of copies. FlightPath needs no manager: its Of, Arc and
 * ToRandomPointOnTargetCircle functions build the three points of a curve, and
 * CalculateProjectileTrajectory samples it through GetPosition.
 */
#include "game/battle/world/navigation/MapWaypointsManager.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;
using namespace battle;

namespace {

// Returns the list of Swat or Terror. For any other team, logs `error` and returns an empty list. The format arguments
// of `error` are the team, followed by `details`.
template <class List>
const List& OfTeam(BattleTeam team, const List& swat, const List& terror, std::string_view error,
                   const auto&... details) {
  // Static, because the function returns a reference that must outlive the call. Each list type
  // has its own empty list.
  static const List none;
  if (team == BattleTeam::Swat || team == BattleTeam::Terror) return team == BattleTeam::Swat ? swat : terror;
  Log::Error(error, team, details...);
  return none;
}

// The pointer leads into the optional itself, so InitSplines overwrites what a caller still holds.
template <class Entry>
const Entry* EntryOrNull(const std::optional<Entry>& entry) {
  return entry ? &*entry : nullptr;
}

}  // namespace

const MGPlaneWaypoints* MapWaypointsManager::GetMGPlaneWaypoints(BattleTeam t) const {
  return EntryOrNull(OfTeam(t, Data().MGPlaneSwatWaypoints, Data().MGPlaneTerrorWaypoints,
                            "[MapWaypointsManager.GetMGPlaneWaypoints] Can't find spline for MGPlane for team '{0}'."));
}

const PlaneBombingLineWaypoints* MapWaypointsManager::GetRandomPlaneBombingLineWaypoints(BattleTeam t) const {
  const auto& lines = OfTeam(
      t, Data().PlaneBombingLineSwatWaypoints, Data().PlaneBombingLineTerrorWaypoints,
      "[MapWaypointsManager.GetPlaneBombingLineWaypoints] Can't find waypoints for PlaneBombingLine for team '{0}'.");
  // An empty list is handled first, because it has no index to draw.
  return lines.empty() ? nullptr : &lines[Random::Range(0, static_cast<int>(lines.size()))];
}

const PlaneBombingLineWaypoints* MapWaypointsManager::GetPlaneBombingLineWaypoints(BattleTeam t,
                                                                                   uint8_t waypointsID) const {
  const auto& lines = OfTeam(t, Data().PlaneBombingLineSwatWaypoints, Data().PlaneBombingLineTerrorWaypoints,
                             "[MapWaypointsManager.GetPlaneBombingLineWaypoints] Can't find waypoints for "
                             "PlaneBombingLine for team '{0}'. waypointsID={1}",
                             waypointsID);
  // The ID is a field of the entry, not its index in the list. An unknown ID gives null without a
  // log message.
  const auto found = std::ranges::find(lines, waypointsID, &PlaneBombingLineWaypoints::WaypointsID);
  return found != lines.end() ? &*found : nullptr;
}

const RocketArtilleryWaypoints* MapWaypointsManager::GetRocketArtilleryWaypoints(BattleTeam t) const {
  return EntryOrNull(OfTeam(
      t, Data().RocketArtillerySwatWaypoints, Data().RocketArtilleryTerrorWaypoints,
      "[MapWaypointsManager.GetRocketArtilleryWaypoints] Can't find waypoints for RocketArtillery for team '{0}'."));
}

std::span<const DogBattleUnitSpawnPoint> MapWaypointsManager::GetDogBattleUnitSpawnPointsByTeam(BattleTeam t) const {
  return OfTeam(
      t, Data().DogBattleUnitSwatSpawnPoints, Data().DogBattleUnitTerrorSpawnPoints,
      "[MapWaypointsManager.GetDogBattleUnitSpawnPoints] Can't find spawn point for Dog battle unit for team '{0}'.");
}

const CS_PurchasingPoint* MapWaypointsManager::GetCSPurchasingPointByTeam(BattleTeam t) const {
  return EntryOrNull(
      OfTeam(t, Data().SwatCSPurchasingPoint, Data().TerrorPurchasingPoint,
             "[MapWaypointsManager.GetCSPurchasingPointByTeam] Can't find CS purchasing point for team '{0}'."));
}

// --- Flights

FlightPath FlightPath::Of(const MGPlaneWaypoints& plane) {
  return {plane.StartPoint, plane.MiddlePoint, plane.TargetPoint, plane.PathDivisionCount};
}

FlightPath FlightPath::Of(const PlaneBombingLineWaypoints& line) {
  return {line.StartPoint, line.MiddlePoint, line.TargetPoint, line.PathDivisionCount};
}

FlightPath FlightPath::Arc(const Vec3& start, const Vec3& target, float topHeight, int pathDivisionCount) {
  // For a start at (0, 0, 0), a target at (100, 0, 0) and a `topHeight` of 40, the middle point is
  // (50, 40, 0), and the path passes through (50, 20, 0) halfway.
  return {start, (start + target) / 2 + Vec3::Up() * topHeight, target, pathDivisionCount};
}

FlightPath FlightPath::ToRandomPointOnTargetCircle(const RocketArtilleryWaypoints& artillery) {
  // The offset is horizontal: the circle's second coordinate goes to z, and the target keeps its
  // height. Each call draws a new point, so a caller that needs the same path twice must keep the
  // result.
  const Vec2 aside = Random::InsideUnitCircle() * artillery.Radius;
  return Arc(artillery.StartPoint, artillery.TargetPoint + Vec3{aside.x, 0, aside.y}, artillery.ProjectileTopHeight,
             artillery.PathDivisionCount);
}

Vec3 FlightPath::GetPosition(float progress) const {
  const float rest = 1 - progress;
  // The three weights add up to 1. At a progress of 0.25 they are 0.5625, 0.375 and 0.0625. The
  // path starts and ends exactly at the outer points, but is only pulled towards the middle one.
  return StartPoint * (rest * rest) + MiddlePoint * (2 * progress * rest) + TargetPoint * (progress * progress);
}

std::vector<Vec3> FlightPath::CalculateProjectileTrajectory() const {
  // There is one step less than there are points: a count of 5 gives progress 0, 0.25, 0.5, 0.75
  // and 1. The minimum of one step prevents a division by zero, so a count of 1 or less still
  // gives the start and the target.
  const int steps = std::max(PathDivisionCount - 1, 1);
  std::vector<Vec3> points;
  for (int step = 0; step <= steps; ++step)
    points.push_back(GetPosition(static_cast<float>(step) / static_cast<float>(steps)));
  return points;
}
