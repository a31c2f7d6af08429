/*
 * Runs a complete fighter figure at 120 frames per second and measures its joints, feet, hands and
 * weapon in the scene. A test sets the motion, and Run moves the owner, hands the motion to the
 * figure, steps the frame loop and lets the test take samples. Most checks are limits on
 * distances, angles or speeds, because the poses come from blended animations. Others follow
 * events, weapon changes, death, and the figure's answer to an unknown weapon or skin.
 */
#include "game/animation/fighter/FighterFigure.h"

#include <gtest/gtest.h>

#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "game/animation/states/AnimationExtension.h"
#include "game/animation/states/AnimatorControllerAdapter.h"

using namespace engine;

namespace {

constexpr float kFrameSeconds = 1.0f / 120;

struct FighterFigureTest : testing::Test {
  FighterFigure& figure = *FighterFigure::Create("Ranger");
  FighterFigure::Motion motion;
  FighterFigureTest() { figure.Hold("MG_Badger"); }

  SceneObject& Part(const char* name) const { return *FindBelow(figure.Owner(), name); }
  // Moves the owner by the same velocity that the figure is told, so the feet can be compared with
  // real ground. The callback runs after the step and therefore sees the finished pose of that
  // frame.
  void Run(
      float seconds, const std::function<void()>& eachFrame = [] {}) {
    for (float time = 0; time < seconds; time += kFrameSeconds) {
      figure.Owner().SetPosition(figure.Owner().Position() + motion.velocity * kFrameSeconds);
      figure.SetMotion(motion);
      FrameLoop::Step(kFrameSeconds);
      eachFrame();
    }
  }
};

}  // namespace

TEST_F(FighterFigureTest, AFootOnTheGroundNeitherSlidesNorSinks) {
  figure.Owner().SetEulerAngles({0, 70, 0});
  const std::pair<float, bool> gaits[] = {{0.8f, false}, {1.5f, false}, {2.4f, false}, {4.5f, false},
                                          {6, false},    {7.5f, false}, {1.3f, true},  {2.5f, true}};
  for (const auto& [speed, isCrouching] : gaits) {
    for (float way = 0; way < 360; way += 55) {
      // The figure faces 70 degrees, so `way` is relative to him: 0 is forwards, whatever his
      // heading.
      motion = {Quat::Euler(0, way + 70, 0) * Vec3::Forward() * speed, isCrouching};
      // Lets the gait settle before the samples begin.
      Run(0.6f);
      // How fast the ball of the foot is while it is lowest, which is while it bears him.
      const SceneObject& toes = Part("CATRigRLegDigit11");
      std::vector<Vec3> trail;
      Run(0.9f, [&] { trail.push_back(toes.Position()); });
      // Starts at the full speed, so a foot that never comes below 5 cm fails the check instead of
      // passing unseen.
      float slowest = speed, lowest = 1;
      for (size_t i = 6; i < trail.size(); ++i) {
        lowest = std::min(lowest, trail[i].y);
        // Measures over 6 frames, which is 0.05 s, so that the jitter of a single frame counts
        // less.
        if (trail[i].y < 0.05f) slowest = std::min(slowest, Distance(trail[i], trail[i - 6]) / (6 * kFrameSeconds));
      }
      EXPECT_LT(slowest, 0.1f * speed + 0.06f) << speed << " m/s towards " << way;
      EXPECT_GT(lowest, 0) << speed << " m/s towards " << way;
    }
  }
}

TEST_F(FighterFigureTest, TheWeaponPointsWhereHeAimsWithHisLeftHandOnIt) {
  for (const float pitch : {-70.0f, 0.0f, 60.0f}) {
    for (const bool isCrouching : {false, true}) {
      motion = {.velocity = {2, 0, 2}, .isCrouching = isCrouching, .pitch = pitch, .isAiming = true};
      Run(0.5f);
      // He faces along z here, so the aim is the pitch alone, although he walks diagonally.
      EXPECT_LT(Angle(figure.Muzzle()->Forward(), Quat::Euler(pitch, 0, 0) * Vec3::Forward()), 0.5f) << pitch;
      EXPECT_LT(Distance(Part("CATRigLWeapons").Position(), Part("Grip_Left").Position()), 0.005f) << pitch;
    }
  }
}

