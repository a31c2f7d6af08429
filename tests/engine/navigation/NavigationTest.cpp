#include "engine/navigation/Navigation.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/FrameLoop.h"
#include "tests/TestFolder.h"
#include "tests/engine/physics/Blocks.h"

using namespace engine;

namespace {

// A floor of 40 x 40 metres. A wall along z = 0 has a door in the middle and a gap at its right end. In the north there
// is a block, 3 metres high.
class Yard : public testing::Test {
 protected:
  Yard() {
    App::Start({.dataFolder = folder / ""});
    MakeFloor(&map);
    MakeBlock({-20, 0, -0.2f}, {-0.6f, 3, 0.2f}, &map);
    MakeBlock({0.6f, 0, -0.2f}, {16, 3, 0.2f}, &map);
    MakeBlock({-15, 0, 8}, {-7, 3, 16}, &map);
    door.size = {1.2f, 3, 0.4f};
    door.SetEnabled(false);
  }

  NavAgent& MakeAgent(const Vec3& position) {
    NavAgent& agent = SceneObject::Create("Agent").AddComponent<NavAgent>();
    agent.Owner().SetPosition(position);
    return agent;
  }
  NavLink& MakeLink(NavLinkKind kind, const Vec3& start, const Vec3& end) {
    NavLink& link = SceneObject::Create("Link", &map).AddComponent<NavLink>();
    link.kind = kind;
    link.start = start;
    link.end = end;
    return link;
  }
  static NavPath PathOf(const Vec3& from, const Vec3& to, const NavFilter& filter = {}) {
    NavPath path;
    const bool isFound = Navigation::CalculatePath(from, to, path, filter);
    EXPECT_EQ(isFound, path.status != NavPathStatus::Invalid);
    return path;
  }
  static bool Arrives(NavAgent& agent, float seconds) {
    return FrameLoop::RunUntil([&] { return !agent.HasPath(); }, seconds);
  }

  static constexpr Vec3 kSouth{0, 0, -5}, kNorth{0, 0, 5}, kRoof{-11, 3, 12};
  const TestFolder folder;
  SceneObject& map = SceneObject::Create("Map");
  NavSurface& surface = map.AddComponent<NavSurface>();
  NavObstacle& door = MakeBlock({-0.6f, 0, -0.2f}, {0.6f, 3, 0.2f}, &map).Owner().AddComponent<NavObstacle>();
};

}  // namespace

TEST_F(Yard, SamplesLieOnTheGroundAndAwayFromWalls) {
  EXPECT_LT(Distance(Navigation::Sample({5, 1, 5}, 2).value(), {5, 0, 5}), 0.06f);
  EXPECT_FALSE(Navigation::Sample({5, 2.5f, 5}, 2));
  EXPECT_NEAR(Navigation::Sample({5, 0, 0.25f}, 2).value().z, 0.7f, 0.15f);
  EXPECT_FALSE(Navigation::Sample({-11, 0, 12}, 2)) << "inside the block";
  EXPECT_FALSE(Navigation::Sample({5, 0, 5}, 2, {.areaMask = 1 << Navigation::AreaIndex("Jump")}));
  EXPECT_FALSE(Navigation::Sample({5, 0, 5}, 2, {.agentTypeId = Navigation::FindAgentType("Copter")->id}));
}

TEST_F(Yard, ARayEndsAtTheEdge) {
  EXPECT_FALSE(Navigation::Raycast(kSouth, {10, 0, -10}));
  const NavEdgeHit hit = Navigation::Raycast({5, 0, -5}, {5, 0, 5}).value();
  EXPECT_LT(Distance(hit.position, {5, 0, -0.7f}), 0.15f);
  EXPECT_LT(hit.normal.z, -0.9f);
  EXPECT_TRUE(Navigation::Raycast({100, 0, 0}, {101, 0, 0}));
}

TEST_F(Yard, APathLeadsThroughAnOpenDoorAndAroundAClosedOne) {
  EXPECT_NEAR(PathOf(kSouth, kNorth).Length(), 10, 0.2f);
  door.SetEnabled(true);
  const NavPath around = PathOf(kSouth, kNorth);
  EXPECT_EQ(around.status, NavPathStatus::Complete);
  EXPECT_NEAR(around.Length(), 35.5f, 1);
  SceneObject::DestroyNow(&door.Owner());
  EXPECT_NEAR(PathOf(kSouth, kNorth).Length(), 10, 0.2f);
}

