/*
 * Checks the pose state machine and the arithmetic on poses that it blends with. The algebra and
 * blend tree tests work on values alone. The PoseMachine tests describe a machine in JSON, start
 * it with Play, set parameters and advance it with Step, a quarter of a second at a time, and then
 * read the state, the blended pose or the logged lines. Poses are told apart by the right hand's
 * position, so a blend's weights can be read from one coordinate.
 */
#include <gmock/gmock.h>

#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "game/animation/pose/PoseDataUtil.h"
#include "game/animation/pose/PoseMachinePlayer.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

RuntimePoseData RightHandAt(const Vec3& position, float yaw = 0) {
  RuntimePoseData pose;
  pose.rightIKSettings = {.effectorPosition = position, .effectorRotation = Quat::Euler(0, yaw, 0)};
  return pose;
}

// Derives from the player itself, so that tests call its methods directly. The asset is a member
// because the controller is handed over by pointer and must stay alive between steps.
struct PoseMachine : testing::Test, PoseMachinePlayer {
  // Plays a controller with one state machine. `machine` is the JSON of that state machine's members.
  void Play(const std::string& machine) {
    // The argument is pasted into an open JSON object, so it must be a list of members without
    // outer braces.
    made = FromJson<PoseMachineLayer>(R"({"weight": 1, "machine": {"name": "Root", )" + machine + "}}");
    asset.layers.push_back(std::move(made));
    asset.Parameters = {{"Go", Type::Trigger}, {"Stop", Type::Trigger}, {"Speed", Type::Float}};
    SetController(&asset);
  }
  void Step(float seconds = 0.25f) { UpdateStateMachine(seconds); }
  std::string_view State() const { return GetCurrentStateInfoForLayer(0).stateName; }

  PoseMachineLayer made;
  PoseStateMachineController asset;
  LoggedLines log;
};

}  // namespace

TEST(PoseAlgebra, ADifferenceGivesTheTurnBackAndMirrorsThePosition) {
  const RuntimePoseData a = RightHandAt({1, 0, 0}, 40), b = RightHandAt({3, 0, 0}, 10);
  // The turn comes back, as 10 + (40 - 10) = 40 degrees. The position's difference has the
  // opposite sign: 3 - 1 = 2, and 3 + 2 gives 5 instead of a's 1.
  const IKSettings again = (b + (a - b)).rightIKSettings;
  EXPECT_EQ(again.effectorPosition, Vec3(5, 0, 0));
  EXPECT_LT(Angle(again.effectorRotation, a.rightIKSettings.effectorRotation), 0.1f);
}

TEST(PoseAlgebra, WhatOnlyOneSaysOfFingersStaysInASumAndIsLostInABlend) {
  RuntimePoseData fist = RightHandAt({2, 0, 0}, 80);
  fist.leftHandFingersData.emplace().fill(Quat::Euler(0, 0, 60));
  EXPECT_EQ((RuntimePoseData() + fist).leftHandFingersData, fist.leftHandFingersData);
  // The 1.5 acts no stronger than 1 would, and the 0.5 halves the result: position 2 becomes 1,
  // and a yaw of 80 becomes 40. The fingers are dropped because the other pose has none to blend
  // with.
  const RuntimePoseData blend = PoseDataUtil::ProcessRuntimeBlend({}, fist, 1.5f, nullptr, 0.5f);
  EXPECT_FALSE(blend.leftHandFingersData);
  EXPECT_EQ(blend.rightIKSettings.effectorPosition, Vec3(1, 0, 0));
  EXPECT_NEAR(blend.rightIKSettings.effectorRotation.EulerAngles().y, 40, 0.01f);

  PoseUpdateMask mask;
  mask.rightUpdateMask.UpdateEffectorPosition = true;
  // What the mask doesn't name falls back to its default, here no rotation and no fingers.
  const RuntimePoseData masked = PoseDataUtil::CreateRuntimeData(fist, &mask, 1);
  EXPECT_TRUE(masked.rightIKSettings.effectorRotation == Quat() && !masked.leftHandFingersData);
  EXPECT_EQ(masked.rightIKSettings.effectorPosition.x, 2);
}

TEST(PoseBlendTree, SpreadsItsChildrenAlongALineOrWeighsThemOnAPlane) {
  PoseData poses[3];
  PoseBlendTree tree;
  for (int i = 0; i < 3; ++i) {
    // The hands are at 0, 1 and 4. The uneven gaps make it visible which children were mixed.
    poses[i].pose = RightHandAt(Vec3::Right() * static_cast<float>(i * i));
    tree.Sources.push_back({&poses[i], 0, {static_cast<float>(i), 0}});
  }
  using enum PoseBlendTreeType;
  // In one dimension the children are spread evenly over 0 to 1, so 0.25 is halfway between the
  // first two and gives 0.5, while -1 and 1.7 stop at the ends. On the plane they are at 0, 1 and
  // 2, so 1.25 gives 0.75 * 1 + 0.25 * 4 = 1.75.
  for (const auto& [type, at, x] :
       {std::tuple{OneD, -1.0f, 0.0f}, {OneD, 0.25f, 0.5f}, {OneD, 0.5f, 1}, {OneD, 1.7f, 4}, {TwoD, 1.25f, 1.75f}}) {
    tree.BlendTreeType = type;
    tree.SetBlendProgress({at, 0});
    EXPECT_NEAR(tree.Data().rightIKSettings.effectorPosition.x, x, 1e-5f) << at;
  }
}

