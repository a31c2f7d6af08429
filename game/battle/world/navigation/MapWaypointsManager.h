// This folder helps units that fly or drive over a map: it has the map's fixed paths and its navigation surfaces.
#pragma once

#include <span>
#include <vector>

#include "game/net/battle/state/MapWaypoints.h"

// The paths and positions that the server has sent for the battle's map, by team. The functions return null or an empty
// list if the team has none. They also log an error if `t` is not one of the two teams.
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

// The flight path of a plane or rocket: a quadratic Bézier curve from start to target, with the middle point as its
// control point.
struct FlightPath {
  static FlightPath Of(const battle::MGPlaneWaypoints& plane);
  static FlightPath Of(const battle::PlaneBombingLineWaypoints& line);
  // `topHeight`: height of the middle point above the straight line. The path itself rises half as much.
  static FlightPath Arc(const engine::Vec3& start, const engine::Vec3& target, float topHeight, int pathDivisionCount);
  static FlightPath ToRandomPointOnTargetCircle(const battle::RocketArtilleryWaypoints& artillery);

  engine::Vec3 GetPosition(float progress) const;                   // `progress`: 0 to 1
  std::vector<engine::Vec3> CalculateProjectileTrajectory() const;  // PathDivisionCount points, including both ends

  engine::Vec3 StartPoint, MiddlePoint, TargetPoint;
  int PathDivisionCount = 0;
};
