/*
 * Loads the Harbor scene for each test and checks its layout with physics queries, path searches
 * and simulated walks. The listed places supply the points to test, while a grid of downward rays
 * finds other spots where a fighter could stand. Navigation answers where bots can go and the
 * colliders answer where a capsule can go, so reachability is tested both ways. Some tests index
 * spawns, buy areas and control points directly and depend on the map having enough of them.
 */
#include <gtest/gtest.h>

#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/physics/Physics.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "game/maps/MapPlaces.h"

using namespace engine;

namespace {

class Harbor : public testing::Test {
 protected:
  Harbor() { Scenes::Load("Harbor"); }

  // Requires each list to have entries, but a missing one only records a failure and the rest are
  // still collected. The bot points are left out, and the test that needs them adds them itself.
  std::vector<Vec3> GroundPlaces() const {
    std::vector<Vec3> all{places.MoneyBag.Position};
    for (const auto* list : {&places.Spawns, &places.ControlPoints, &places.BombSites, &places.WeaponPlaces,
                             &places.BuyAreas, &places.DogSpawns}) {
      EXPECT_FALSE(list->empty());
      for (const MapPlace& place : *list) all.push_back(place.Position);
    }
    return all;
  }
  // Of each square metre the highest place where a fighter has room, whether he gets there or not.
  std::vector<Vec3> Tops() const {
    std::vector<Vec3> tops;
    for (float x = places.Min.x + 0.5f; x < places.Max.x; ++x) {
      for (float z = places.Min.z + 0.5f; z < places.Max.z; ++z) {
        const RaycastHit top = Physics::Raycast({{x, places.Max.y, z}, -Vec3::Up()}, Physics::kNoLimit, 1);
        // The box reaches from 0.4 to 1.8 m above the hit, so a low step or a slope at the feet
        // does not count as an obstacle.
        if (!top || Physics::OverlapBox(top.point + Vec3::Up() * 1.1f, {0.2f, 0.7f, 0.2f}, {}, -1)) continue;
        tops.push_back(top.point);
      }
    }
    return tops;
  }
  static bool Leads(const Vec3& from, const Vec3& to, const NavFilter& filter = {}) {
    NavPath path;
    // A search can succeed with a path that stops short of the goal, so the status has to be
    // checked too.
    return Navigation::CalculatePath(from, to, path, filter) && path.status == NavPathStatus::Complete;
  }

  // Initialised before the constructor body runs, so the places are looked up before the scene is
  // loaded.
  const MapPlaces& places = *MapPlaces::Of("Harbor");
};

}  // namespace

TEST_F(Harbor, EveryPlaceHasRoomToStandAndIsReachedFromEveryOther) {
  std::vector<Vec3> all = GroundPlaces();
  for (const auto& point : places.BotPoints) all.push_back(point.Position);
  for (const Vec3& place : all) {
    SCOPED_TRACE(place.ToString());
    // Starts 5 cm above the place and is 10 cm long, so the ground may lie at most 5 cm below it.
    EXPECT_TRUE(Physics::Raycast({place + Vec3::Up() * 0.05f, -Vec3::Up()}, 0.1f)) << "no ground";
    EXPECT_FALSE(Physics::OverlapBox(place + Vec3::Up(), {0.35f, 0.9f, 0.35f}, {}, -1)) << "no room";
    EXPECT_TRUE(Navigation::Sample(place, 0.2f)) << "no surface";
    // Runs from each place to all others, which covers both directions of each pair.
    EXPECT_EQ(std::ranges::count_if(all, [&](const Vec3& goal) { return !Leads(place, goal); }), 0);
  }
}

TEST_F(Harbor, MachinesGetFromBaseToBaseAndEveryLinkIsTheShortestWayToItsEnd) {
  for (const NavAgentType& type : Navigation::AgentTypes()) {
    EXPECT_TRUE(Leads(places.BuyAreas[0].Position, places.BuyAreas[1].Position, {type.id, 1})) << type.name;
  }
  const std::vector<NavLink*> links = Scenes::FindObject("Harbor")->GetComponentsInChildren<NavLink>();
  EXPECT_GE(links.size(), 6u);
  for (const NavLink* link : links) {
    const Vec3 start = link->Owner().Position(), end = link->Owner().TransformPoint(link->end);
    NavPath path;
    EXPECT_TRUE(Leads(places.MoneyBag.Position, start) && Navigation::CalculatePath(start, end, path));
    // A detour would be longer than the straight line plus 1 m, so this fails if the planner does
    // not find a direct way from the link's start to its end.
    EXPECT_LT(path.Length(), Distance(start, end) + 1) << start.ToString();
    EXPECT_EQ(path.status, NavPathStatus::Complete) << start.ToString();
  }
}

