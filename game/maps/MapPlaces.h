#pragma once

#include <string_view>
#include <vector>

#include "engine/storage/Asset.h"
#include "game/net/battle/state/BotRecords.h"
#include "game/net/battle/state/MapWaypoints.h"

// This folder has a map's places as plain data, and the component that sets up the map in its scene.

struct MapPlace {
  engine::Vec3 Position;  // on the ground
  float Heading = 0;      // degrees
  float Radius = 0;
  BattleTeam Team = BattleTeam::None;  // None: for all teams

  static void Describe(engine::ClassBuilder<MapPlace>& is);
};

// A box that kills the fighters inside.
struct MapDeathArea {
  engine::Vec3 Min, Max;
  float DelaySec = 0;                  // seconds a fighter may stay before the area kills
  BattleTeam Team = BattleTeam::None;  // the team that the area kills; None: both

  engine::Bounds Box() const { return {(Min + Max) / 2, (Max - Min) / 2}; }
  static void Describe(engine::ClassBuilder<MapDeathArea>& is);
};

// A camera pose for images of the map.
struct MapView {
  engine::Vec3 Eye;
  float Heading = 0, Pitch = 0;  // degrees; a positive pitch is down

  static void Describe(engine::ClassBuilder<MapView>& is);
};

// The data of a map that a battle server needs, from assets/Maps/<system name>.json. It does not need the scene.
class MapPlaces : public engine::Asset {
 public:
  static const MapPlaces* Of(std::string_view systemName);  // null if there is no file for this map

  engine::Vec3 Min, Max;                           // the bounds of the playable area
  std::vector<MapPlace> Spawns;                    // without a team: for modes in which all fight each other
  std::vector<MapPlace> ControlPoints, BombSites;  // in the order of their letters
  MapPlace MoneyBag;                               // its radius is the area that bots patrol
  std::vector<MapPlace> CoinPlaces;    // where the money bag's coins land, far enough apart to be picked up singly
  std::vector<MapPlace> WeaponPlaces;  // where weapons lie in the mode PICK_WEAPON
  std::vector<MapPlace> BuyAreas, DogSpawns;
  std::vector<MapDeathArea> DeathAreas;
  // Destinations for bots. Points closer to the enemy have a higher weight.
  std::vector<battle::AIPointDataContract> BotPoints;
  std::vector<battle::MGPlaneWaypoints> MGPlanes;
  std::vector<battle::PlaneBombingLineWaypoints> BombingLines;
  std::vector<battle::RocketArtilleryWaypoints> RocketArtillery;
  std::vector<MapView> Views;  // the menu's picture of the map shows the first view
  // Views over 22 m of open ground. Images of fighters at this distance show how well players can see them.
  std::vector<MapView> LineUps;

  std::vector<MapPlace> SpawnsOf(BattleTeam team) const;
  battle::MapWaypointsDataContract Waypoints() const;

  static void Describe(engine::ClassBuilder<MapPlaces>& is);
};
