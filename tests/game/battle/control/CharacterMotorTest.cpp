#include "game/battle/control/motor/CharacterMotor.h"

#include <gtest/gtest.h>

#include "engine/physics/CapsuleMover.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/control/motor/SoldierControlSettings.h"
#include "game/battle/control/motor/TimeSpaceCurve.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/state/BattleConfig.h"

using namespace engine;

namespace {

// A fighter's real capsule on a floor. The test's parameter is the frame rate.
class Motor : public testing::TestWithParam<int> {
 protected:
  Motor() {
    Box({0, -0.5f, 0}, {200, 1, 200});
    motor.movementSettings = {
        .maxForwardSpeed = 6, .maxSidewaysSpeed = 3, .maxBackwardsSpeed = 4, .jumpBaseHeight = 1.2f};
    motor.Owner().SetPosition({0, 0.05f, 0});
    Run(0.2f);
    floor = Place().y;
  }
  ~Motor() override { FrameLoop::Shutdown(); }

  BoxCollider& Box(const Vec3& center, const Vec3& size) {
    SceneObject& object = SceneObject::Create("Box");
    object.SetPosition(center);
    BoxCollider& box = object.AddComponent<BoxCollider>();
    box.SetBox({}, size);
    return box;
  }
  // Adds a ladder to a wall at z = 1.
  void AddLadder() {
    Box({0, 1.5f, 11}, {20, 3, 20});
    BoxCollider& ladder = Box({0, 1.525f, 0.9f}, {0.6f, 3.05f, 0.2f});
    ladder.SetTrigger(true);
    ladder.Owner().SetTag("Ladder");
    ladder.Owner().SetLayer(LayersHelper::IGNORE_RAYCAST);
  }
  void Run(float seconds) {
    for (int frame = 0; frame < RoundToInt(seconds * static_cast<float>(GetParam())); ++frame) {
      FrameLoop::Step(1.0f / static_cast<float>(GetParam()));
      motor.UpdateFunction();
      motor.InputJumpPressed = false;
      highest = std::max(highest, Place().y);
      framesInAir += !motor.IsGrounded();
    }
  }
  Vec3 Place() const { return motor.Owner().Position(); }

  CharacterMotor& motor = *Templates::Instantiate("Prefabs/Fighter/Fighter_calculator")->GetComponent<CharacterMotor>();
  float floor = 0, highest = 0;
  int framesInAir = 0;
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, Motor, testing::Values(30, 60, 144), testing::PrintToStringParamName());

}  // namespace

TEST_P(Motor, WalksAtTheLimitOfItsDirection) {
  for (const auto& [input, speed] :
       {std::pair{Vec3{0, 0, 1}, 6.0f}, {{1, 0, 0}, 3}, {{1, 0, -1}, 4}, {{0, 0, 0.5f}, 3}, {{}, 0}}) {
    const Vec3 start = Place();
    motor.InputMoveDirection = input;
    Run(1);
    EXPECT_NEAR(Distance(start, Place()), speed, 0.01f) << input.ToString();
  }
}

TEST_P(Motor, JumpsAsHighAsItShouldAndFallsNoFasterThanThirty) {
  EXPECT_NEAR(CharacterMotor::CalculateJumpVerticalSpeed(2), 8.485f, 1e-3f);
  motor.InputJumpPressed = true;
  Run(1);
  EXPECT_NEAR(highest - floor, 1.2f, 0.005f);
  EXPECT_TRUE(motor.IsGrounded());

  motor.Owner().SetPosition({0, 100, 0});
  Run(1.5f);
  EXPECT_NEAR(motor.Velocity().y, -27, 0.7f);
  Run(0.5f);
  EXPECT_EQ(motor.Velocity().y, -30);
}

TEST_P(Motor, ComesDownAtOnceFromACeiling) {
  Box({0, 2.6f, 0}, {4, 1, 4});
  motor.InputJumpPressed = true;
  Run(0.35f);
  EXPECT_TRUE(motor.IsGrounded());
}

TEST_P(Motor, KeepsItsFeetOnStairsBothWays) {
  for (int step = 0; step < 10; ++step) Box({0, 0.1f + 0.2f * step, 11 + 0.3f * step}, {4, 0.2f, 20});
  framesInAir = 0;
  motor.InputMoveDirection = {0, 0, 1};
  Run(1);
  EXPECT_NEAR(Place().y - floor, 2, 0.01f);
  motor.Owner().SetEulerAngles({0, 180, 0});
  motor.InputMoveDirection = {0, 0, 1};
  Run(1.5f);
  EXPECT_NEAR(Place().y, floor, 0.01f);
  EXPECT_EQ(framesInAir, 0);
}

