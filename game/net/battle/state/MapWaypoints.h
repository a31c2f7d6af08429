#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/PackedValues.h"

// A map's fixed paths and places for killstreaks and shops, for each team.
namespace battle {

struct MGPlaneWaypoints {
  engine::Vec3 StartPoint, MiddlePoint, TargetPoint;
  BattleTeam Team = BattleTeam::None;
  bool GunOnTheLeftSide = false;
  uint8_t PathDivisionCount = 0;
  static void Describe(engine::ClassBuilder<MGPlaneWaypoints>& is);
};

struct PlaneBombingLineWaypoints {
  engine::Vec3 StartPoint, MiddlePoint, TargetPoint;
  BattleTeam Team = BattleTeam::None;
  float StartBombingProgress = 0, FinishBombingProgress = 0;
  uint8_t PathDivisionCount = 0;
  uint8_t WaypointsID = 0;  // see BattleUnitDataContract::WaypointsID
  static void Describe(engine::ClassBuilder<PlaneBombingLineWaypoints>& is);
};

struct RocketArtilleryWaypoints {
  engine::Vec3 StartPoint, TargetPoint;
  BattleTeam Team = BattleTeam::None;
  float Radius = 0, ProjectileTopHeight = 0;
  uint8_t PathDivisionCount = 0;
  static void Describe(engine::ClassBuilder<RocketArtilleryWaypoints>& is);
};

struct DogBattleUnitSpawnPoint {
  BattleTeam Team = BattleTeam::None;
  engine::Vec3 Pos;
  PackedAngles Rot;
  static void Describe(engine::ClassBuilder<DogBattleUnitSpawnPoint>& is);
};

// The area in which a team may buy.
struct CS_PurchasingPoint {
  engine::Vec3 Pos;
  BattleTeam Team = BattleTeam::None;
  float Radius = 0;
  static void Describe(engine::ClassBuilder<CS_PurchasingPoint>& is);
};

// The waypoints of both teams. Each kind is sent as one list, in which every entry names its team.
struct MapWaypointsDataContract {
  std::optional<MGPlaneWaypoints> MGPlaneSwatWaypoints, MGPlaneTerrorWaypoints;
  std::vector<PlaneBombingLineWaypoints> PlaneBombingLineSwatWaypoints, PlaneBombingLineTerrorWaypoints;
  std::optional<RocketArtilleryWaypoints> RocketArtillerySwatWaypoints, RocketArtilleryTerrorWaypoints;
  std::vector<DogBattleUnitSpawnPoint> DogBattleUnitSwatSpawnPoints, DogBattleUnitTerrorSpawnPoints;
  std::optional<CS_PurchasingPoint> SwatCSPurchasingPoint, TerrorPurchasingPoint;
  engine::Vec3 MapSizeMin, MapSizeMax;  // the map's bounds
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<MapWaypointsDataContract>& is);
};

struct MapWaypointsEvent : MapWaypointsDataContract {
  static constexpr EventCode Code = EventCode::MapWaypoints;
  static void Describe(engine::ClassBuilder<MapWaypointsEvent>& is);
};

}  // namespace battle
