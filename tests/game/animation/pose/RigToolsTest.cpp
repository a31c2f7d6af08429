/*
 * Plays small scenes frame by frame and compares poses with measured ranges, covering a springy
 * aerial, a damped look, a hanging charm, a trotting dog and a bind to a bone. The tests share no
 * fixture; objects are made or cloned first, then FrameLoop advances time, and positions, angles
 * or logged errors are read afterwards. Expected values are mostly tolerances, because the motion
 * is simulated.
 */
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/model/ModelInstance.h"
#include "engine/navigation/NavAgent.h"
#include "engine/render/MeshSkin.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/animation/dog/DogAnimatorHelper.h"
#include "game/animation/flow/WeaponViewBinds.h"
#include "game/animation/rig/trailing/GravitySwinger.h"
#include "game/animation/rig/trailing/JobsCalculator.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/assets/AssetManager.h"
#include "game/toolbox/animation/LookAtDamped.h"
#include "game/toolbox/animation/LumenObjectAnimation.h"
#include "tests/game/Support.h"

using namespace engine;

TEST(TailSolver, TheRadiosAerialBendsBackInARunAndStandsUpAgain) {
  const IAssetLoader& wears = *AssetManager::Instance().GetLoader(AssetGroupType::WearPrefab);
  SceneObject& radio = SceneObject::Clone(*wears.Load<SceneObject>("thirdlook/Backpacks/Pack_Radio"));
  // Measured from the pack's own position, so that carrying the pack forward does not count as
  // bending.
  const auto tip = [&] { return FindBelow(radio, "Aerial3")->Position() - radio.Position(); };
  const Vec3 rest = tip();
  // The same bend must come out at 25, 60 and 144 frames per second. Each pass covers about half a
  // second at 6 units per second, then rests for a second, so the next pass starts from an upright
  // aerial.
  for (const float frame : {1 / 25.0f, 1 / 60.0f, 1 / 144.0f}) {
    for (float time = 0; time < 0.5f; time += frame) {
      radio.SetPosition(radio.Position() + Vec3::Forward() * (6 * frame));
      FrameLoop::Step(frame);
    }
    EXPECT_NEAR(rest.z - tip().z, 0.13f, 0.11f) << frame;
    FrameLoop::Run(1);
    EXPECT_LT(Distance(tip(), rest), 0.002f);
  }
}

TEST(Trailing, ALookFollowsSlowlyAndACharmSwingsOut) {
  // Sides of 3 and 4 with 5 opposite make a right angle.
  EXPECT_FLOAT_EQ(JobsCalculator::TriangleAngle(5, {3, 0, 0}, {0, 4, 0}), kPi / 2);
  SceneObject &turret = SceneObject::Create("Turret"), &charm = SceneObject::Create("Charm");
  SceneObject& target = SceneObject::Create("Target");
  target.SetPosition({-5, 0, 0});
  turret.AddComponent<RotationDamping>().target = &target;
  charm.AddComponent<GravitySwinger>().SetMainConnector(&target);
  const auto widestSwing = [&](float seconds) {
    TransformTracker tracker{&charm, false, true};
    // The comma expression records a frame and then yields false, so RunUntil goes on for the
    // whole time given.
    FrameLoop::RunUntil([&] { return tracker.recordFrame(), false; }, seconds);
    float widest = 0;
    for (const Quat& turn : tracker.rotDataList) widest = std::max(widest, Angle(turn * Vec3::Up(), Vec3::Up()));
    return widest;
  };
  EXPECT_LT(widestSwing(0.4f), 0.1f);
  // The target lies at a yaw of -90 degrees; after 0.4 s the turret is still on its way there.
  EXPECT_NEAR(DeltaAngle(0, turret.EulerAngles().y), -40, 10);
  target.SetEulerAngles({10, 0, 0});
  // The target tilts by 10 degrees, and the charm overshoots to about 14 before it settles.
  EXPECT_NEAR(widestSwing(1), 14, 1);
  FrameLoop::Run(15);
  EXPECT_LT(widestSwing(1), 0.1f);
  EXPECT_LT(Angle(turret.Forward(), -Vec3::Right()), 0.1f);
}

TEST(Dog, TrotsBendsIntoHisTurnAndSoundsEverySecondPaw) {
  LoggedLines log;
  SceneObject& dog = *Templates::Instantiate("Dog/AnimatedBody");
  NavAgent& agent = SceneObject::Create("Leader").AddComponent<NavAgent>();
  agent.SetEnabled(false);
  dog.GetComponent<DogAnimatorHelper>()->agent = &agent;
  int steps = 0;
  dog.GetComponent<DogSoundHandler>()->OnStep.Add(&dog, [&](bool) { ++steps; });
  for (int frame = 0; frame < 150; ++frame) {
    // 3 degrees per 0.02 s frame is a steady turn to the right, which is why the jaw must lie at
    // positive x.
    dog.SetEulerAngles({0, 3.0f * static_cast<float>(frame), 0});
    dog.SetPosition(dog.Position() + dog.Forward() * (agent.speed / 4 * 0.02f));
    FrameLoop::Step(0.02f);
  }
  EXPECT_NEAR(dog.GetComponent<Animator>()->GetFloat("Velocity"), 0.25f, 0.02f);
  EXPECT_GT(dog.InverseTransformPoint(FindBelow(dog, "Jaw")->Position()).x, 0.02f);
  EXPECT_NEAR(steps, 12, 2);
  EXPECT_THAT(log.Take(LogLevel::Error), testing::IsEmpty());
}

TEST(ConstraintBindDeferred, FindsOnAnotherFighterWhatItWasShownOnOne) {
  LoggedLines log;
  SceneObject& shown = *Templates::Instantiate("Models/Fighters/Ranger");
  SceneObject& holder = *Templates::Instantiate("Models/Fighters/Ranger");
  auto& bind = SceneObject::Create("Magazine").AddComponent<ConstraintBindDeferred>();
  bind.SetConstraintDeferredTarget(shown, *FindBelow(shown, "CATRigRArmPalm"));
  // The holder is not below the shown fighter, so this call logs an error and the palm set before
  // it stays the target.
  bind.SetConstraintDeferredTarget(shown, holder);
  EXPECT_THAT(log.Take(LogLevel::Error), testing::ElementsAre(testing::HasSubstr("not a child")));
  bind.DeferredInitialization(holder);
  EXPECT_EQ(bind.Bind(), FindBelow(holder, "CATRigRArmPalm"));
  EXPECT_EQ(bind.GetProperty().propertyPath(), "ConstraintBindDeferred.Weight");
}