TEST_F(Yard, AWiderKindOfAgentDoesNotFitThroughTheDoor) {
  map.AddComponent<NavSurface>().agentType = "Copter";
  EXPECT_GT(PathOf(kSouth, kNorth, {.agentTypeId = Navigation::FindAgentType("Copter")->id}).Length(), 30);
}

TEST_F(Yard, APathIsPartialWhereTheGoalIsCutOffAndInvalidWhereThereIsNone) {
  const NavPath partial = PathOf(kSouth, kRoof);
  EXPECT_EQ(partial.status, NavPathStatus::Partial);
  EXPECT_LT(Distance(partial.corners.back(), kRoof), 7);
  EXPECT_LT(partial.corners.back().y, 0.1f);
  EXPECT_EQ(PathOf(kSouth, {100, 0, 0}).status, NavPathStatus::Invalid);
  EXPECT_EQ(PathOf({100, 0, 0}, kSouth).status, NavPathStatus::Invalid);
}

TEST_F(Yard, ADropLeadsDownOnly) {
  MakeLink(NavLinkKind::DropDown, {-7.8f, 3, 12}, {-6, 0, 12});
  EXPECT_EQ(PathOf(kNorth, kRoof).status, NavPathStatus::Partial);
  EXPECT_EQ(PathOf(kRoof, kNorth, {.areaMask = 1 << Navigation::AreaIndex("Walkable")}).status, NavPathStatus::Partial);
  NavAgent& agent = MakeAgent(kRoof);
  ASSERT_TRUE(agent.SetDestination(kNorth));
  EXPECT_EQ(agent.PathStatus(), NavPathStatus::Complete);
  ASSERT_TRUE(Arrives(agent, 8));
  EXPECT_LT(Distance(agent.Owner().Position(), kNorth), 0.1f);
}

TEST_F(Yard, AnAgentWaitsAtALadderForWhoeverTakesItUp) {
  MakeLink(NavLinkKind::Manual, {-7.8f, 3, 12}, {-6.2f, 0, 12}).Owner().SetTag("Ladder");
  NavAgent& agent = MakeAgent(kNorth);
  agent.autoTraverseLinks = false;
  agent.baseOffset = 1;
  ASSERT_TRUE(agent.SetDestination(kRoof));
  FrameLoop::Run(6);
  ASSERT_TRUE(agent.Crossing());
  EXPECT_EQ(agent.Crossing()->link->Owner().Tag(), "Ladder");
  EXPECT_LT(Distance(agent.Crossing()->start, {-6.2f, 0, 12}), 0.1f);
  EXPECT_LT(Distance(agent.Owner().Position(), {-6.2f, 1, 12}), 0.4f);

  agent.Owner().SetPosition({-6.5f, 3, 12});
  EXPECT_TRUE(agent.SetDestination(kRoof + Vec3::Forward()));
  FrameLoop::Run(0.2f);
  EXPECT_EQ(agent.Owner().Position(), (Vec3{-6.5f, 3, 12}));
  agent.CompleteLink();
  EXPECT_LT(Distance(agent.Owner().Position(), {-7.8f, 4, 12}), 0.1f);
  ASSERT_TRUE(Arrives(agent, 3));
  EXPECT_LT(Distance(agent.Owner().Position(), kRoof + Vec3{0, 1, 1}), 0.1f);
}

TEST_F(Yard, AnAgentTurnsRoundWhenTheDoorClosesBeforeIt) {
  NavAgent& agent = MakeAgent(kSouth);
  ASSERT_TRUE(agent.SetDestination(kNorth));
  EXPECT_NEAR(agent.RemainingDistance(), 10, 0.2f);
  FrameLoop::Run(0.8f);
  EXPECT_NEAR(agent.Velocity().z, agent.speed, 0.1f);
  door.SetEnabled(true);
  FrameLoop::Run(1);
  EXPECT_GT(agent.SteeringTarget().x, 15);
  EXPECT_GT(agent.Owner().Forward().x, 0.9f);
  ASSERT_TRUE(Arrives(agent, 12));
  EXPECT_LT(Distance(agent.Owner().Position(), kNorth), 0.1f);
}

