/*
 * Tests the Animator with a four-bone puppet, clips and controllers that the fixture writes as
 * text. A test builds a controller from its layers, advances the animator by exact times, and then
 * compares bone positions or the words in told. Event methods and state behaviours add to that
 * same list, so it shows their order relative to each other. Most tests call Update directly;
 * those about cameras, destruction or loading run the frame loop.
 */
#include "engine/animation/Animator.h"

#include <gmock/gmock.h>

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipSet.h"
#include "engine/model/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/Sun.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "tests/engine/model/AssetFolder.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::vector<std::string> told;
// Empties the list as well, so each check sees only what came since the last one.
std::vector<std::string> Told() {
  return std::exchange(told, {});
}

struct Bang : Asset {
  static void Describe(ClassBuilder<Bang>& is);
};
ENGINE_DESCRIBE(Bang) {}

struct EventRecorder : Component {
  std::function<void()> onWord;
  void Say(const std::string& word) {
    told.push_back(word);
    // The handler is moved out before the call. It therefore runs once, and it stays alive even if
    // it destroys this component.
    if (onWord) std::exchange(onWord, {})();
  }
  void Count(int number) { told.push_back(Format("int {0}", number)); }
  void Measure(float number) { told.push_back(Format("float {0}", number)); }
  void Sound(Ref<Bang> bang) { told.push_back(bang->Name()); }
  static void Describe(ClassBuilder<EventRecorder>& is);
};
ENGINE_DESCRIBE(EventRecorder) {
  is.Methods<&EventRecorder::Say, &EventRecorder::Count, &EventRecorder::Measure, &EventRecorder::Sound>();
}

struct BehaviourRecorder : StateBehaviour {
  std::string name;
  void OnStateEnter(StateMachine&, const AnimatorStateInfo&, int) override { told.push_back("enter " + name); }
  void OnStateUpdate(StateMachine&, const AnimatorStateInfo&, int) override { told.push_back("in " + name); }
  void OnStateExit(StateMachine&, const AnimatorStateInfo&, int) override { told.push_back("exit " + name); }
  static void Describe(ClassBuilder<BehaviourRecorder>& is);
};
ENGINE_DESCRIBE(BehaviourRecorder) {
  // Lets the controller's JSON set the name, so that two behaviours of this class can be told
  // apart.
  is.Fields<&BehaviourRecorder::name>();
}

struct AnimatorTest : AssetFolder {
  AnimatorTest() {
    // At rest the arm starts 1 beside the hip and hangs straight down, with the elbow 1 and the
    // hand 2 below it.
    Write("Models/Puppet.model",
          "bone Hip at 0 1 0\n  bone Arm at 1 0 0\n    bone Elbow at 0 -1 0\n      bone Hand at 0 -1 0\nsocket Goal");
    Write("Bang.json", R"({"class": "Bang"})");
    // Moves are added to the rest position, so X2 puts the hip at (2, 1, 0) and the arm at (1, 0,
    // 2). X0 to X3 last 1 to 4 seconds. Event times are fractions of the clip: the beat at 0.5 of
    // a clip of half a second comes after 0.25 seconds. The events of Rise are out of order on
    // purpose, as the animator has to sort them by time.
    Write("Animations/Moves.clips", R"(
rig Puppet
repeat 4 clip X{i} i+1 loop
  move Hip i 0 0
  move Arm 0 0 i
clip Rise 1
  move Hip 0 t 0
  event 1 Say end
  event 0.6 Say late
  event 0 Say start
clip Beat 0.5 loop
  event 0.5 Say beat
clip Tick 0.3 loop
  event 0 Say tick
clip Twist 1
  turn Hip 0 90 0
clip Gifts 1
  event 0.1 Count 3
  event 0.2 Measure 2.5
  event 0.3 Sound asset Bang
  event 0.4 Count 2.5
  event 0.5 Measure text)");
    puppet = Templates::Instantiate("Models/Puppet");
    recorder = &puppet->AddComponent<EventRecorder>();
    animator = &puppet->AddComponent<Animator>();
  }