TEST_P(Motor, ClimbsALadderAndBackDownFromItsTop) {
  AddLadder();
  motor.InputMoveDirection = {0, 0, 1};
  Run(0.4f);
  EXPECT_TRUE(motor.IsClimb());
  EXPECT_EQ(motor.Velocity().y, 5);
  Run(1.5f);
  EXPECT_NEAR(Place().y - floor, 3, 0.01f);
  EXPECT_GT(Place().z, 2);

  highest = 0;
  motor.InputMoveDirection = {0, 0, -1};
  for (int i = 0; i < 100 && Place().y > floor + 1.5f; ++i) Run(0.04f);
  EXPECT_TRUE(motor.IsClimb());
  EXPECT_NEAR(highest - floor, 3, 0.1f);
}

TEST_P(Motor, RunsAlongAWallPastItsLadder) {
  AddLadder();
  motor.Owner().SetPosition({-3, floor, 0.5f});
  motor.Owner().SetEulerAngles({0, 90, 0});
  motor.InputMoveDirection = {-0.3f, 0, 1};  // against the wall, at a small angle
  highest = 0;
  Run(1);
  EXPECT_GT(Place().x, 2);
  EXPECT_NEAR(highest, floor, 0.01f);

  // In mid-air beside the ladder, the fighter turns towards it.
  motor.Owner().SetPosition({0, floor, 0.5f});
  motor.InputMoveDirection = {};
  motor.InputJumpPressed = true;
  Run(0.2f);
  EXPECT_FALSE(motor.IsClimb());
  motor.Owner().SetEulerAngles({});
  motor.InputMoveDirection = {0, 0, 1};
  Run(0.1f);
  EXPECT_TRUE(motor.IsClimb());
}

TEST_P(Motor, IsStoppedByAFightersCapsuleAndNotByLimbs) {
  Box({0, 1, 2}, {1, 2, 1}).Owner().SetLayer(LayersHelper::IGNORE_PHYSICS);
  Box({0, 1, 5}, {1, 2, 1}).Owner().SetLayer(LayersHelper::IGNORE_RAYCAST);
  motor.InputMoveDirection = {0, 0, 1};
  Run(2);
  EXPECT_NEAR(Place().z, 4.13f, 0.02f);
}

TEST(SoldierSpeeds, AreSharesOfTheWalk) {
  SoldierControlSettings settings({.Speed = 4, .CrouchSpeed = 2, .RunSpeed = 6, .SprintSpeed = 7});
  EXPECT_EQ(settings.RunSpeedCoefficient, 1.5f);
  settings.UpdateSpeed(5, {}, 6, {});
  settings.TotalSpeedMultiplier = 2;
  EXPECT_EQ(settings.GetSpeed(true, true, true), 5);
  EXPECT_EQ(settings.GetSpeed(true, false, true), 10);
  EXPECT_FLOAT_EQ(settings.GetSpeed(false, false, false), 12);
  EXPECT_EQ(settings.GetSpeed(false, false, true), 17.5f);
  EXPECT_EQ(SoldierControlSettings(battle::MotorSettingDataContract{}).RunSpeed(), 0);
}

TEST(TimeSpaceCurve, GivesThePlaceThatIsDueAndForgetsThoseThatItPasses) {
  const struct {
    std::vector<int> stamps;
    int popped;
    size_t left;
  } cases[] = {{{5, 8, 12, 20}, 12, 1}, {{5, 8}, 8, 0}, {{12, 20}, 12, 2}};
  for (const auto& [stamps, popped, left] : cases) {
    TimeSpaceCurve curve;
    for (const int stamp : stamps) curve.Push({}, true, stamp - TimeSpaceCurve::TIME_BACK);
    EXPECT_EQ(curve.Pop(10).TimeStamp, popped);
    EXPECT_EQ(curve.Count(), left);
  }
}

TEST(PlayerMotionState, SendsOnlyTheStance) {
  using enum MotionStateType;
  EXPECT_EQ((PlayerMotionState{.Crouch = true, .InAir = true, .Aim = true}.ToByte()), 21);
  EXPECT_EQ((PlayerMotionState{.Move = true, .Shooting = true, .Dead = true}.ToByte()), 0);
  EXPECT_FALSE(PlayerMotionState().SetState(WALK | AIR, true));
  EXPECT_FALSE(PlayerMotionState::ReadState(CROUCH | AIR, 1));
  EXPECT_TRUE(PlayerMotionState::IsMotionStateActive(1, CROUCH | AIR));
}