TEST_F(FighterFigureTest, NoJointJumpsInAnyAction) {
  // The actions follow each other on the same figure, so each begins in the pose that the last one
  // left. Relaxing and dying come last, and both are undone before the next weapon.
  const std::pair<const char*, std::function<void(FighterFigure&)>> actions[] = {
      {"shoot", &FighterFigure::Shoot},
      {"reload", [](FighterFigure& f) { f.Reload(); }},
      {"throw", [](FighterFigure& f) { f.Throw(); }},
      {"strike", &FighterFigure::Strike},
      {"strike again", &FighterFigure::Strike},
      {"hit", &FighterFigure::Hit},
      {"relax", [](FighterFigure& f) { f.SetRelaxed(true); }},
      {"die", &FighterFigure::Die}};
  constexpr float kFastestTurn = 1800;  // degrees a second; a whip of the wrist stays below it
  // Tests the whole figure and the separate arms. Run moves only the former, but its frame steps
  // advance both.
  for (FighterFigure* const seen : {&figure, FighterFigure::CreateArms("Ranger", nullptr)}) {
    std::vector<std::pair<const SceneObject*, Quat>> joints;
    for (const char* name :
         {"CATRigLArm1", "CATRigLArm2", "CATRigLArmPalm", "CATRigRArm1", "CATRigRArm2", "CATRigRArmPalm", "CATRigLLeg1",
          "CATRigRLeg1", "HandLArm21", "HandLArmPalm", "HandRArm21", "HandRArmPalm"}) {
      // The list holds the joint names of both models. Names that this one lacks are skipped.
      if (const SceneObject* const joint = FindBelow(seen->Owner(), name)) joints.emplace_back(joint, Quat());
    }
    for (const char* style : {"MG_Badger", "SG_Boar", "SR_Osprey", "HG_Sparrow", "OHCA_Fang", "THCA_Timber"}) {
      seen->Revive();
      seen->SetRelaxed(false);
      ASSERT_TRUE(seen->Hold(style));
      Run(1);
      for (const auto& [name, act] : actions) {
        // Takes the rotations before the action, so that a jump in its very first frame counts
        // too.
        for (auto& [joint, rotation] : joints) rotation = joint->Rotation();
        act(*seen);
        std::pair<float, std::string> fastest;
        Run(2.3f, [&] {
          for (auto& [joint, rotation] : joints) {
            // The exchange returns the last frame's rotation and stores the present one. At 120
            // frames per second, the limit of 1800 degrees a second is 15 degrees per frame.
            const float turn = Angle(std::exchange(rotation, joint->Rotation()), joint->Rotation()) / kFrameSeconds;
            if (turn > fastest.first) fastest = {turn, joint->Name()};
          }
        });
        EXPECT_LT(fastest.first, kFastestTurn) << style << " " << name << " " << fastest.second;
      }
    }
  }
}

TEST_F(FighterFigureTest, TheSightsComeBeforeTheEye) {
  SceneObject& eye = SceneObject::Create("Eye");
  FighterFigure& arms = *FighterFigure::CreateArms("Nomad", &eye);
  ASSERT_TRUE(arms.Hold("MG_Badger"));
  SceneObject& sight = SceneObject::Create("Sight", arms.Weapon()->Find("Dummy_optical"));
  sight.SetLocalPosition({0.01f, 0.06f, 0});
  // The sight was added after the weapon was taken up, so the weapon is held anew with the sight
  // on it.
  arms.HoldAtOnce(arms.Weapon(), "MG_Badger");
  arms.SetMotion({.isCrouching = true, .isAiming = true});
  FrameLoop::Run(0.5f);
  // The eye is at the origin and looks along z. The sight is in the line of view when its x and y
  // are almost 0.
  EXPECT_LT((Vec2{sight.Position().x, sight.Position().y}.Length()), 0.001f);
  EXPECT_LT(Angle(sight.Forward(), Vec3::Forward()), 0.1f);
}

TEST_F(FighterFigureTest, ActionsTellTheirMomentAndLeaveTheWeaponWhole) {
  std::string told;
  figure.OnThrown.Add(&figure, [&](Vec3) { told += "thrown "; });
  figure.OnStruck.Add(&figure, [&] { told += "struck "; });
  // The place of the magazine when it is seated. It must be back there exactly once the actions
  // are over.
  const Vec3 seat = Part("magazine").LocalPosition();
  figure.Reload(1);
  Run(0.4f);
  EXPECT_TRUE(figure.IsBusy());
  EXPECT_GT(Distance(Part("magazine").LocalPosition(), seat), 0.1f);
  // Breaks off the reload while the magazine is out of the weapon.
  figure.Strike();
  Run(0.8f);
  figure.Throw();
  Run(1.2f);
  EXPECT_EQ(told, "struck thrown ");
  EXPECT_FALSE(figure.IsBusy());
  EXPECT_EQ(Part("magazine").LocalPosition(), seat);

  const Ref<SceneObject> first = figure.Weapon();
  // An unknown weapon is refused, and the one in his hands stays.
  EXPECT_FALSE(figure.Hold("MG_Nothing"));
  figure.Hold("MG_Badger");
  Run(0.1f);
  // The old weapon still exists shortly after the change begins. The throw then interrupts the
  // change, and yet the old weapon must be gone in the end.
  EXPECT_TRUE(first);
  figure.Throw();
  Run(1);
  EXPECT_FALSE(first);
  EXPECT_TRUE(figure.Muzzle());
}

