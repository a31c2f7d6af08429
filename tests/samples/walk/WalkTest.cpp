#include "samples/walk/Walk.h"

#include <gtest/gtest.h>

#include "engine/input/Devices.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "samples/walk/Patrol.h"
#include "samples/walk/TinTarget.h"
#include "samples/walk/Walker.h"

using namespace engine;
using namespace samples;

namespace {

class Walk : public testing::Test {
 protected:
  Walk() {
    Random::Seed(1);
    BeginWalkWithScene("Harbor");
    Scenes::Load("Harbor");
    walker = Scenes::FindComponent<Walker>();
    for (SceneObject* object : Scenes::Active().RootObjects()) {
      if (Patrol* patrol = object->GetComponent<Patrol>()) patrols.push_back(patrol);
    }
    FrameLoop::Step();
  }
  void KeepPatrols(size_t count) {
    for (; patrols.size() > count; patrols.pop_back()) SceneObject::DestroyNow(&patrols.back()->Owner());
  }
  void Stand(const Vec3& feet, float heading) {
    walker->Owner().SetPosition(feet);
    walker->Look(heading, 0);
    FrameLoop::Run(0.3f);
  }
  static void Hold(const char* key, float seconds) {
    Devices::SimulateKey(key, true);
    FrameLoop::Run(seconds);
    Devices::SimulateKey(key, false);
  }
  static void Fire(float seconds) {
    Devices::SimulateMouseButton(MouseButton::Left, true);
    FrameLoop::Run(seconds);
    Devices::SimulateMouseButton(MouseButton::Left, false);
  }
  Vec3 Feet() const { return walker->Owner().Position(); }

  Ref<Walker> walker;
  std::vector<Patrol*> patrols;
};

}  // namespace

TEST_F(Walk, DoesNotBeginAgainWhenARoomLoadsTheMap) {
  EXPECT_EQ(patrols.size(), 10u);
  EXPECT_FALSE(BeginWalkWithScene("Menu"));
  Scenes::Load("Harbor");
  EXPECT_FALSE(Scenes::FindComponent<Walker>());
}

TEST_F(Walk, UpTheStairsOntoACrateAndUpAndDownEveryLadder) {
  KeepPatrols(0);
  Stand({0, 0, 7}, 0);
  Hold("w", 1.5f);
  EXPECT_NEAR(Feet().y, 2.4f, 0.05f);

  Stand({9.6f, 0, -11.5f}, 180);
  Hold("w", 0.3f);
  EXPECT_LT(Feet().y, 0.1f);
  Hold("space", 0.1f);
  Hold("w", 0.8f);
  EXPECT_NEAR(Feet().y, 1.1f, 0.05f);

  for (NavLink* ladder : Scenes::FindObject("Harbor")->GetComponentsInChildren<NavLink>()) {
    if (ladder->Owner().Tag() != "Ladder") continue;
    const Vec3 foot = ladder->Owner().Position(), top = ladder->Owner().TransformPoint(ladder->end);
    SCOPED_TRACE(foot.ToString());
    Stand(foot, ladder->Owner().EulerAngles().y);
    Devices::SimulateKey("w", true);
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return Distance(Feet(), top) < 0.5f; }, 3)) << Feet().ToString();
    Devices::SimulateKey("w", false);
    FrameLoop::Run(0.5f);
    Hold("s", 3);
    EXPECT_LT(Feet().y, 0.5f);
  }
}

TEST_F(Walk, HeStaysDownWhereThereIsNoRoomToStand) {
  KeepPatrols(0);
  SceneObject::Create("Beam").AddComponent<BoxCollider>().SetBox({-42, 1.5f, 2}, {4, 0.4f, 4});
  const auto eyeHeight = [] { return Scenes::FindByTag("MainCamera")->Position().y; };
  Stand({-42, 0, -1}, 0);
  Hold("w", 0.5f);
  EXPECT_LT(Feet().z, 0);
  Devices::SimulateKey("c", true);
  Hold("w", 1);
  Devices::SimulateKey("c", false);
  FrameLoop::Run(0.5f);
  EXPECT_LT(eyeHeight(), 1.2f);
  Hold("w", 1.5f);
  EXPECT_GT(eyeHeight(), 1.6f);
}

TEST_F(Walk, WhatIsShotFallsAndRisesAgain) {
  KeepPatrols(1);
  const SceneObject& target = TinTarget::Create({-42, 0, 2}, {}).Owner();
  Stand({-42, 0, -2}, 0);
  FrameLoop::Run(1);  // until the rifle is up
  Fire(0.05f);
  FrameLoop::Run(2);
  EXPECT_GT(target.Up().z, 0.98f);
  FrameLoop::Run(4);
  EXPECT_GT(target.Up().y, 0.999f);

  NavAgent& agent = *patrols[0]->GetComponent<NavAgent>();
  agent.Warp({-42, 0, 0});
  agent.isStopped = true;
  Fire(0.5f);
  EXPECT_TRUE(patrols[0]->IsDown());
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return !patrols[0]->IsDown(); }, 6));
}

TEST_F(Walk, PatrolsKeepGoingWithTheirFeetOnTheGround) {
  std::vector<float> covered(patrols.size());
  patrols[0]->GetComponent<NavAgent>()->SetDestination({9, 2.5f, -14.6f});  // by a ladder and a leap
  bool hasArrived = false;
  for (int frame = 0; frame < 600; ++frame) {
    FrameLoop::Step(0.1f);
    hasArrived |= Distance(patrols[0]->Owner().Position(), {9, 2.5f, -14.6f}) < 1.5f;
    for (size_t i = 0; i < patrols.size(); ++i) {
      const NavAgent& agent = *patrols[i]->GetComponent<NavAgent>();
      covered[i] += agent.Velocity().Length() * 0.1f;
      const Vec3 feet = agent.Owner().Position();
      const RaycastHit ground = Physics::Raycast({feet + Vec3::Up() * 0.4f, -Vec3::Up()}, 0.7f);
      ASSERT_TRUE(ground || agent.Crossing()) << feet.ToString();
    }
  }
  EXPECT_TRUE(hasArrived);
  EXPECT_GT(std::ranges::min(covered), 60);
}
