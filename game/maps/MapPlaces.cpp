/*
 * Loads a map's places and reshapes them for the battle. SpawnsOf filters by team, while Waypoints
 * sorts the entries into the separate Swat and Terror members of one contract. The descriptions at
 * the end name the fields of each type for the engine.
 */
#include "game/maps/MapPlaces.h"

#include "engine/storage/Resources.h"

using namespace engine;
using namespace battle;

const MapPlaces* MapPlaces::Of(std::string_view systemName) {
  return Resources::Load<MapPlaces>("Maps/" + std::string(systemName));
}

// The team must match exactly: None gives only the spawns without a team, not all of them.
std::vector<MapPlace> MapPlaces::SpawnsOf(BattleTeam team) const {
  std::vector<MapPlace> spawns;
  std::ranges::copy_if(Spawns, std::back_inserter(spawns), [&](const MapPlace& spawn) { return spawn.Team == team; });
  return spawns;
}

MapWaypointsDataContract MapPlaces::Waypoints() const {
  MapWaypointsDataContract all;
  all.MapSizeMin = Min;
  all.MapSizeMax = Max;
  // Returns a reference, so that the loops below write into `all` and not into a copy. Any team
  // but Swat, even None, lands on the terror side.
  const auto ofTeam = [](const auto& place, auto& swat, auto& terror) -> auto& {
    return place.Team == BattleTeam::Swat ? swat : terror;
  };
  // There is one slot for each side, so a later path of the same side replaces an earlier one.
  // Bombing lines and dogs are appended instead.
  for (const auto& path : MGPlanes) ofTeam(path, all.MGPlaneSwatWaypoints, all.MGPlaneTerrorWaypoints) = path;
  for (const auto& line : BombingLines) {
    ofTeam(line, all.PlaneBombingLineSwatWaypoints, all.PlaneBombingLineTerrorWaypoints).push_back(line);
  }
  for (const auto& line : RocketArtillery) {
    ofTeam(line, all.RocketArtillerySwatWaypoints, all.RocketArtilleryTerrorWaypoints) = line;
  }
  for (const MapPlace& dog : DogSpawns) {
    ofTeam(dog, all.DogBattleUnitSwatSpawnPoints, all.DogBattleUnitTerrorSpawnPoints)
        .push_back({.Team = dog.Team, .Pos = dog.Position, .Rot = PackedAngles({0, dog.Heading, 0})});
  }
  // As with the planes, the last area of a side wins.
  for (const MapPlace& area : BuyAreas) {
    ofTeam(area, all.SwatCSPurchasingPoint, all.TerrorPurchasingPoint) =
        CS_PurchasingPoint{.Pos = area.Position, .Team = area.Team, .Radius = area.Radius};
  }
  return all;
}

ENGINE_DESCRIBE(MapPlace) {
  is.Fields<&MapPlace::Position, &MapPlace::Heading, &MapPlace::Radius, &MapPlace::Team>();
}

ENGINE_DESCRIBE(MapDeathArea) {
  is.Fields<&MapDeathArea::Min, &MapDeathArea::Max, &MapDeathArea::DelaySec, &MapDeathArea::Team>();
}

ENGINE_DESCRIBE(MapView) {
  is.Fields<&MapView::Eye, &MapView::Heading, &MapView::Pitch>();
}

ENGINE_DESCRIBE(MapPlaces) {
  using Self = MapPlaces;
  is.Fields<&Self::Min, &Self::Max, &Self::Spawns, &Self::ControlPoints, &Self::BombSites, &Self::MoneyBag,
            &Self::CoinPlaces, &Self::WeaponPlaces, &Self::BuyAreas, &Self::DogSpawns, &Self::DeathAreas,
            &Self::BotPoints, &Self::MGPlanes, &Self::BombingLines, &Self::RocketArtillery, &Self::Views,
            &Self::LineUps>();
}