TEST_F(FighterFigureTest, LiesOnTheGroundWhenDeadAndStandsAgainInAnotherSkin) {
  motion.pitch = 50;
  figure.Die();
  Run(2);
  for (const char* part : {"CATRigHead", "CATRigRArmPalm", "CATRigLArmPalm", "CATRigLLegAnkle", "Dummy_target"}) {
    // Allows heights from 0 to 0.22 m, so no part may hang in the air or sink into the ground. The
    // pitch of 50 must not lift his upper body.
    EXPECT_NEAR(Part(part).Position().y, 0.11f, 0.11f) << part;
  }
  const Ref<SceneObject> weapon = figure.Weapon();
  ASSERT_TRUE(figure.SetSkin("Japan"));
  figure.Revive();
  Run(0.1f);
  EXPECT_GT(Part("CATRigHead").Position().y, 1.4f);
  // The weapon is the same object as before, so it has outlived the change of the body.
  EXPECT_TRUE(weapon);
}

TEST_F(FighterFigureTest, HisAnimatorServesThoseWhoWaitForAState) {
  AnimatorControllerAdapter body(figure.GetComponent<Animator>());
  figure.StartRoutine(
      AnimationExtension::SetParameterAfterAnimationEngageEnumerator(&body, "StandLanding", 2, "WalkRun", 0.1f));
  for (const bool isGrounded : {false, true}) {
    // Checked at the start of both passes: the value is still 0 after 0.2 s in the air, and
    // changes only once he has landed.
    EXPECT_EQ(body.GetFloat("WalkRun"), 0);
    motion.isGrounded = isGrounded;
    Run(0.2f);
  }
  EXPECT_FLOAT_EQ(body.GetFloat("WalkRun"), 4);
}

TEST_F(FighterFigureTest, HisLeftHandReachesTheGripInEveryWayOfHolding) {
  for (const char* weapon : {"SMG_Wasp", "MG_Bison", "GG_Mammoth", "FL_Salamander", "THCA_Timber"}) {
    ASSERT_TRUE(figure.Hold(weapon));
    for (const bool isAiming : {false, true}) {
      // Replaces the whole motion, so he stands still, and looks up or down only while aiming.
      motion = {.pitch = isAiming ? -40.0f : 0.0f, .isAiming = isAiming};
      Run(1);
      EXPECT_LT(Distance(Part("CATRigLWeapons").Position(), Part("Grip_Left").Position()), 0.005f) << weapon;
    }
  }
}

TEST_F(FighterFigureTest, APumpOrABoltMovesOnlyInHisHand) {
  for (const char* weapon : {"SG_Boar", "SR_Osprey"}) {
    ASSERT_TRUE(figure.Hold(weapon));
    Run(1);
    const SceneObject& bolt = Part("bolt");
    const Vec3 shut = bolt.LocalPosition();
    float farthest = 0;
    figure.Shoot();
    Run(1.4f, [&] {
      const float open = Distance(bolt.LocalPosition(), shut);
      farthest = std::max(farthest, open);
      // In every frame the bolt is either shut to within 2 mm or has the left hand within 3.5 cm
      // of it.
      EXPECT_TRUE(open < 0.002f || Distance(Part("CATRigLWeapons").Position(), bolt.Position()) < 0.035f) << weapon;
      EXPECT_FALSE(figure.IsBusy());
    });
    // Without this, a bolt that did not move at all would pass the check above.
    EXPECT_GT(farthest, 0.05f) << weapon;
    EXPECT_EQ(bolt.LocalPosition(), shut);
  }
}

TEST_F(FighterFigureTest, HisArmsHoldStillWithHisAnimator) {
  figure.SetRelaxed(true);
  Run(1);
  // Stopping the animator must also stop what the figure adds to the arms itself, so the muzzle
  // may not move at all.
  figure.GetComponent<Animator>()->speed = 0;
  const Vec3 muzzle = figure.Muzzle()->Position();
  Run(1);
  EXPECT_EQ(figure.Muzzle()->Position(), muzzle);
}

TEST_F(FighterFigureTest, AModelThatIsNoFighterIsNoSkin) {
  EXPECT_FALSE(FighterFigure::Create("Gloves"));
  EXPECT_FALSE(figure.SetSkin("Gloves"));
  // After the refused skin he still has his old body and weapon.
  EXPECT_TRUE(figure.Muzzle());
}
