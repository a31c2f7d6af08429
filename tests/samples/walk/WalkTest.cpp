/*
 * Plays the walking sample the way a user would and checks where the walker stands, looks and
 * hits. The fixture loads the Harbor scene and collects the walker and the patrols. A test then
 * usually removes the patrols, puts the walker in place, simulates input and lets frames run
 * before it looks at the result. Simulated input stays as it is until it is changed, and it takes
 * effect only in frames that run afterwards, so the order of input, frames and checks matters
 * throughout.
 */
#include "samples/walk/Walk.h"

#include <gtest/gtest.h>

#include "engine/debug/Console.h"
#include "engine/effects/Decal.h"
#include "engine/input/Devices.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRect.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/kit/PopupManagerV2.h"
#include "samples/walk/Effects.h"
#include "samples/walk/FuelBarrel.h"
#include "samples/walk/Patrol.h"
#include "samples/walk/TinTarget.h"
#include "samples/walk/Walker.h"

using namespace engine;
using namespace samples;

namespace {

class Walk : public testing::Test {
 protected:
  Walk() {
    // The seed is set before the scene loads, so random draws during loading are the same in every
    // test.
    Random::Seed(1);
    BeginWalkWithScene("Harbor");
    Scenes::Load("Harbor");
    walker = Scenes::FindComponent<Walker>();
    // Looks only at root objects, so a patrol placed beneath another object would not be in the
    // list.
    for (SceneObject* object : Scenes::Active().RootObjects()) {
      if (Patrol* patrol = object->GetComponent<Patrol>()) patrols.push_back(patrol);
    }
    FrameLoop::Run(0.1f);
  }
  // Destroys from the back, so patrols[0] is the last to go, and drops each pointer right after
  // its object. If there are no more than `count`, nothing happens.
  void KeepPatrols(size_t count) {
    for (; patrols.size() > count; patrols.pop_back()) SceneObject::DestroyNow(&patrols.back()->Owner());
  }
  // Looks level at `heading`, where 0 faces +z and 180 faces -z. The 0.3 s let him settle before
  // the test goes on.
  void Stand(const Vec3& feet, float heading) {
    walker->Owner().SetPosition(feet);
    walker->Look(heading, 0);
    FrameLoop::Run(0.3f);
  }
  // The frames must run between press and release, or the game would have no frame in which the
  // key is down. None run after the release, so a test that needs its effect has to run more.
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
  // Asks for the rectangle on each call, so it follows a control that moves. The object must
  // exist, for the result is dereferenced unchecked.
  static Vec2 MiddleOf(const char* name) { return UiRect::Of(*Scenes::FindObject(name)).ScreenRect().Center(); }
  Vec3 Feet() const { return walker->Owner().Position(); }

  Ref<Walker> walker;
  std::vector<Patrol*> patrols;
};

}  // namespace

TEST_F(Walk, DoesNotBeginAgainWhenARoomLoadsTheMap) {
  EXPECT_EQ(patrols.size(), 10u);
  // The constructor has already begun the walk. This second call is refused, and the map loaded
  // after it has no walker.
  EXPECT_FALSE(BeginWalkWithScene("Menu"));
  Scenes::Load("Harbor");
  EXPECT_FALSE(Scenes::FindComponent<Walker>());
}

TEST_F(Walk, UpTheStairsOntoACrateAndUpAndDownEveryLadder) {
  KeepPatrols(0);
  Stand({0, 0, 7}, 0);
  Hold("w", 1.5f);
  EXPECT_NEAR(Feet().y, 2.4f, 0.05f);

  // Walking alone leaves him at the foot of the crate. Only after the jump does the same key bring
  // him onto its top, 1.1 m up.
  Stand({9.6f, 0, -11.5f}, 180);
  Hold("w", 0.3f);
  EXPECT_LT(Feet().y, 0.1f);
  Hold("space", 0.1f);
  Hold("w", 0.8f);
  EXPECT_NEAR(Feet().y, 1.1f, 0.05f);

  for (NavLink* ladder : Scenes::FindObject("Harbor")->GetComponentsInChildren<NavLink>()) {
    if (ladder->Owner().Tag() != "Ladder") continue;
    // The link's end is relative to the ladder, so it has to be transformed before it can be
    // compared with his feet.
    const Vec3 foot = ladder->Owner().Position(), top = ladder->Owner().TransformPoint(ladder->end);
    SCOPED_TRACE(foot.ToString());
    Stand(foot, ladder->Owner().EulerAngles().y);
    // Hold would run for a fixed time, but ladders may differ in height. So the key stays down
    // until he is within half a metre of the top, or 3 s have passed.
    Devices::SimulateKey("w", true);
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return Distance(Feet(), top) < 0.5f; }, 3)) << Feet().ToString();
    Devices::SimulateKey("w", false);
    FrameLoop::Run(0.5f);
    Hold("s", 3);
    EXPECT_LT(Feet().y, 0.5f);
  }
}