  // Takes the layers as JSON objects separated by commas, and gives all controllers the same four
  // parameters. X starts at 0 and Z at 1.
  AnimatorController* Controller(const std::string& layers) {
    const std::string path = Format("Animations/C{0}", writes);
    Write(path + ".json", R"({"clips": ["Animations/Moves"], "parameters": [{"name": "X"}, {"name": "Z", "default": 1},
      {"name": "Mode", "type": "Int"}, {"name": "Go", "type": "Trigger"}], "layers": [)" +
                              layers + "]}");
    return Resources::Load<AnimatorController>(path);
  }
  void Use(const std::string& layers) { animator->SetController(Controller(layers)); }
  // Covers the same time in any number of equal steps, to compare frame rates. Zero seconds
  // applies a change without advancing time.
  void Run(float seconds, int steps = 1) {
    for (int i = 0; i < steps; ++i) animator->Update(seconds / static_cast<float>(steps));
  }
  Vec3 Hip() const { return puppet->Find("Hip")->LocalPosition(); }
  Vec3 Arm() const { return puppet->Find("Hip/Arm")->LocalPosition(); }

  Ref<SceneObject> puppet;
  Ref<EventRecorder> recorder;
  Ref<Animator> animator;
};

constexpr char kTwoStates[] = R"({"name": "L", "states": [
  {"name": "A", "clip": "Rise", "behaviours": [{"class": "BehaviourRecorder", "name": "A"}]},
  {"name": "B", "clip": "Beat", "behaviours": [{"class": "BehaviourRecorder", "name": "B"}]}],
  "transitions": [{"from": ["A"], "to": "B", "exitTime": 0.5, "seconds": 0.4}]})";

}  // namespace

