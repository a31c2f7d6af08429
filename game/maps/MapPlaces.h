#pragma once

#include <string_view>
#include <vector>

#include "engine/storage/Asset.h"
#include "game/net/battle/state/BotRecords.h"
#include "game/net/battle/state/MapWaypoints.h"

// This folder has a map's places as plain data, and the map in a scene.

struct MapPlace {
  engine::Vec3 Position;  // on the ground
  float Heading = 0;      // degrees
  float Radius = 0;
  BattleTeam Team = BattleTeam::None;  // None: anybody's

  static void Describe(engine::ClassBuilder<MapPlace>& is);
};

// A box in which nobody may stay.
struct MapDeathArea {
  engine::Vec3 Min, Max;
  float DelaySec = 0;                  // for which one may stay all the same
  BattleTeam Team = BattleTeam::None;  // whom it kills; None: everybody

  engine::Bounds Box() const { return {(Min + Max) / 2, (Max - Min) / 2}; }
  static void Describe(engine::ClassBuilder<MapDeathArea>& is);
};

// From where a map shows well.
struct MapView {
  engine::Vec3 Eye;
  float Heading = 0, Pitch = 0;  // degrees; down is positive

  static void Describe(engine::ClassBuilder<MapView>& is);
};

// What a battle server must know of a map, as plain data: assets/Maps/<system name>.json. It needs no scene.
class MapPlaces : public engine::Asset {
 public:
  static const MapPlaces* Of(std::string_view systemName);  // null for a map that has none

  engine::Vec3 Min, Max;                           // nobody gets beyond these corners
  std::vector<MapPlace> Spawns;                    // one without a team is for battles of all against all
  std::vector<MapPlace> ControlPoints, BombSites;  // in the order of their letters
  MapPlace MoneyBag;                               // with the radius that bots patrol
  std::vector<MapPlace> CoinPlaces;                // where its coins fly to, far enough apart for one each
  std::vector<MapPlace> WeaponPlaces;              // where weapons lie to be picked before a round
  std::vector<MapPlace> BuyAreas, DogSpawns;
  std::vector<MapDeathArea> DeathAreas;
  // A weight says how far towards the enemy a point lies.
  std::vector<battle::AIPointDataContract> BotPoints;
  std::vector<battle::MGPlaneWaypoints> MGPlanes;
  std::vector<battle::PlaneBombingLineWaypoints> BombingLines;
  std::vector<battle::RocketArtilleryWaypoints> RocketArtillery;
  std::vector<MapView> Views;    // the first is the picture on the map's card
  std::vector<MapView> LineUps;  // with open ground for 22 m ahead, on which fighters must stand out

  std::vector<MapPlace> SpawnsOf(BattleTeam team) const;
  battle::MapWaypointsDataContract Waypoints() const;

  static void Describe(engine::ClassBuilder<MapPlaces>& is);
};