TEST_F(Walk, AJumpAtALaddersFootDoesNotLoseTheLadder) {
  KeepPatrols(0);
  Stand({-21, 0, 12.55f}, 0);
  Hold("space", 0.1f);
  FrameLoop::Run(1);
  Hold("w", 1.5f);
  EXPECT_GT(Feet().y, 2.3f);
}

TEST_F(Walk, HeStaysDownWhereThereIsNoRoomToStand) {
  KeepPatrols(0);
  // The beam's underside is at 1.5 - 0.4 / 2 = 1.3 m, and it covers z from 0 to 4. That leaves
  // room to crouch but not to stand.
  SceneObject::Create("Beam").AddComponent<BoxCollider>().SetBox({-42, 1.5f, 2}, {4, 0.4f, 4});
  const auto eyeHeight = [] { return Scenes::FindByTag("MainCamera")->Position().y; };
  Stand({-42, 0, -1}, 0);
  Hold("w", 0.5f);
  EXPECT_LT(Feet().z, 0);
  // A short press toggles crouching. The second one comes under the beam, so he stays low, and he
  // rises without another press once he has walked out.
  Hold("left ctrl", 0.02f);
  Hold("w", 1);
  Hold("left ctrl", 0.02f);
  FrameLoop::Run(0.5f);
  EXPECT_LT(eyeHeight(), 1.2f);
  Hold("w", 1.5f);
  EXPECT_GT(eyeHeight(), 1.6f);
}

TEST_F(Walk, TheMouseLooksUntilTheMenuFreesIt) {
  KeepPatrols(0);
  Stand({-42, 0, -2}, 0);
  // Moves the mouse relative to where it is, so each call adds its own turn to the heading.
  const auto headingAfter = [&](float pixels) {
    Devices::SimulateMouse(Devices::MousePosition() + Vec2{pixels, 0});
    FrameLoop::Run(0.1f);
    return walker->Owner().EulerAngles().y;
  };
  EXPECT_TRUE(Devices::IsMouseLocked());
  EXPECT_NEAR(headingAfter(100), 5, 0.01f);

  Hold("escape", 0.1f);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  EXPECT_FALSE(Devices::IsMouseLocked());
  EXPECT_NEAR(headingAfter(100), 5, 0.01f);

  OptionsManager::MouseSens.Set(0.1f);
  OptionsManager::InvertX.Set(true);
  Hold("escape", 0.1f);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 0);
  EXPECT_TRUE(Devices::IsMouseLocked());
  // 100 pixels at 0.1 make 10 degrees, inverted: 5 - 10 = -5, which is 355. The pixels moved while
  // the menu was open are not made up for.
  EXPECT_NEAR(headingAfter(100), 355, 0.01f);

  Scenes::Load("Harbor");
  EXPECT_FALSE(Devices::IsMouseLocked());
}

TEST_F(Walk, AGamepadWalksTurnsAndFires) {
  KeepPatrols(0);
  const SceneObject& target = TinTarget::Create({-42, 0, 2}, {}).Owner();
  Devices::SimulateGamepad(true);
  Devices::SimulateGamepadAxis("lefty", -0.14f);  // at rest
  Stand({-42, 0, -4}, 0);
  EXPECT_NEAR(Feet().z, -4, 0.001f);
  // Negative is forwards. Half the deflection gives half the speed of 5.5 m/s, so one second leads
  // from -4 to -1.25.
  Devices::SimulateGamepadAxis("lefty", -0.5f);
  FrameLoop::Run(1);
  EXPECT_NEAR(Feet().z, -4 + 5.5f / 2, 0.1f);
  Devices::SimulateGamepadAxis("lefty", 0);
  // The trigger is down for a single frame, before the turn, while the target is still straight
  // ahead.
  Devices::SimulateGamepadAxis("righttrigger", 1);
  FrameLoop::Step();
  Devices::SimulateGamepadAxis("righttrigger", 0);
  Devices::SimulateGamepadAxis("rightx", 1);
  FrameLoop::Run(0.1f);
  EXPECT_NEAR(walker->Owner().EulerAngles().y, 30, 0.2f);
  // A fallen target's up axis points along +z, away from the shooter. Above 0.98 means within
  // about 11 degrees of lying flat.
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return target.Up().z > 0.98f; }, 2));
}

TEST_F(Walk, TwoThumbsWalkTurnAndJump) {
  KeepPatrols(0);
  EXPECT_FALSE(Scenes::FindObject("MoveStick"));
  Console::Run("TouchControls = true");
  Stand({-42, 0, -4}, 0);

  // The mouse as one of them, and as nothing else.
  Devices::SimulateMouse(MiddleOf("MoveStick") + Vec2{0, 40});
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Run(0.5f);
  EXPECT_GT(Feet().z, -2);
  // The second finger lands while the first still holds the stick, so both must be followed at
  // once.
  Devices::SimulateTouch(1, TouchPhase::Began, MiddleOf("Jump"));
  FrameLoop::Run(0.2f);
  EXPECT_GT(Feet().y, 0.5f);
  Devices::SimulateMouseButton(MouseButton::Left, false);
  // The finger on the jump button also turns the view when it drags. Width / 192 is 10 pixels on a
  // screen 1920 wide, hence the 10 in the expected angle at any resolution.
  Devices::SimulateTouch(1, TouchPhase::Moved, MiddleOf("Jump") + Vec2{Renderer::Width() / 192.0f, 0});
  FrameLoop::Run(1);
  EXPECT_NEAR(walker->Owner().EulerAngles().y, 10 * 0.24286446f * OptionsManager::FinalTouchscreenSens(), 0.01f);
  // The stick has been let go, so he must not drift, although the other finger is still down.
  const Vec3 stood = Feet();
  FrameLoop::Run(0.3f);
  EXPECT_LT(Distance(Feet(), stood), 0.01f);
}