// The words belong to 0, 0.25, 0.6, 0.75, 1 and 1.25 seconds. Even a single step of 1.3 seconds
// must merge both layers in this order.
TEST_F(AnimatorTest, EventsOfAllLayersAndRoundsComeInTheOrderOfTimeAtAnyFrameRate) {
  for (const int steps : {1, 4, 7, 130}) {
    Use(R"({"states": [{"name": "A", "clip": "Beat"}]}, {"states": [{"name": "A", "clip": "Rise"}]})");
    Run(1.3f, steps);
    EXPECT_THAT(Told(), ElementsAre("start", "beat", "late", "beat", "end", "beat")) << steps;
  }
  animator->firesEvents = false;
  Run(1);
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(AnimatorTest, BehavioursHearOfTheirStatesBetweenTheEvents) {
  Use(kTwoStates);
  Run(0.25f);
  EXPECT_THAT(Told(), ElementsAre("enter A", "start"));
  Run(0.3f);
  // B was entered in this step, so it hears no update yet.
  EXPECT_THAT(Told(), ElementsAre("enter B", "in A"));
  Run(0.1f);
  EXPECT_THAT(Told(), ElementsAre("late", "in A", "in B"));
  Run(0.7f);
  // A leaves at 0.9 seconds, so the event at the end of Rise is never told.
  EXPECT_THAT(Told(), ElementsAre("beat", "exit A", "beat", "in B"));
  EXPECT_EQ(animator->Behaviours<BehaviourRecorder>().size(), 2u);
  Use(kTwoStates);
  Run(1);
  // The old controller's state gets its exit before the new controller enters its first state.
  EXPECT_THAT(Told(), ElementsAre("exit B", "enter A", "start", "enter B", "late", "beat", "exit A"));
}

TEST_F(AnimatorTest, AnEventCarriesWhatItsMethodTakesOrIsRefused) {
  Use(R"({"states": [{"name": "A", "clip": "Gifts"}]})");
  Run(1);
  // The events at 0.4 and 0.5 carry 2.5 for an int and a text for a float, so they are refused
  // with an error and the clip plays on.
  EXPECT_THAT(Told(), ElementsAre("int 3", "float 2.5", "Bang"));
  EXPECT_THAT(errors, HasSubstr("EventRecorder.Count takes something else"));
  EXPECT_THAT(errors, HasSubstr("EventRecorder.Measure takes something else"));
}

TEST_F(AnimatorTest, AHandlerMaySwapTheControllerOrDestroyTheObject) {
  Use(kTwoStates);
  recorder->onWord = [&] { animator->SetController(nullptr); };
  Run(0.55f);
  Run(1);
  // The swap is asked for at "start" but waits for the end of the step: B is still entered at 0.5
  // seconds, and then both states exit.
  EXPECT_THAT(Told(), ElementsAre("enter A", "start", "enter B", "exit A", "exit B"));
  EXPECT_NEAR_VEC(Hip(), 0, 1, 0);
  Use(kTwoStates);
  // Here the object is gone at once, in the middle of telling events, and nothing more may be
  // told.
  recorder->onWord = [&] { SceneObject::DestroyNow(puppet.Get()); };
  FrameLoop::Step(0.3f);
  FrameLoop::Step(0.3f);
  EXPECT_THAT(Told(), ElementsAre("enter A", "start"));
}

TEST_F(AnimatorTest, AFadeIsTheSameAtAnyFrameRateAndTellsHowFarItIs) {
  for (const int steps : {1, 3, 70}) {
    Use(kTwoStates);
    Run(0.7f, steps);
    // Rise has lifted the hip to 1.7, and Beat leaves it at its rest height of 1. The fade is 0.2
    // of 0.4 seconds in, so the mean is 1.35.
    EXPECT_NEAR_VEC(Hip(), 0, 1.35f, 0);
    EXPECT_TRUE(animator->CurrentTransition(0).IsName("A -> B"));
    EXPECT_NEAR(animator->CurrentTransition(0).normalizedTime, 0.5f, 1e-4f);
    EXPECT_TRUE(animator->CurrentState(0).IsName("L.A"));
    EXPECT_NEAR(animator->NextState(0).normalizedTime, 0.4f, 1e-4f);
    EXPECT_EQ(animator->NextClips(0)[0].clip->Name(), "Beat");
    Run(1.05f, steps);
    EXPECT_FALSE(animator->IsInTransition(0));
    // Rounds are counted on: B has played for 1.25 seconds, which is 2.5 times its length.
    EXPECT_NEAR(animator->CurrentState(0).normalizedTime, 2.5f, 1e-4f);
  }
}

TEST_F(AnimatorTest, ABrokenOffFadeDoesNotJump) {
  Use(R"({"states": [{"name": "A", "clip": "X0"}, {"name": "B", "clip": "X2"}, {"name": "C", "clip": "X3"}]})");
  EXPECT_FALSE(animator->Play("D"));
  // The 2 counts in lengths of the current clip. X0 lasts a second, so after one second the fade
  // is half over and the hip is at 1.
  animator->CrossFade("B", 2);
  Run(1);
  EXPECT_NEAR_VEC(Hip(), 1, 1, 0);
  // The new fade lasts 1 second and starts C at 2 seconds. It has to begin from the mixed pose at
  // 1, not from A or B.
  animator->CrossFadeInFixedTime("C", 1, 0, 2);
  Run(0);
  EXPECT_NEAR_VEC(Hip(), 1, 1, 0);
  animator->speed = 0.5f;
  Run(1);
  EXPECT_NEAR_VEC(Hip(), 2, 1, 0);
  // At half speed 0.5 seconds have passed, so C is at 2.5 of its 4 seconds, and the hip is halfway
  // from 1 to 3.
  EXPECT_FLOAT_EQ(animator->NextState(0).normalizedTime, 0.625f);
  animator->Play("A");
  Run(0);
  EXPECT_NEAR_VEC(Hip(), 0, 1, 0);
}

TEST_F(AnimatorTest, ATriggerWaitsForItsTransitionAndServesEveryLayerOnce) {
  const std::string layer = R"({"states": [{"name": "A"}, {"name": "B"}, {"name": "C"}], "transitions": [
    {"from": ["A"], "to": "B", "when": ["Go", "Mode == 2"]}, {"from": ["B"], "to": "C", "when": ["Go"], "exitTime": 0}]})";
  Use(layer + "," + layer);
  animator->SetTrigger("Go");
  Run(1);
  // The trigger stays set as long as the other condition keeps its transition from being taken.
  EXPECT_TRUE(animator->GetBool("Go"));
  animator->SetInteger("Mode", 2);
  // The trigger must serve both layers in the first step and be used up by the second. Otherwise
  // the layers would go on to C.
  Run(1, 2);
  EXPECT_TRUE(animator->CurrentState(0).IsName("B"));
  EXPECT_TRUE(animator->CurrentState(1).IsName("B"));
  EXPECT_FALSE(animator->GetBool("Go"));
  EXPECT_TRUE(animator->HasParameter("Go", AnimatorParameterType::Trigger));
  EXPECT_FALSE(animator->HasParameter("Go", AnimatorParameterType::Bool));
}

