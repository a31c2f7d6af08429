// This folder has the ways of a map for what flies and drives over it: its fixed paths, and its surfaces.
#pragma once

#include <span>
#include <vector>

#include "game/net/battle/state/MapWaypoints.h"

// The paths and places that the server has sent for the battle's map, by team. Each answers null, or nothing, where the
// team has none; for what is no team it also logs an error.
class MapWaypointsManager {
 public:
  void InitSplines(const battle::MapWaypointsDataContract& mapWaypointsDC) { _mapWaypointsDC = mapWaypointsDC; }
  const battle::MapWaypointsDataContract& Data() const { return _mapWaypointsDC; }  // empty before the game state

  const battle::MGPlaneWaypoints* GetMGPlaneWaypoints(BattleTeam t) const;
  const battle::PlaneBombingLineWaypoints* GetRandomPlaneBombingLineWaypoints(BattleTeam t) const;
  const battle::PlaneBombingLineWaypoints* GetPlaneBombingLineWaypoints(BattleTeam t, uint8_t waypointsID) const;
  const battle::RocketArtilleryWaypoints* GetRocketArtilleryWaypoints(BattleTeam t) const;
  std::span<const battle::DogBattleUnitSpawnPoint> GetDogBattleUnitSpawnPointsByTeam(BattleTeam t) const;
  const battle::CS_PurchasingPoint* GetCSPurchasingPointByTeam(BattleTeam t) const;

 private:
  battle::MapWaypointsDataContract _mapWaypointsDC;
};

// The flight of a plane or a rocket: a curve from the start to the target that bends towards the middle point.
struct FlightPath {
  static FlightPath Of(const battle::MGPlaneWaypoints& plane);
  static FlightPath Of(const battle::PlaneBombingLineWaypoints& line);
  // With the middle point so far above the straight way; the flight itself rises half as much.
  static FlightPath Arc(const engine::Vec3& start, const engine::Vec3& target, float topHeight, int pathDivisionCount);
  static FlightPath ToRandomPointOnTargetCircle(const battle::RocketArtilleryWaypoints& artillery);

  engine::Vec3 GetPosition(float progress) const;                   // from 0 to 1
  std::vector<engine::Vec3> CalculateProjectileTrajectory() const;  // so many points, both ends among them

  engine::Vec3 StartPoint, MiddlePoint, TargetPoint;
  int PathDivisionCount = 0;
};