TEST_F(PoseMachine, SaysHowItBlendsThoughAnotherHasReadTheSameTreeSince) {
  Play(R"("States": [{"name": "Idle"}])");
  PoseBlendTree tree;
  tree.BlendParameterName = "Speed";
  asset.layers[0].machine->States[0]->Source = &tree;
  asset.layers[0].machine->States[0]->blendXHash = StringHash("Speed");
  SetFloat("Speed", 0.5f);
  Step();
  // Acts as a second user of the shared tree. The player must report the 0.5 of its own last step,
  // not what the tree holds now.
  tree.SetBlendProgress({1, 0});
  EXPECT_EQ(GetCurrentStateInfoForLayer(0).bTreeInfo.bParamValue, 0.5f);
}

TEST_F(PoseMachine, ALinkThatFailsSpendsItsTriggerAndOfTwoTheEarlierWins) {
  Play(R"("States": [{"name": "Idle", "Transitions": [
    {"to": "Muted", "IsMuted": true},
    {"to": "Run", "Conditions": [{"ParameterName": "Go"}, {"ParameterName": "Speed", "ConditionMode": "Greater", "threshold": 2}]},
    {"to": "Muted", "Conditions": [{"ParameterName": "Speed", "ConditionMode": "Greater", "threshold": 4}]}]},
    {"name": "Run"}, {"name": "Muted"}])");
  SetTrigger("Go");
  // "Go" is met but Speed is still 0, so the link fails and yet uses up the trigger. That is why a
  // Speed of 3 in the next step isn't enough.
  Step();
  SetFloat("Speed", 3);
  Step();
  EXPECT_EQ(State(), "Idle");
  // At 5 both the second and the third link are open, and the one listed first is taken. The muted
  // link has no conditions, but must be passed over.
  SetFloat("Speed", 5);
  SetTrigger("Go");
  Step();
  EXPECT_EQ(State(), "Run");
  // Reading a trigger as a float gives -1 and one warning.
  EXPECT_EQ(GetFloat("Go"), -1);
  EXPECT_THAT(log.Take(LogLevel::Warning), ElementsAre(HasSubstr("Float parameter with name Go")));
}

TEST_F(PoseMachine, AnEventAtAStepsEndComesTwiceAndALoopBeginsAnew) {
  Play(R"("States": [{"name": "Idle", "Duration": 2, "IsLoop": true, "events": [{"eventTime": 0.5}]}])");
  ForceStateDuration(0, "Idle", 1);
  std::string passed;
  for (int step = 0; step < 7; ++step) {
    Step();
    passed += ToText(Layer(0)->PassedEvents().size());
  }
  // The event lies at 0.5, which ends the second step and begins the third, and both count it. The
  // fourth step reaches the end, the fifth goes to the restart at 0, and so the event comes again
  // in the seventh and not in the sixth.
  EXPECT_EQ(passed, "0110001");
}

TEST_F(PoseMachine, AFadeBlendsAndEndsWhenAStateIsChangedAtOnce) {
  Play(
      R"("States": [{"name": "Idle", "Transitions": [{"to": "Up", "Duration": 1, "Conditions": [{"ParameterName": "Go"}]}]},
    {"name": "Up"}, {"name": "Dead"}], "AnyStateTransitions": [{"to": "Dead", "Conditions": [{"ParameterName": "Stop"}]}])");
  PoseData up;
  up.pose = RightHandAt({0, 1, 0});
  asset.layers[0].machine->States[1]->Source = &up;
  SetTrigger("Go");
  Step();
  SetTrigger("Stop");
  Step();
  // The first step starts the fade at 0, the second brings it to 0.25 of its one second. "Stop"
  // doesn't break into the fade, but its trigger stays set.
  EXPECT_EQ(mainData().rightIKSettings.effectorPosition.y, 0.25f);
  EXPECT_EQ(GetNextStateInfoForLayer(0).stateName, "Up");
  // Changing the state at once ends the fade, so the waiting "Stop" can lead to "Dead" in the next
  // step.
  ActivateState(0, "Idle", 0);
  Step();
  EXPECT_TRUE(State() == "Dead" && !IsInTransition(0));
  EXPECT_EQ(GetLayerStateNormalizedTime(0), 0);
}

TEST_F(PoseMachine, AFadeThatFollowsAnExitsFadeRuns) {
  Play(R"("States": [{"name": "Idle", "Transitions": [{"to": "Inner"}]}, {"name": "Done"}],
    "StateMachines": [{"name": "Inner", "Transitions": [{"to": "Done", "Duration": 0.5}],
      "States": [{"name": "Busy", "Transitions": [{"isExit": true, "Duration": 0.25, "Conditions": [{"ParameterName": "Go"}]}]}]}])");
  Step();
  // Entering the inner machine goes straight on to its first state.
  ASSERT_EQ(State(), "Busy");
  SetTrigger("Go");
  // Four steps make one second, enough for the exit's fade of 0.25 and the following one of 0.5.
  for (int step = 0; step < 4; ++step) Step();
  EXPECT_EQ(State(), "Done");
}

TEST_F(PoseMachine, ALinkToNowhereCostsOneLineAndPlaysNothing) {
  Play(R"("States": [{"name": "Idle", "Transitions": [{"to": "Nowhere"}]}])");
  Initialize();
  EXPECT_FALSE(UpdateStateMachine(1));
  // Setting the controller, initialising and updating may together log just one error, and it must
  // name the absent target.
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("Nowhere")));
}