TEST_F(AnimatorTest, BlendsAlongALineAndAroundACircle) {
  // Mode blends from X0 at 0 to the circle at 4. On the circle, X0 lies at Z = 1, X1 at X = 1, X2
  // at Z = -1 and X3 at X = -1.
  Use(R"({"states": [{"name": "A", "by": ["Mode"], "motions": [
    {"at": 4, "clip": "X", "around": 4, "by": ["X", "Z"]}, {"at": 0, "clip": "X0"}]}]})");
  const struct {
    // Values outside the range are clamped, as Mode 9 and Z -2 show. In the last case Mode 1 gives
    // the circle a quarter of the weight: 0.25 * 3 = 0.75.
    float mode, x, z, hip;
  } cases[] = {{-1, 1, 0, 0}, {4, 1, 0, 1}, {9, 0, -2, 2}, {4, -1, -1, 2.5f}, {4, -1, 1, 1.5f}, {1, -1, 0, 0.75f}};
  for (const auto& [mode, x, z, hip] : cases) {
    animator->SetFloat("Mode", mode);
    animator->SetFloat("X", x);
    animator->SetFloat("Z", z);
    Run(0.1f);
    EXPECT_NEAR_VEC(Hip(), hip, 1, 0);
    // Clip Xn lasts n + 1 seconds, so the blended length follows the same weights as the hip.
    EXPECT_NEAR(animator->CurrentState(0).length, hip + 1, 1e-4f);
  }
  EXPECT_EQ(animator->CurrentClips(0).size(), 2u);
  EXPECT_EQ(animator->CurrentClips(0)[0].clip->Name(), "X0");
}

TEST_F(AnimatorTest, LayersLieOverEachOtherAndNothingAddsUpOverFrames) {
  // The mask limits the second layer to the arm, whose z becomes the mean of 1 and 3. The hip
  // keeps x = 1 from the first layer. The additive layers raise it by 0.25 and turn it by half of
  // 90 degrees.
  Use(R"({"states": [{"name": "A", "clip": "X1"}]},
         {"weight": 0.5, "mask": {"Arm": 1}, "states": [{"name": "A", "clip": "X3"}]},
         {"isAdditive": true, "states": [{"name": "A", "clip": "Rise", "timeParameter": "X"}]},
         {"isAdditive": true, "weight": 0.5, "states": [{"name": "A", "clip": "Twist"}]})");
  animator->SetFloat("X", 0.25f);
  puppet->Find("Hip/Arm")->SetLocalScale({2, 2, 2});
  // Thirty frames, because an additive layer that built on the previous frame's pose would drift
  // further with each one.
  Run(3, 30);
  EXPECT_NEAR_VEC(Hip(), 1, 1.25f, 0);
  EXPECT_NEAR_VEC(Arm(), 1, 0, 2);
  EXPECT_NEAR(puppet->Find("Hip")->EulerAngles().y, 45, 0.01f);
  // No clip scales the arm, so the scale set by hand must survive.
  EXPECT_NEAR_VEC(puppet->Find("Hip/Arm")->LocalScale(), 2, 2, 2);
}

TEST_F(AnimatorTest, AProceduralLayerReachesFromWhereTheClipsLeftTheBones) {
  struct Reacher : Object, PoseLayer {
    Limb arm;
    Vec3 goal;
    void Process(Pose& pose, float) override { arm.Reach(pose, {goal}, {0, -1, 0}); }
  };
  Use(R"({"states": [{"name": "A", "clip": "Twist"}]})");
  Pose& pose = animator->GetPose();
  auto reacher = std::make_unique<Reacher>();
  reacher->arm = {pose.Find("Arm"), pose.Find("Elbow"), pose.Find("Hand"), pose.Find("Hand"), {0, 0, -1}};
  // The clip turns only the hip, so the bones that the procedural layer turns are registered with
  // the pose too.
  for (const char* bone : {"Arm", "Elbow"}) pose.Drive(pose.Find(bone), AnimatedProperty::Rotation);
  animator->AddLayer(reacher.get());
  const auto at = [&](const char* path) { return puppet->Find(path)->Position(); };
  // The turned hip puts the arm's start at (0, 1, -1), so the goal is 1.6 away. Both limbs are 1
  // long: the elbow sits halfway at 0.8 and hangs 0.6 lower, as 0.8² + 0.6² = 1.
  reacher->goal = {1.6f, 1, -1};
  Run(0.1f);
  EXPECT_NEAR_VEC(at("Hip/Arm/Elbow"), 0.8f, 0.4f, -1);
  EXPECT_NEAR_VEC(at("Hip/Arm/Elbow/Hand"), 1.6f, 1, -1);
  reacher->goal = {9, 1, -1};
  Run(0.1f);
  // The goal is out of reach, so the arm stretches to its full length of 2.
  EXPECT_NEAR_VEC(at("Hip/Arm/Elbow/Hand"), 2, 1, -1);
  reacher.reset();
  Run(0.1f);
  // After the layer is destroyed, the arm hangs from the turned hip again, without the rotations
  // it left behind.
  EXPECT_NEAR_VEC(at("Hip/Arm/Elbow/Hand"), 0, -1, -1);
}