TEST_F(Harbor, AgentsKeepGoingWithTheirFeetOnTheGround) {
  constexpr Vec3 kByLadderAndLeap{9, 2.5f, -14.6f};
  // A fixed seed makes the random goals the same in each run.
  Random::Seed(1);
  const std::vector<Vec3> goals = GroundPlaces();
  std::vector<NavAgent*> agents;
  for (size_t i = 0; i < 10; ++i) {
    SceneObject& walker = SceneObject::Create("Agent");
    walker.SetPosition(places.Spawns.at(i).Position);
    agents.push_back(&walker.AddComponent<NavAgent>());
  }
  // Only the first agent gets a goal here. The loop below gives the others one as soon as their
  // remaining distance is below 1.
  ASSERT_TRUE(agents[0]->SetDestination(kByLadderAndLeap));
  std::vector<float> covered(agents.size());
  bool hasArrived = false;
  for (int frame = 0; frame < 600; ++frame) {
    FrameLoop::Step(0.1f);
    // Stays true once set, because the agent is sent on to random goals after it arrives.
    hasArrived |= Distance(agents[0]->Owner().Position(), kByLadderAndLeap) < 1.5f;
    for (size_t i = 0; i < agents.size(); ++i) {
      NavAgent& agent = *agents[i];
      if (agent.RemainingDistance() < 1) agent.SetDestination(goals[Random::Range(0, static_cast<int>(goals.size()))]);
      covered[i] += agent.Velocity().Length() * 0.1f;
      const Vec3 feet = agent.Owner().Position();
      // Accepts ground from 0.4 m above to 0.3 m below the feet. An agent that is crossing a link
      // may be in the air.
      ASSERT_TRUE(Physics::Raycast({feet + Vec3::Up() * 0.4f, -Vec3::Up()}, 0.7f) || agent.Crossing())
          << feet.ToString();
    }
  }
  EXPECT_TRUE(hasArrived);
  // The 600 frames of 0.1 s make 60 s, so each agent has to average more than 1 m/s. One that is
  // stuck for long fails.
  EXPECT_GT(std::ranges::min(covered), 60);
}

TEST_F(Harbor, IsFairToBothTeams) {
  const std::vector<MapPlace> swat = places.SpawnsOf(BattleTeam::Swat), terror = places.SpawnsOf(BattleTeam::Terror);
  ASSERT_GE(std::min(swat.size(), terror.size()), 5u);
  const auto wayTo = [](const MapPlace& from, const MapPlace& to) {
    NavPath path;
    Navigation::CalculatePath(from.Position, to.Position, path);
    return path.Length();
  };
  for (int i = 0; i < 3; ++i) {
    EXPECT_NEAR(wayTo(places.BuyAreas[0], places.ControlPoints[i]),
                wayTo(places.BuyAreas[1], places.ControlPoints[2 - i]), 4)
        << i;
  }
}

TEST_F(Harbor, NobodyIsShotAtHisSpawnFromAfar) {
  constexpr float kAfar = 27;
  const Vec3 eye = Vec3::Up() * 1.65f;
  const std::vector<Vec3> tops = Tops();
  for (const MapPlace& spawn : places.Spawns) {
    const auto sees = [&](const Vec3& feet) { return !Physics::Linecast(feet + eye, spawn.Position + eye); };
    if (spawn.Team == BattleTeam::None) {
      // The one allowed hit is the spawn itself, since a line of no length meets no wall.
      EXPECT_EQ(std::ranges::count_if(places.SpawnsOf(BattleTeam::None), sees, &MapPlace::Position), 1)
          << spawn.Position.ToString() << " sees more than itself";
      continue;
    }
    // Only the distance along x counts: a top 26 m away in x is skipped however far it is in z.
    const auto sniper = std::ranges::find_if(
        tops, [&](const Vec3& top) { return std::fabs(top.x - spawn.Position.x) > kAfar && sees(top); });
    // The message is evaluated only on failure, so `sniper` is not dereferenced when it is the end
    // iterator.
    EXPECT_TRUE(sniper == tops.end()) << sniper->ToString() << " sees " << spawn.Position.ToString();
  }
}

