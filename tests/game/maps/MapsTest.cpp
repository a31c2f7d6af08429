/*
 * Runs the same layout checks on each map named at the end of the file. The fixture loads the
 * scene of the current name and takes the map's places, which the tests examine with rays, path
 * searches and simulated fighters and agents. Lists of places may be empty when a map does not
 * offer the mode that needs them, so one test compares the places with the modes in the map
 * document and the others loop over what is there. Tests with a fighter use the colliders and ask
 * navigation only for a route or a way back.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/json/Json.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/physics/Physics.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/core/types/GameModes.h"
#include "game/maps/MapPlaces.h"
#include "game/records/SettingRecords.h"

using namespace engine;

namespace {

class EveryMap : public testing::TestWithParam<std::string> {
 protected:
  EveryMap() { Scenes::Load(GetParam()); }

  // Empty lists are accepted here. The order matters to callers that take the front element, which
  // is a spawn if the map has any.
  std::vector<Vec3> GroundPlaces() const {
    std::vector<Vec3> all;
    for (const auto* list : {&places.Spawns, &places.ControlPoints, &places.BombSites, &places.CoinPlaces,
                             &places.WeaponPlaces, &places.BuyAreas, &places.DogSpawns}) {
      for (const MapPlace& place : *list) all.push_back(place.Position);
    }
    // The money bag's position is used only together with coin places, so a map without them does
    // not get it as a goal.
    if (!places.CoinPlaces.empty()) all.push_back(places.MoneyBag.Position);
    return all;
  }
  // For each square metre, the highest position with room for a fighter, whether it can be reached or not.
  std::vector<Vec3> StandingPositions() const {
    std::vector<Vec3> tops;
    for (float x = places.Min.x + 0.5f; x < places.Max.x; ++x) {
      for (float z = places.Min.z + 0.5f; z < places.Max.z; ++z) {
        const RaycastHit top = Physics::Raycast({{x, places.Max.y, z}, -Vec3::Up()}, Physics::kNoLimit, 1);
        // The lowest 0.4 m stay unchecked, so that uneven ground under the feet does not rule a
        // position out.
        if (!top || Physics::OverlapBox(top.point + Vec3::Up() * 1.1f, {0.2f, 0.7f, 0.2f}, {}, -1)) continue;
        tops.push_back(top.point);
      }
    }
    return tops;
  }
  // Demands a complete path, because a successful search may still end before the goal.
  static bool Leads(const Vec3& from, const Vec3& to, const NavFilter& filter = {}) {
    NavPath path;
    return Navigation::CalculatePath(from, to, path, filter) && path.status == NavPathStatus::Complete;
  }

  // Set before the constructor body loads the scene. The name must therefore be known to MapPlaces
  // independently of that load.
  const MapPlaces& places = *MapPlaces::Of(GetParam());
};

}  // namespace

TEST_P(EveryMap, EveryPlaceHasRoomToStandAndIsReachedFromEveryOther) {
  std::vector<Vec3> all = GroundPlaces();
  for (const auto& point : places.BotPoints) all.push_back(point.Position);
  for (const Vec3& place : all) {
    SCOPED_TRACE(place.ToString());
    EXPECT_TRUE(Physics::Raycast({place + Vec3::Up() * 0.05f, -Vec3::Up()}, 0.1f)) << "no ground";
    EXPECT_FALSE(Physics::OverlapBox(place + Vec3::Up(), {0.35f, 0.9f, 0.35f}, {}, -1)) << "no room";
    EXPECT_TRUE(Navigation::Sample(place, 0.2f)) << "no surface";
    // The first place serves as a hub. If each place can reach it and be reached from it, any two
    // are connected through it, with two searches per place instead of one per pair.
    EXPECT_TRUE(Leads(all.front(), place) && Leads(place, all.front())) << "no way";
  }
}

// Checks the map document, which the servers also use.
TEST_P(EveryMap, HasThePlacesOfTheModesThatItOffers) {
  std::string document;
  ASSERT_TRUE(Resources::ReadText("Config/CRC/CRCD3", document));
  const std::vector<JSON_MapBase> maps = FromJson<JSON_MAPS>(document).d;
  const auto map = std::ranges::find(maps, GetParam(), &JSON_MapBase::n);
  // Has to be an assertion that ends the test, because the iterator is dereferenced below.
  ASSERT_NE(map, maps.end());
  const size_t ofSwat = places.SpawnsOf(BattleTeam::Swat).size(), ofTerror = places.SpawnsOf(BattleTeam::Terror).size();
  // Compares the smaller of the two team counts, so a surplus on one side cannot hide a shortage
  // on the other.
  const auto hasForEach = [](const std::vector<MapPlace>& list, int least) {
    return std::min(std::ranges::count(list, BattleTeam::Swat, &MapPlace::Team),
                    std::ranges::count(list, BattleTeam::Terror, &MapPlace::Team)) >= least;
  };
  // Doubles the bit and skips those that are not set: a value of 5 checks modes 1 and 4 and ends
  // at 8. A value of 0 checks no mode.
  for (int bit = 1; bit <= map->m; bit *= 2) {
    if ((map->m & bit) == 0) continue;
    const auto mode = static_cast<GameModeType>(bit);
    const GameModeFacts& facts = GameModeFacts::Of(mode);
    SCOPED_TRACE(ToText(mode));
    EXPECT_TRUE(facts.IsPlayed());
    if (facts.sides == GameModeFacts::Sides::Teams) {
      EXPECT_GE(std::min(ofSwat, ofTerror), 5u);
    } else {
      EXPECT_GE(places.SpawnsOf(BattleTeam::None).size(), 10u);
    }
    if (facts.hasBomb) EXPECT_TRUE(places.BombSites.size() == 2 && hasForEach(places.BuyAreas, 1));
    if (mode == GameModeType::CONTROL_POINTS) EXPECT_EQ(places.ControlPoints.size(), 3u);
    if (mode == GameModeType::MONEY_BAG) EXPECT_GE(places.CoinPlaces.size(), 12u);
    if (mode == GameModeType::PICK_WEAPON) EXPECT_TRUE(hasForEach(places.WeaponPlaces, 5));
  }
  // From here on the requirements hold for each map, whatever modes it offers.
  EXPECT_TRUE(hasForEach(places.DogSpawns, 1));
  const battle::MapWaypointsDataContract ways = places.Waypoints();
  EXPECT_TRUE(ways.MGPlaneSwatWaypoints && ways.MGPlaneTerrorWaypoints);
  EXPECT_TRUE(ways.RocketArtillerySwatWaypoints && ways.RocketArtilleryTerrorWaypoints);
  EXPECT_FALSE(ways.PlaneBombingLineSwatWaypoints.empty() || ways.PlaneBombingLineTerrorWaypoints.empty());
}

TEST_P(EveryMap, BombsAndRocketsComeDownOnIt) {
  constexpr int kWalls = 1;
  // Compares x and z only and excludes the border itself. Height does not matter.
  const auto isInside = [&](const Vec3& place) {
    return place.x > places.Min.x && place.x < places.Max.x && place.z > places.Min.z && place.z < places.Max.z;
  };
  for (const battle::PlaneBombingLineWaypoints& line : places.BombingLines) {
    // Checks only the two ends of the bombing stretch. Each needs ground within 200 m below the
    // plane's path.
    for (const float progress : {line.StartBombingProgress, line.FinishBombingProgress}) {
      const RaycastHit ground =
          Physics::Raycast({FlightPath::Of(line).GetPosition(progress), -Vec3::Up()}, 200, kWalls);
      EXPECT_TRUE(ground && isInside(ground.point)) << ToText(line) << ground.point.ToString();
    }
  }
  for (const battle::RocketArtilleryWaypoints& battery : places.RocketArtillery) {
    const Vec3 muzzle = battery.StartPoint + Vec3::Up() * 1.5f;
    const std::vector<Vec3> path =
        FlightPath::Arc(muzzle, battery.TargetPoint, battery.ProjectileTopHeight, battery.PathDivisionCount)
            .CalculateProjectileTrajectory();
    // Assumes that the rocket gets to the last point until a segment hits a wall. The changed
    // `end` then stops the loop, so the first hit along the path counts and later ones are not
    // looked at.
    Vec3 end = path.back();
    for (size_t i = 1; i < path.size() && end == path.back(); ++i) {
      if (const RaycastHit hit = Physics::Linecast(path[i - 1], path[i], kWalls)) end = hit.point;
    }
    EXPECT_TRUE(isInside(end)) << ToText(battery) << end.ToString();
  }
}

TEST_P(EveryMap, MachinesCrossItAndEveryLinkIsTheShortestWayToItsEnd) {
  // Dog spawns are used as the ends because the document test requires them for both teams on each
  // map.
  const Vec3 start = places.DogSpawns.front().Position;
  for (const NavAgentType& type : Navigation::AgentTypes()) {
    EXPECT_TRUE(Leads(start, places.DogSpawns.back().Position, {type.id, 1})) << type.name;
  }
  const std::vector<NavLink*> links = Scenes::FindObject(GetParam())->GetComponentsInChildren<NavLink>();
  EXPECT_GE(links.size(), 6u);
  for (const NavLink* link : links) {
    const Vec3 foot = link->Owner().Position(), end = link->Owner().TransformPoint(link->end);
    NavPath path;
    EXPECT_TRUE(Leads(start, foot) && Navigation::CalculatePath(foot, end, path));
    // The limit of 1 m over the straight line excludes a detour on foot when the link itself is
    // the direct way.
    EXPECT_LT(path.Length(), Distance(foot, end) + 1) << foot.ToString();
    EXPECT_EQ(path.status, NavPathStatus::Complete) << foot.ToString();
  }
}

TEST_P(EveryMap, AgentsKeepGoingWithTheirFeetOnTheGround) {
  Random::Seed(1);
  const std::vector<Vec3> goals = GroundPlaces();
  const std::vector<NavLink*> links = Scenes::FindObject(GetParam())->GetComponentsInChildren<NavLink>();
  std::vector<NavAgent*> agents;
  for (size_t i = 0; i < 10; ++i) {
    SceneObject& walker = SceneObject::Create("Agent");
    // Throws if the map has fewer than ten spawns.
    walker.SetPosition(places.Spawns.at(i).Position);
    agents.push_back(&walker.AddComponent<NavAgent>());
  }
  std::vector<float> covered(agents.size());
  std::set<NavLinkKind> crossed;
  size_t nextLink = 0;
  for (int frame = 0; frame < 900; ++frame) {
    FrameLoop::Step(0.1f);
    for (size_t i = 0; i < agents.size(); ++i) {
      NavAgent& agent = *agents[i];
      // The first agent walks from link to link.
      if (agent.RemainingDistance() < 1) {
        const NavLink& link = *links[nextLink % links.size()];
        const bool isAtLink = i == 0 && Distance(agent.Owner().Position(), link.Owner().Position()) < 1.5f;
        nextLink += isAtLink;
        agent.SetDestination(isAtLink ? link.Owner().TransformPoint(link.end)
                             : i == 0 ? link.Owner().Position()
                                      : goals[Random::Range(0, static_cast<int>(goals.size()))]);
      }
      covered[i] += agent.Velocity().Length() * 0.1f;
      // Crossings of all agents count, not only those of the first one.
      if (agent.Crossing()) crossed.insert(agent.Crossing()->kind);
      const Vec3 feet = agent.Owner().Position();
      // The ray starts above the feet, so ground that is slightly higher than the agent is found
      // as well. Without the exception for crossings, an agent on a leap would end the test.
      ASSERT_TRUE(Physics::Raycast({feet + Vec3::Up() * 0.4f, -Vec3::Up()}, 0.7f) || agent.Crossing())
          << feet.ToString();
    }
  }
  EXPECT_GE(crossed.size(), 2u);  // at least two kinds of links
  // The 900 frames last 90 s, so this asks each agent for an average of about 0.67 m/s, waits and
  // turns included.
  EXPECT_GT(std::ranges::min(covered), 60);
}

// Both teams have equal distances to the control points. The defenders reach each bomb site clearly earlier.
TEST_P(EveryMap, IsFairToBothTeams) {
  // Returns the mean path length from the team's spawns. A team without spawns gets 0, since the
  // loop with the division does not run.
  const auto wayTo = [&](BattleTeam team, const MapPlace& to) {
    float length = 0;
    const std::vector<MapPlace> spawns = places.SpawnsOf(team);
    for (const MapPlace& spawn : spawns) {
      NavPath path;
      Navigation::CalculatePath(spawn.Position, to.Position, path);
      length += path.Length() / static_cast<float>(spawns.size());
    }
    return length;
  };
  for (size_t i = 0; i < places.ControlPoints.size(); ++i) {
    // Control points are paired from opposite ends of the list: with three of them, Swat's way to
    // 0 is compared with Terror's way to 2.
    EXPECT_NEAR(wayTo(BattleTeam::Swat, places.ControlPoints[i]),
                wayTo(BattleTeam::Terror, places.ControlPoints[places.ControlPoints.size() - 1 - i]), 4)
        << i;
  }
  for (const MapPlace& site : places.BombSites) {
    const float defenders = wayTo(BattleTeam::Swat, site), attackers = wayTo(BattleTeam::Terror, site);
    // With defenders at 40 m, attackers at 60 m pass, at 50 m they are too close and at 80 m too
    // far.
    EXPECT_TRUE(attackers - defenders > 15 && attackers < 75) << defenders << " and " << attackers << " m";
  }
}

TEST_P(EveryMap, NobodyIsShotAtHisSpawnFromAfar) {
  constexpr float kAfar = 27;
  const Vec3 eye = Vec3::Up() * 1.65f;
  const std::vector<Vec3> tops = StandingPositions();
  for (const MapPlace& spawn : places.Spawns) {
    const auto sees = [&](const Vec3& feet) { return !Physics::Linecast(feet + eye, spawn.Position + eye); };
    if (spawn.Team == BattleTeam::None) {
      for (const MapPlace& other : places.SpawnsOf(BattleTeam::None)) {
        // Comparing positions leaves out the spawn itself, which would otherwise always see
        // itself.
        EXPECT_TRUE(other.Position == spawn.Position || !sees(other.Position))
            << spawn.Position.ToString() << " and " << other.Position.ToString() << " see each other";
      }
      continue;
    }
    // Measures along x alone, so tops that are far away only in z are not examined.
    const auto sniper = std::ranges::find_if(
        tops, [&](const Vec3& top) { return std::fabs(top.x - spawn.Position.x) > kAfar && sees(top); });
    EXPECT_TRUE(sniper == tops.end()) << sniper->ToString() << " sees " << spawn.Position.ToString();
  }
}

TEST_P(EveryMap, NobodyBeginsALifeWithHisNoseAtAWall) {
  constexpr float kMaxViewMetres = 12, kMinView = 5, kMinAhead = 3.5f;  // metres
  // The range is capped at 12 m, so that one long gap cannot outweigh walls that are close in the
  // other directions.
  const auto free = [](const MapPlace& place, float heading) {
    const Vec3 way = Quat::Euler(0, heading, 0) * Vec3::Forward();
    const RaycastHit wall = Physics::Raycast({place.Position + Vec3::Up() * 1.5f, way}, kMaxViewMetres, 1);
    return wall ? wall.distance : kMaxViewMetres;
  };
  // Averages seven rays from -24 to 24 degrees, but returns 0 if one of the middle three is
  // shorter than 3.5 m. With 4 m in the middle and 12 m for the outer four, the result is (12 +
  // 48) / 7, about 8.6 m. With 3 m in the middle it is 0.
  const auto view = [&](const MapPlace& place, float heading) {
    float sum = 0, ahead = kMaxViewMetres;
    for (int side = -24; side <= 24; side += 8) {
      const float way = free(place, heading + static_cast<float>(side));
      sum += way / 7;
      if (std::abs(side) <= 8) ahead = std::min(ahead, way);
    }
    return ahead < kMinAhead ? 0 : sum;
  };
  for (const MapPlace& spawn : places.Spawns) {
    // Used only for the failure message, which names the best heading in steps of 5 degrees. On a
    // tie the smaller heading stays.
    float best = 0;
    for (float heading = 0; heading < 360; heading += 5) {
      if (view(spawn, heading) > view(spawn, best)) best = heading;
    }
    EXPECT_GT(view(spawn, spawn.Heading), kMinView)
        << spawn.Position.ToString() << ": " << best << " degrees have " << view(spawn, best) << " m";
  }
}

// Roofs must not have room to stand, because some are only a jump away. Only the harbor's crane has a platform.
TEST_P(EveryMap, NoRoofHasRoomToStand) {
  // Given as centre and half sizes, so the platform's volume begins at a height of 5.5 m, just
  // above the general limit of 5.3 m.
  const Bounds crane{{-13, 7, -19}, {5, 1.5f, 5.5f}};
  for (const Vec3& top : StandingPositions()) {
    ASSERT_TRUE(top.y < 5.3f || (GetParam() == "Harbor" && crane.Contains(top))) << top.ToString();
  }
}

// Navigation surfaces only apply to bots. This test uses the colliders, which also apply to players.
TEST_P(EveryMap, AFighterWalksToEveryPlaceAndFindsNoWayOut) {
  CapsuleMover& fighter = SceneObject::Create("Fighter").AddComponent<CapsuleMover>();
  fighter.SetCapsule({0, 0.9f, 0}, 0.35f, 1.8f);
  SceneObject& feet = fighter.Owner();
  // The height is left out of `left`, so stairs and slopes do not keep the walk from ending. The
  // downward move after each step holds the fighter on the ground and also ends a leap.
  // `mostSteps` stops a fighter that is blocked.
  const auto walkTo = [&](const Vec3& goal, float height, int mostSteps) {
    const auto left = [&] { return (goal - feet.Position()) * Vec3{1, 0, 1}; };
    for (int i = 0; i < mostSteps && left().Length() > 0.05f; ++i) {
      fighter.Move(ClampLength(left(), 0.3f) + Vec3::Up() * (i % 8 == 0 && fighter.IsGrounded() ? height : 0));
      fighter.Move(-Vec3::Up() * 0.4f);
    }
  };
  const Bounds map{(places.Min + places.Max) / 2, (places.Max - places.Min) / 2};
  for (const Vec3& goal : GroundPlaces()) {
    SCOPED_TRACE(goal.ToString());
    feet.SetPosition(places.Spawns.front().Position);
    NavPath path;
    Navigation::CalculatePath(feet.Position(), goal, path, {.areaMask = 1});
    // Height 0 means no leaps: the route has to be walkable as it is. Up to 200 steps allow 60 m
    // per corner.
    for (const Vec3& corner : path.corners) walkTo(corner, 0, 200);
    EXPECT_LT(Distance(feet.Position(), goal), 0.2f) << feet.Position().ToString();
    for (float heading = 20; heading < 360; heading += 45) {
      feet.SetPosition(goal);
      // Tries eight headings from 20 to 335 degrees with leaps of 1.4 m, for up to 21 m each.
      walkTo(goal + Quat::Euler(0, heading, 0) * Vec3{0, 0, 200}, 1.4f, 70);
      // The bounds include height, so a fighter that falls through the ground fails as well.
      EXPECT_TRUE(map.Contains(feet.Position())) << feet.Position().ToString();
    }
  }
}

// From every position where a fighter can land, such as behind a crate, there is a way back by walking or jumping.
TEST_P(EveryMap, NobodyIsCaughtWhereHeLands) {
  constexpr float kGridMetres = 0.4f, kNextFloor = 1.9f;
  CapsuleMover& fighter = SceneObject::Create("Fighter").AddComponent<CapsuleMover>();
  fighter.SetCapsule({0, 0.9f, 0}, 0.35f, 1.8f);
  SceneObject& feet = fighter.Owner();
  const Vec3 start = places.DogSpawns.front().Position;
  // Standing near a surface is not enough, because it may be an island. There also has to be a
  // complete path to the start.
  const auto isBack = [&] {
    const std::optional<Vec3> ground = Navigation::Sample(feet.Position(), 0.5f);
    return ground && Leads(*ground, start);
  };
  // Goes up to 6 m in a straight line and looks for a way back after each fourth step. A leap
  // stays at its height for six steps, to get over an edge, and then sinks by 0.2 m per step, so a
  // leap of 1.2 m is used up after six more.
  const auto getsBack = [&](const Vec3& from, float leap, float heading) {
    feet.SetPosition(from);
    fighter.Move(Vec3::Up() * leap);
    for (int step = 0; step < 60; ++step) {
      fighter.Move(Quat::Euler(0, heading, 0) * Vec3{0, 0, 0.1f});
      if (leap == 0 || step > 5) fighter.Move(-Vec3::Up() * 0.2f);
      if (step % 4 == 3 && isBack()) return true;
    }
    return false;
  };
  const auto isCaught = [&](const Vec3& ground) {
    feet.SetPosition(places.Max * 10);  // moves the fighter out of the way of the test below
    // A spot without room for the fighter cannot catch anyone.
    if (Physics::OverlapBox(ground + Vec3::Up(), {0.25f, 0.85f, 0.25f}, {}, -1)) return false;
    feet.SetPosition(ground);
    for (int i = 0; i < 10; ++i) fighter.Move(-Vec3::Up() * 0.2f);
    if (isBack()) return false;
    // Kept because each attempt moves the fighter, and the next one has to begin at the same
    // position.
    const Vec3 landed = feet.Position();
    for (float heading = 0; heading < 360; heading += 30) {
      // Twelve headings are tried, each by walking and then with a leap. One success is enough.
      if (getsBack(landed, 0, heading) || getsBack(landed, 1.2f, heading)) return false;
    }
    return true;
  };
  for (float x = places.Min.x + kGridMetres; x < places.Max.x; x += kGridMetres) {
    for (float z = places.Min.z + kGridMetres; z < places.Max.z; z += kGridMetres) {
      // Looks at the floors of a column from top to bottom. After a hit at 5 m the next ray starts
      // at 3.1 m, so ground less than 1.9 m below a surface is skipped, as a fighter would not fit
      // there.
      for (float top = places.Max.y; top > places.Min.y;) {
        const RaycastHit ground = Physics::Raycast({{x, top, z}, -Vec3::Up()}, top - places.Min.y, 1);
        if (!ground) break;
        EXPECT_FALSE(isCaught(ground.point)) << ground.point.ToString();
        top = ground.point.y - kNextFloor;
      }
    }
  }
}

TEST_P(EveryMap, ShotsKnowWhatTheyHitAndTheRadarCoversAll) {
  for (const Collider* collider : Scenes::FindObject(GetParam())->GetComponentsInChildren<Collider>()) {
    // Colliders on the ignored layer need no tag.
    if (collider->Owner().Layer() == Physics::kIgnoredLayer) continue;
    EXPECT_TRUE(collider->Owner().Tag().starts_with("HitZone")) << collider->WorldBounds().center.ToString();
  }
  const Vec3 first = Scenes::FindByTag("RadarMarkerLeftBottom")->Position(),
             last = Scenes::FindByTag("RadarMarkerRightTop")->Position();
  // The comparison is exact, so the markers must span a square without rounding differences.
  EXPECT_EQ(last.x - first.x, last.z - first.z);
  EXPECT_TRUE(first.x <= places.Min.x && first.z <= places.Min.z && last.x >= places.Max.x && last.z >= places.Max.z);
}

// A new map needs only its name here. The name has to match the scene, the scene's root object,
// the entry in MapPlaces and the one in the map document. It also becomes part of the test's name,
// so it may contain only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Maps, EveryMap, testing::Values("Harbor", "Baths", "Station"),
                         [](const auto& test) { return test.param; });