TEST_F(AnimatorTest, WhomNoCameraSeesIsPosedEightTimesASecondAndAtOnceWhenOneTurnsToHim) {
  Camera& camera = SceneObject::Create("Eye").AddComponent<Camera>();
  camera.Owner().SetPosition({0, 0, -9});
  camera.Owner().SetEulerAngles({0, 180, 0});
  animator->reach = 2;
  Use(R"({"states": [{"name": "A", "clip": "Rise"}]})");
  // Rise lifts the hip by 1 in a second, so the height times 60 is the number of the frame whose
  // pose is shown.
  const auto heightsOf = [&](int frames) {
    std::vector<int> heights;
    while (frames-- > 0) {
      FrameLoop::Step(1 / 60.0f);
      heights.push_back(RoundToInt((Hip().y - 1) * 60));
    }
    return heights;
  };
  // Eight times a second is every 7.5 frames, so the first new pose comes in the eighth frame and
  // is kept in the ninth. The event at the start is told although the pose waits.
  EXPECT_THAT(heightsOf(9), ElementsAre(0, 0, 0, 0, 0, 0, 0, 8, 8));
  EXPECT_THAT(Told(), ElementsAre("start"));
  // The camera turns during the frame itself, and the pose must still be up to date in that same
  // frame.
  const Subscription turn = FrameLoop::OnAnimate.Add(this, [&] { camera.Owner().SetEulerAngles({}); });
  EXPECT_THAT(heightsOf(2), ElementsAre(10, 11));
  FrameLoop::OnAnimate.Remove(turn);

  // The fighter is out of view, but its shadow is visible, so its pose is updated.
  SceneObject& sun = SceneObject::Create("Sun");
  sun.AddComponent<Sun>();
  sun.SetEulerAngles({10, 180, 0});
  camera.Owner().SetEulerAngles({0, 180, 0});
  EXPECT_THAT(heightsOf(1), ElementsAre(12));

  sun.SetActive(false);
  FrameLoop::Step(1 / 60.0f);
  SceneObject::Destroy(&animator->Owner());
  FrameLoop::Step(1 / 60.0f);
  FrameLoop::Step(1 / 60.0f);  // the destroyed animator must not be updated
}

TEST_F(AnimatorTest, ClipsFollowTheirFileAndKeysDoNotOvershoot) {
  // Loads and poses the old clip first, so that the changed file has to replace a clip in use.
  Use(R"({"states": [{"name": "A", "clip": "Rise", "timeParameter": "X"}]})");
  Run(0);
  Write("Animations/Moves.clips", "rig Puppet\nclip Rise 1\n  move Arm 0: 0 0 0, 0.1: 0 5 0, 0.9: 0 5 0, 1: 0 0 0");
  Script::ForgetChanged();
  // Halfway up the ramp the height is 2.5. Between the two equal keys it must stay at exactly 5,
  // where a smooth curve could swing above.
  for (const auto& [time, height] : {std::pair{0.05f, 2.5f}, {0.3f, 5.0f}, {1.0f, 0.0f}}) {
    animator->SetFloat("X", time);
    Run(0);
    EXPECT_NEAR_VEC(Arm(), 1, height, 0);
  }
}

