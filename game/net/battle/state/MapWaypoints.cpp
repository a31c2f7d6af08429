/*
 * Reads and writes the places on a map that belong to a team: flight paths, artillery targets, dog
 * spawn points and purchasing points. On the wire each kind is one array in which both teams are
 * mixed and each entry names its team; in memory each team has its own container. ReadByTeam
 * splits such an array and WriteByTeam joins it again. The overloads of Keep and Add let both work
 * with a list as well as with a single optional entry.
 */
#include "game/net/battle/state/MapWaypoints.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

namespace {

// Keys 6 and 7 of the same dictionary hold the map's size and are bound in the description of
// MapWaypointsDataContract.
constexpr uint8_t kMGPlanesKey = 0, kRocketArtilleryKey = 2, kBombingLinesKey = 3, kDogSpawnPointsKey = 4,
                  kPurchasingPointsKey = 5;

// Stores waypoints that were received for a team. A team has either a list of them, or only one entry, which the new
// one replaces.
template <class Entry>
void Keep(std::optional<Entry>& one, const Entry& entry) {
  // With several entries for one team, the last one received stays.
  one = entry;
}
template <class Entry>
void Keep(std::vector<Entry>& list, const Entry& entry) {
  // Appends without clearing, so reading into a record that already has entries would keep the old
  // ones in front.
  list.push_back(entry);
}
template <class Entry>
void Add(Array& entries, const std::optional<Entry>& one) {
  // A team without an entry adds nothing, so it leaves no gap or null in the array.
  if (one) entries.Add(*one);
}
template <class Entry>
void Add(Array& entries, const std::vector<Entry>& list) {
  for (const Entry& entry : list) entries.Add(entry);
}

// Both containers have the same type, whose value_type tells which record to decode. Both
// std::optional and std::vector provide that name.
template <class Container>
void ReadByTeam(const Array& entries, const char* step, Container& swat, Container& terror) {
  for (const Value& value : entries) {
    const auto entry = value.As<typename Container::value_type>();
    if (entry.Team == BattleTeam::Swat || entry.Team == BattleTeam::Terror) {
      // The choice yields a reference to one of the two containers, and its type selects the
      // overload of Keep.
      Keep(entry.Team == BattleTeam::Swat ? swat : terror, entry);
    } else {
      // An entry with some other team is logged and dropped, and the loop goes on with the next.
      // The step name in the message shows which kind of waypoint it was.
      Log::Error("[MapWaypointsDataContract.{0}] Unknown team '{1}'!", step, entry.Team);
    }
  }
}

template <class Container>
void WriteByTeam(Dictionary& table, uint8_t key, const Container& swat, const Container& terror) {
  Array entries(ValueType::Dictionary);
  // Swat entries come first, then Terror. The order between teams carries no meaning for
  // ReadByTeam, as it goes by the team in each entry, but the order within a team is preserved.
  Add(entries, swat);
  Add(entries, terror);
  // If neither team has an entry, the key is left out, which ReadRest treats like an empty array.
  if (!entries.Empty()) table.Set(key, entries);
}

// Returns the flight paths of the gunships. If one of them has the old format, it is ignored together with all that
// follow. A path in the old format does not begin with a point.
Array PlanesBeforeOldFormat(const Array& planes) {
  Array result;
  for (const Value& plane : planes) {
    // Looks only at the type of the value under key 0, before anything tries to decode the plane
    // as MGPlaneWaypoints. In the current format that value is the start point, which is sent as a
    // custom type.
    if (plane.As<Dictionary>().At(0).Type() != ValueType::Custom) {
      Log::Error("[OLD MGPlane WAYPOINTS FORMAT! WILL BE IGNORED!]");
      // Stops instead of skipping: with three planes of which the second is old, only the first is
      // returned.
      break;
    }
    result.Add(plane);
  }
  return result;
}

}  // namespace

ENGINE_DESCRIBE(MGPlaneWaypoints) {
  using Self = MGPlaneWaypoints;
  is.Key<&Self::StartPoint>(0);
  is.Key<&Self::MiddlePoint>(1);
  is.Key<&Self::TargetPoint>(2);
  is.Key<&Self::Team>(3);
  is.Key<&Self::GunOnTheLeftSide>(4);
  is.Key<&Self::PathDivisionCount>(5);
}

ENGINE_DESCRIBE(PlaneBombingLineWaypoints) {
  using Self = PlaneBombingLineWaypoints;
  is.Key<&Self::StartPoint>(0);
  is.Key<&Self::MiddlePoint>(1);
  is.Key<&Self::TargetPoint>(2);
  is.Key<&Self::Team>(3);
  is.Key<&Self::StartBombingProgress>(4);
  is.Key<&Self::FinishBombingProgress>(5);
  is.Key<&Self::PathDivisionCount>(6);
  is.Key<&Self::WaypointsID>(7);
}