TEST_F(Walk, TappedButtonsFireReloadAndCrouchAndAFloatingStickComesToTheThumb) {
  KeepPatrols(0);
  const auto tap = [](const char* button) {
    // Both phases come without a frame between them, so even a tap shorter than a frame has to
    // count.
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) Devices::SimulateTouch(0, phase, MiddleOf(button));
    FrameLoop::Run(0.5f);
  };
  const SceneObject& target = TinTarget::Create({-42, 0, 2}, {}).Owner();
  OptionsManager::UseFloatingJoy.Set(true);
  Devices::SimulateTouch(1, TouchPhase::Began, {5, 5});  // there is a touch screen
  Devices::SimulateTouch(1, TouchPhase::Ended, {5, 5});
  Stand({-42, 0, -2}, 0);
  FrameLoop::Run(1);
  tap("Fire");
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return target.Up().z > 0.98f; }, 2));
  tap("Reload");
  EXPECT_TRUE(walker->Owner().GetComponentInChildren<FighterFigure>()->IsBusy());
  tap("Crouch");
  EXPECT_LT(Scenes::FindByTag("MainCamera")->Position().y, 1.2f);

  const Vec2 thumb{400, 500};
  // The stick centres itself under the thumb. With no offset from its centre there is no
  // deflection, so he stays where he was.
  Devices::SimulateTouch(0, TouchPhase::Began, thumb);
  FrameLoop::Run(0.3f);
  EXPECT_LT(Distance(MiddleOf("MoveStick"), thumb), 0.1f);
  EXPECT_LT(Distance(Feet(), {-42, 0, -2}), 0.05f);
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
  // Otherwise the patrol would walk on, out of the line of fire.
  agent.isStopped = true;
  Fire(0.5f);
  EXPECT_TRUE(patrols[0]->IsDown());
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return !patrols[0]->IsDown(); }, 6));
}

TEST_F(Walk, PatrolsKeepGoingWithTheirFeetOnTheGround) {
  std::vector<float> covered(patrols.size());
  patrols[0]->GetComponent<NavAgent>()->SetDestination({9, 2.5f, -14.6f});  // by a ladder and a leap
  bool hasArrived = false;
  // 600 steps of 0.1 s make one minute, so the 60 m asked for below mean at least 1 m/s on average
  // for the slowest patrol.
  for (int frame = 0; frame < 600; ++frame) {
    FrameLoop::Step(0.1f);
    // Remembers the arrival, because the patrol may have gone on by the last frame.
    hasArrived |= Distance(patrols[0]->Owner().Position(), {9, 2.5f, -14.6f}) < 1.5f;
    for (size_t i = 0; i < patrols.size(); ++i) {
      const NavAgent& agent = *patrols[i]->GetComponent<NavAgent>();
      covered[i] += agent.Velocity().Length() * 0.1f;
      const Vec3 feet = agent.Owner().Position();
      // The ray starts 0.4 m above the feet, so that it does not begin inside the ground, and
      // reaches 0.3 m below them. Only a patrol on a link may be without ground.
      const RaycastHit ground = Physics::Raycast({feet + Vec3::Up() * 0.4f, -Vec3::Up()}, 0.7f);
      ASSERT_TRUE(ground || agent.Crossing()) << feet.ToString();
    }
  }
  EXPECT_TRUE(hasArrived);
  EXPECT_GT(std::ranges::min(covered), 60);
}

TEST_F(Walk, AShotLeavesAMarkAndBlowsUpABarrel) {
  KeepPatrols(0);
  const SceneObject& barrel =
      *FuelBarrel::Create({-42, 1.2f, 2}, *walker->GetComponent<Effects>()).Owner().Find("Barrel");
  Stand({-42, 0, -2}, 0);
  FrameLoop::Run(1);
  Fire(0.05f);
  // The mark is a child of the barrel, so it belongs to what was hit.
  EXPECT_TRUE(barrel.GetComponentInChildren<Decal>());
  EXPECT_TRUE(Scenes::FindObject("MetalHit"));
  EXPECT_TRUE(FrameLoop::RunUntil([] { return Scenes::FindObject("RocketExplo"); }, 2));
  // The barrel is switched off rather than destroyed, so the reference stays valid until it comes
  // back.
  EXPECT_FALSE(barrel.IsActive());
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return barrel.IsActive(); }, 7));
  EXPECT_FALSE(Scenes::FindObject("RocketExplo"));
}