TEST_F(AnimatorTest, AWorkerReadsTheSameClips) {
  for (const char* name : {"Animations/Soon.clips", "Animations/Now.clips"}) {
    Write(name, "rig Puppet\nclip Rise 1\n  move Hip 0 t 0\n  turn Arm 0 90*t 0");
  }
  int calls = 0;
  ClipSet::LoadAsync({"Animations/Soon", "Animations/Moves"}, {this, [&] { ++calls; }});
  // One call reports both sets together.
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return calls == 1; }));
  const auto playedOf = [](const char* path) -> auto& {
    return ClipSet::Load(path)->Find("Rise")->Sampled();
  };
  const PlayedTracks &soon = playedOf("Animations/Soon"), &now = playedOf("Animations/Now");
  ASSERT_EQ(soon.tracks.size(), 2u);
  // Soon and Now have the same text, so a clip read in the background must match one read
  // directly, in its tracks and in its values.
  for (size_t i = 0; i < soon.tracks.size(); ++i) EXPECT_EQ(soon.tracks[i].path, now.tracks[i].path);
  EXPECT_EQ(soon.values, now.values);
  // Clips that refer to an asset are read on the main thread.
  EXPECT_TRUE(ClipSet::Load("Animations/Moves")->Find("Gifts"));
  EXPECT_EQ(errors, "");
}

TEST_F(AnimatorTest, FaultyClipsLeaveThoseThatPlay) {
  Use(R"({"states": [{"name": "A", "clip": "X2"}]})");
  std::string endless = "t";
  for (int i = 0; i < 100'000; ++i) endless += "+t";
  // The cases are an empty file, a division by zero at t = 0, an expression with 100,000
  // additions, and far too many samples. After each one, X2 from the last good file goes on
  // playing.
  const std::pair<std::string, const char*> cases[] = {{"", "is empty"},
                                                       {"clip X2 1\n  move Hip 1/t 0 0", "has no value"},
                                                       {"clip X2 1\n  move Hip 0 0 " + endless, "too long"},
                                                       {"clip X2 600\n  repeat 10000 move Hip t 0 0", "too large"}};
  for (const auto& [text, complaint] : cases) {
    Write("Animations/Moves.clips", text.empty() ? text : "rig Puppet\n" + text);
    Script::ForgetChanged();
    Run(0.1f);
    EXPECT_NEAR_VEC(Hip(), 2, 1, 0);
    // Clearing the errors makes sure that each complaint belongs to its own case.
    EXPECT_THAT(std::exchange(errors, {}), HasSubstr(complaint));
  }
}

TEST_F(AnimatorTest, ClipsFollowTheirRigAndABoneThatComesBackMovesAgain) {
  Use(R"({"states": [{"name": "A", "clip": "X2"}]})");
  // The first model has no Hip, so the clip has nothing to move there. The second one brings it
  // back at height 5 and puts the arm at its parent's origin, and the clip's offsets are added to
  // these new rest positions.
  for (const char* text : {"bone Hup\n  bone Arm", "bone Hip at 0 5 0\n  bone Arm"}) {
    Write("Models/Puppet.model", text);
    Script::ForgetChanged();
    Run(0.1f);
  }
  EXPECT_NEAR_VEC(Hip(), 2, 5, 0);
  EXPECT_NEAR_VEC(Arm(), 0, 0, 2);
}

TEST_F(AnimatorTest, NoSpeedOrTimeIsTooLargeForAStep) {
  Use(R"({"states": [{"name": "A", "clip": "Tick", "speedParameter": "Z"}]})");
  // At this speed one step spans far more rounds than could be told one by one. The time must stay
  // finite, and the number of events must stay limited.
  animator->SetFloat("Z", 3e38f);
  Run(1);
  EXPECT_TRUE(std::isfinite(animator->CurrentState(0).normalizedTime));
  animator->Play("A", 0, 1e16f);
  Run(1);
  EXPECT_LT(Told().size(), 40u);
}

// Code that waits for the end of a cycle must see `normalizedTime` decrease once in each cycle.
TEST_F(AnimatorTest, AStateThatLeadsToItselfWrapsOnceInEachRoundAndTellsEachEventOnce) {
  // Tick lasts 0.3 seconds, so 4 seconds hold 13 full rounds and a part of another. That makes 13
  // wraps but 14 events, as the first round starts with one too.
  for (const int steps : {7, 30, 61, 144}) {
    Use(R"({"states": [{"name": "A", "clip": "Tick"}], "transitions": [{"from": ["A"], "to": "A", "exitTime": 1}]})");
    int wraps = 0;
    for (int step = 0; step < steps * 4; ++step) {
      const float before = animator->CurrentState(0).normalizedTime;
      Run(1.0f / static_cast<float>(steps));
      wraps += animator->CurrentState(0).normalizedTime < before;
    }
    EXPECT_EQ(wraps, 13) << steps;
    EXPECT_EQ(Told().size(), 14u) << steps;
  }
}

TEST_F(AnimatorTest, AFaultyControllerIsRefusedWhole) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"states": [{"name": "A", "clip": "Jig"}]})", "no clip \"Jig\""},
      {R"({"states": [{"name": "A"}], "transitions": [{"to": "B", "exitTime": 1}]})", "no state \"B\""},
      {R"({"states": [{"name": "A"}], "transitions": [{"to": "A", "when": ["Y > 1"]}]})", "no parameter"},
      {R"({"states": [{"name": "A", "clip": "X", "by": ["X", "Z"], "around": 2000000000}]})", "too many motions"},
      {R"({"states": []})", "has no state"}};
  for (const auto& [layers, complaint] : cases) {
    Use(layers);
    Run(1);
    // No layer is kept, not even when just one of its transitions or clips is wrong.
    EXPECT_EQ(animator->LayerCount(), 0);
    EXPECT_THAT(std::exchange(errors, {}), HasSubstr(complaint));
  }
}