TEST_F(Yard, AnAgentFollowsASlopeAlongItsVeryEdge) {
  SceneObject& slope = MakeBlock({8, -0.5f, 4}, {12, 0.5f, 16}, &map).Owner();
  slope.SetEulerAngles({-25, 0, 0});
  NavAgent& agent = MakeAgent({10, 0, 6});
  ASSERT_TRUE(agent.IsOnSurface());
  for (int i = 0; i < 60; ++i) agent.SetNextPosition(agent.NextPosition() + Vec3{i < 30 ? 0 : 0.3f, 0, 0.13f});
  EXPECT_GT(agent.NextPosition().z, 13);
  EXPECT_NEAR(slope.InverseTransformPoint(agent.NextPosition()).y, 0.5f, 0.15f);
}

TEST_F(Yard, AnAgentStopsKeepsItsDistanceAndTakesNoOrdersWhileDisabled) {
  NavAgent& agent = MakeAgent(kSouth);
  agent.SetEnabled(false);
  agent.stoppingDistance = 2;
  EXPECT_FALSE(agent.SetDestination(kNorth));
  EXPECT_FALSE(agent.Warp(kNorth));
  agent.SetEnabled(true);
  EXPECT_FALSE(agent.SetDestination({100, 0, 0}));
  NavPath path;
  ASSERT_TRUE(agent.CalculatePath(kNorth, path) && agent.SetPath(path));
  agent.isStopped = true;
  FrameLoop::Run(1);
  EXPECT_LT(Distance(agent.Owner().Position(), kSouth), 0.1f);
  agent.isStopped = false;
  agent.updatesPosition = false;
  FrameLoop::Run(5);
  EXPECT_NEAR(agent.NextPosition().z, 3, 0.1f);
  EXPECT_LT(Distance(agent.Owner().Position(), kSouth), 0.1f);
}

TEST_F(Yard, AgentsPassEachOtherAndAllGetThroughOneDoor) {
  NavAgent &east = MakeAgent({-5, 0, -10}), &west = MakeAgent({5, 0, -10});
  east.SetDestination({5, 0, -10});
  west.SetDestination({-5, 0, -10});
  while (east.HasPath() || west.HasPath()) {
    FrameLoop::Step();
    ASSERT_GT(Distance(east.Owner().Position(), west.Owner().Position()), 0.75f);
    ASSERT_LT(Time::Now(), 6);
  }
  std::vector<NavAgent*> crowd;
  for (float i = 0; i < 6; ++i) {
    crowd.push_back(&MakeAgent(kSouth + Vec3::Right() * (2 * i - 5)));
    crowd.back()->SetDestination(kNorth + Vec3::Right() * (2 * i - 5));
  }
  for (NavAgent* agent : crowd) EXPECT_TRUE(Arrives(*agent, 10));
}

TEST_F(Yard, AgentsWalkAroundAThingThatStandsInTheirWay) {
  const Vec3 place{0, 0.1f, -10};
  NavAgent &thing = MakeAgent(place), &walker = MakeAgent({-5, 0, -10});
  thing.speed = 0;
  thing.radius = 1;
  thing.updatesPosition = false;
  walker.SetDestination({5, 0, -10});
  while (walker.HasPath()) {
    FrameLoop::Step();
    ASSERT_GT(Distance(walker.Owner().Position(), place), 1.f);
    ASSERT_LT(Time::Now(), 6);
  }
  EXPECT_EQ(thing.Owner().Position(), place);
}

TEST_F(Yard, ASurfaceIsKeptUntilTheMapChangesOrItsFileIsDamaged) {
  const auto isKept = [&] {
    surface.SetEnabled(false);
    surface.SetEnabled(true);
    EXPECT_EQ(PathOf(kSouth, kNorth).status, NavPathStatus::Complete);
    return surface.WasLoadedFromDisk();
  };
  EXPECT_FALSE(isKept());
  EXPECT_TRUE(isKept());
  std::fstream(std::filesystem::directory_iterator(folder / "navigation")->path()).seekp(40) << "damage";
  EXPECT_FALSE(isKept());
  EXPECT_TRUE(isKept());
  MakeBlock({5, 0, 5}, {6, 1, 6}, &map);
  EXPECT_FALSE(isKept());
}