// From the crane's deck and from the terrace they are only a leap away.
TEST_F(Harbor, NoRoofHasRoomToStand) {
  // Centre and half sizes: the deck's box spans x from -18 to -8, y from 5.5 to 8.5 and z from
  // -24.5 to -13.5.
  const Bounds crane{{-13, 7, -19}, {5, 1.5f, 5.5f}};
  for (const Vec3& top : Tops()) ASSERT_TRUE(top.y < 5.3f || crane.Contains(top)) << top.ToString();
}

// The surfaces say where bots go; this asks the colliders, which players meet.
TEST_F(Harbor, AFighterWalksToEveryPlaceAndFindsNoWayOut) {
  CapsuleMover& fighter = SceneObject::Create("Fighter").AddComponent<CapsuleMover>();
  fighter.SetCapsule({0, 0.9f, 0}, 0.35f, 1.8f);
  SceneObject& feet = fighter.Owner();
  // Moves in steps of at most 0.3 m and ignores height when it measures what is left. Each eighth
  // step leaps by `height` if the fighter is grounded. The 0.4 m pull after each step brings a 1.4
  // m leap down in four steps, well before the next one.
  const auto walkTo = [&](const Vec3& goal, float height, int mostSteps) {
    const auto left = [&] { return (goal - feet.Position()) * Vec3{1, 0, 1}; };
    for (int i = 0; i < mostSteps && left().Length() > 0.05f; ++i) {
      fighter.Move(ClampLength(left(), 0.3f) + Vec3::Up() * (i % 8 == 0 && fighter.IsGrounded() ? height : 0));
      fighter.Move(-Vec3::Up() * 0.4f);
    }
  };
  const Bounds map{(places.Min + places.Max) / 2, (places.Max - places.Min) / 2};
  for (const MapPlace& spawn : places.SpawnsOf(BattleTeam::None)) {
    SCOPED_TRACE(spawn.Position.ToString());
    feet.SetPosition(places.MoneyBag.Position);
    NavPath path;
    Navigation::CalculatePath(feet.Position(), spawn.Position, path, {.areaMask = 1});
    for (const Vec3& corner : path.corners) walkTo(corner, 0, 200);
    EXPECT_LT(Distance(feet.Position(), spawn.Position), 0.2f) << feet.Position().ToString();
    for (float heading = 20; heading < 360; heading += 45) {
      feet.SetPosition(spawn.Position);
      // The goal is 200 m away, but 70 steps cover at most 21 m, so the fighter pushes against the
      // surroundings until the steps run out.
      walkTo(spawn.Position + Quat::Euler(0, heading, 0) * Vec3{0, 0, 200}, 1.4f, 70);
      EXPECT_TRUE(map.Contains(feet.Position())) << feet.Position().ToString();
    }
  }
}

TEST_F(Harbor, ShotsKnowWhatTheyHitAndTheRadarCoversAll) {
  for (const Collider* collider : Scenes::FindObject("Harbor")->GetComponentsInChildren<Collider>()) {
    if (collider->Owner().Layer() == Physics::kIgnoredLayer) continue;
    EXPECT_TRUE(collider->Owner().Tag().starts_with("HitZone")) << collider->WorldBounds().center.ToString();
  }
  const Vec3 first = Scenes::FindByTag("RadarMarkerLeftBottom")->Position(),
             last = Scenes::FindByTag("RadarMarkerRightTop")->Position();
  // Both spans have to be exactly equal, so the area between the markers is a square.
  EXPECT_EQ(last.x - first.x, last.z - first.z);
  EXPECT_TRUE(first.x <= places.Min.x && first.z <= places.Min.z && last.x >= places.Max.x && last.z >= places.Max.z);
}