TEST_F(AnimatorTest, AfterASleepItWakesPosedInItsFirstStateAndTellsNoStaleExit) {
  Use(kTwoStates);
  const std::vector<BehaviourRecorder*> recorders = animator->Behaviours<BehaviourRecorder>();
  Run(0.7f);
  // Set before the sleep, this value falls back to its default of 1. X, set during the sleep, is
  // kept, but the trigger set then is not.
  animator->SetFloat("Z", 5);
  Told();
  puppet->SetActive(false);
  animator->SetTrigger("Go");
  animator->SetFloat("X", 2);
  puppet->SetActive(true);
  // No update has run since the wake, so activation itself must have put the hip back.
  EXPECT_NEAR_VEC(Hip(), 0, 1, 0);
  EXPECT_EQ(animator->GetFloat("Z"), 1);
  EXPECT_EQ(animator->GetFloat("X"), 2);
  EXPECT_FALSE(animator->GetBool("Go"));
  Run(0.25f);
  EXPECT_THAT(Told(), ElementsAre("enter A", "start"));
  EXPECT_EQ(animator->Behaviours<BehaviourRecorder>(), recorders);

  animator->SetEnabled(false);
  animator->SetEnabled(true);
  animator->keepsState = true;
  puppet->SetActive(false);
  puppet->SetActive(true);
  // Rise had played for 0.25 seconds. Neither switching the component off and on nor a sleep with
  // keepsState may lose that.
  EXPECT_FLOAT_EQ(animator->CurrentState(0).normalizedTime, 0.25f);
}

TEST_F(AnimatorTest, AStatesTimeIsSetWithoutBreakingItsFadeOff) {
  Use(kTwoStates);
  // B is not playing yet, so there is no time to set.
  EXPECT_FALSE(animator->SetStateTime("B", 0, 0.8f));
  Run(0.6f);
  Told();
  EXPECT_TRUE(animator->SetStateTime("B", 0, 0.8f));
  Run(0);
  EXPECT_FLOAT_EQ(animator->NextState(0).normalizedTime, 0.8f);
  // The jump from 0.2 to 0.8 passes the beat at 0.5 without telling it, and neither state is left
  // or entered again.
  EXPECT_THAT(Told(), ElementsAre("in A", "in B"));
}

TEST_F(AnimatorTest, OwnParametersWinOverThoseOfAllBases) {
  Write("Animations/Middle.json",
        R"({"parameters": [{"name": "X", "default": 3}], "base": ")" + Controller(kTwoStates)->Path() + "\"}");
  Write("Animations/Top.json", R"({"base": "Animations/Middle", "parameters": [{"name": "Own", "default": 7}]})");
  animator->SetController(Resources::Load<AnimatorController>("Animations/Top"));
  // Own comes from the top, X from the middle, which overrides the 0 below it, and Z from the
  // lowest controller. The vector merely compares three numbers at once.
  EXPECT_NEAR_VEC((Vec3{animator->GetFloat("Own"), animator->GetFloat("X"), animator->GetFloat("Z")}), 7, 3, 1);
  EXPECT_TRUE(animator->CurrentState(0).IsName("A"));
}