ENGINE_DESCRIBE(RocketArtilleryWaypoints) {
  using Self = RocketArtilleryWaypoints;
  is.Key<&Self::StartPoint>(0);
  is.Key<&Self::TargetPoint>(1);
  is.Key<&Self::Team>(2);
  is.Key<&Self::Radius>(3);
  is.Key<&Self::ProjectileTopHeight>(4);
  is.Key<&Self::PathDivisionCount>(5);
}

ENGINE_DESCRIBE(DogBattleUnitSpawnPoint) {
  is.Key<&DogBattleUnitSpawnPoint::Team>(0);
  is.Key<&DogBattleUnitSpawnPoint::Pos>(1);
  is.Key<&DogBattleUnitSpawnPoint::Rot>(2);
}

ENGINE_DESCRIBE(CS_PurchasingPoint) {
  is.Key<&CS_PurchasingPoint::Pos>(0);
  is.Key<&CS_PurchasingPoint::Team>(1);
  is.Key<&CS_PurchasingPoint::Radius>(2);
}

ENGINE_DESCRIBE(MapWaypointsDataContract) {
  using Self = MapWaypointsDataContract;
  // None of these can have a key of its own, because two fields share each array. ReadRest and
  // WriteRest fill and send them in pairs.
  is.Fields<&Self::MGPlaneSwatWaypoints, &Self::MGPlaneTerrorWaypoints, &Self::PlaneBombingLineSwatWaypoints,
            &Self::PlaneBombingLineTerrorWaypoints, &Self::RocketArtillerySwatWaypoints,
            &Self::RocketArtilleryTerrorWaypoints, &Self::DogBattleUnitSwatSpawnPoints,
            &Self::DogBattleUnitTerrorSpawnPoints, &Self::SwatCSPurchasingPoint, &Self::TerrorPurchasingPoint>();
  is.OptionalKey<&Self::MapSizeMin>(6);
  is.OptionalKey<&Self::MapSizeMax>(7);
}

void MapWaypointsDataContract::ReadRest(const Dictionary& table) {
  // An absent key gives an empty array, so the containers for that kind stay as they are.
  const auto entries = [&](uint8_t key) { return table.GetOr(key, Array()); };
  // The filter has to run first, since ReadByTeam decodes every entry it is given.
  ReadByTeam(PlanesBeforeOldFormat(entries(kMGPlanesKey)), "ParseMGPlaneWaypoints", MGPlaneSwatWaypoints,
             MGPlaneTerrorWaypoints);
  ReadByTeam(entries(kBombingLinesKey), "ParsePlaneBombingLineWaypoints_NEW", PlaneBombingLineSwatWaypoints,
             PlaneBombingLineTerrorWaypoints);
  ReadByTeam(entries(kRocketArtilleryKey), "ParseRocketArtilleryWaypoints", RocketArtillerySwatWaypoints,
             RocketArtilleryTerrorWaypoints);
  ReadByTeam(entries(kDogSpawnPointsKey), "ParseDogBattleUnitSpawnPoints", DogBattleUnitSwatSpawnPoints,
             DogBattleUnitTerrorSpawnPoints);
  ReadByTeam(entries(kPurchasingPointsKey), "ParseCSPurchasingPoints", SwatCSPurchasingPoint, TerrorPurchasingPoint);
  Log::Info("MapSizeMin=({0}, {1}, {2}), MapSizeMax=({3}, {4}, {5})", MapSizeMin.x, MapSizeMin.y, MapSizeMin.z,
            MapSizeMax.x, MapSizeMax.y, MapSizeMax.z);
}
void MapWaypointsDataContract::WriteRest(Dictionary& table) const {
  // Each pair must use the same key and the same order of teams as in ReadRest. Swapping the two
  // containers there would put entries on the wrong side.
  WriteByTeam(table, kMGPlanesKey, MGPlaneSwatWaypoints, MGPlaneTerrorWaypoints);
  WriteByTeam(table, kBombingLinesKey, PlaneBombingLineSwatWaypoints, PlaneBombingLineTerrorWaypoints);
  WriteByTeam(table, kRocketArtilleryKey, RocketArtillerySwatWaypoints, RocketArtilleryTerrorWaypoints);
  WriteByTeam(table, kDogSpawnPointsKey, DogBattleUnitSwatSpawnPoints, DogBattleUnitTerrorSpawnPoints);
  WriteByTeam(table, kPurchasingPointsKey, SwatCSPurchasingPoint, TerrorPurchasingPoint);
}

ENGINE_DESCRIBE(MapWaypointsEvent) {
  // Adds no fields, so the event has the same keys as the record it derives from.
  is.Base<MapWaypointsDataContract>();
}

}  // namespace battle
