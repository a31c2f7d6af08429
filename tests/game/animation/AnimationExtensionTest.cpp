/*
 * Tests helpers that wait for an animator state, measure its clips, move parameters towards a
 * target and call listeners at a clip's time, and a component that turns a drum during a shot. A
 * scripted animator stands in for real playback: a test writes states, clips and parameters into
 * it, and the helpers read them through the animator interface. Waiting routines and components
 * only notice such a change when the FrameLoop runs, so a step must follow it. The last test plays
 * a real Animation instead.
 */
#include "game/animation/states/AnimationExtension.h"

#include <gtest/gtest.h>

#include "engine/animation/AnimatorController.h"
#include "engine/scene/FrameLoop.h"
#include "game/animation/states/Rotators.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

// An animator whose layers play what the test sets.
class ScriptedAnimator : public IAnimatorControllerMono {
 public:
  // During a transition, both halves are filled: current is the state being left, next the one
  // being entered.
  struct Layer {
    AnimatorStateInfo current, next;
    std::vector<AnimatorClipInfo> currentClips, nextClips;
  };
  std::array<Layer, 2> layers;
  std::map<int, float> floats;
  // Mutable, because the const getter below must return a pointer that allows changes.
  mutable AnimatorController controller;

  AnimatorController* runtimeAnimatorController() const override { return &controller; }
  void SetRuntimeAnimatorController(AnimatorController*) override {}
  bool IsObjectActive() const override { return true; }
  bool fireEvents() const override { return false; }
  void SetFireEvents(bool) override {}
  void PlayAnimator() override {}
  void PauseAnimator() override {}
  void Evaluate(float) override {}
  void AddStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  void RemoveStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  StateMachine* Machine() const override { return nullptr; }
  AnimatorStateInfo GetCurrentAnimatorStateInfo(int layer) const override { return layers[layer].current; }
  AnimatorStateInfo GetNextAnimatorStateInfo(int layer) const override { return layers[layer].next; }
  std::span<const AnimatorClipInfo> GetCurrentAnimatorClipInfo(int layer) const override {
    return layers[layer].currentClips;
  }
  std::span<const AnimatorClipInfo> GetNextAnimatorClipInfo(int layer) const override {
    return layers[layer].nextClips;
  }
  // A parameter exists once a test has set it; the requested type is ignored.
  bool ContainParam(AnimatorName parameter, AnimatorParameterType) const override {
    return floats.contains(parameter.Hash());
  }
  // Throws std::out_of_range for a parameter that was never set.
  float GetFloat(AnimatorName parameter) const override { return floats.at(parameter.Hash()); }
  void SetFloat(AnimatorName parameter, float value) override { floats[parameter.Hash()] = value; }
};

class AnimationExtensionTest : public testing::Test {
 protected:
  // Layer 1 starts in Idle without clips, so tests can also see what the helpers do when there is
  // nothing to measure.
  AnimationExtensionTest() {
    reload.length = 2;
    shot.length = 0.5f;
    animator.layers[1].current = {StringHash("Idle"), 3};
  }
  // Starts a transition but leaves the current state in place until Arrive. A null clip still
  // makes one entry, which then refers to no clip.
  void GoOverTo(const char* state, AnimationClip* clip) {
    animator.layers[1].next = {StringHash(state), 0.1f};
    animator.layers[1].nextClips = {{clip}};
  }
  void Arrive() {
    ScriptedAnimator::Layer& layer = animator.layers[1];
    // The new Layer is built completely before it is assigned, so reading from the layer that is
    // being replaced is fine.
    layer = {.current = layer.next, .next = {}, .currentClips = layer.nextClips, .nextClips = {}};
  }

  AnimationClip reload, shot;
  ScriptedAnimator& animator = SceneObject::Create("Weapon").AddComponent<ScriptedAnimator>();
};

}  // namespace

TEST_F(AnimationExtensionTest, FitsAStateIntoItsTime) {
  animator.StartRoutine(
      AnimationExtension::SetParameterAfterAnimationEngageEnumerator(&animator, "Reload", 1, "ReloadSpeed", 0.5f));
  FrameLoop::Run(0.2f);
  // Idle is not the awaited state, so nothing may be set yet.
  EXPECT_TRUE(animator.floats.empty());
  GoOverTo("Reload", &reload);
  FrameLoop::Step();
  // A clip of 2 s must fit into 0.5 s, hence speed 4. It is set while Reload is still the next
  // state.
  EXPECT_EQ(animator.GetFloat("ReloadSpeed"), 4);
}

TEST_F(AnimationExtensionTest, ActsOnceWhenAStatePlays) {
  LoggedLines log;
  std::vector<std::string> acts;
  // Starts a routine that notes the state's name and its clip's length when the action runs.
  const auto wait = [&](const char* state) {
    animator.StartRoutine(AnimationExtension::AfterAnimationEngage(
        &animator, state, 1, {kNoOwner, [&](const AnimatorStateInfo& info, const AnimationClip& clip) {
                                acts.push_back(Format("{0} {1}",
                                                      AnimationExtension::GetWeaponStateNameByHash(info.shortNameHash),
                                                      clip.length));
                              }}));
  };
  wait("Shot");
  wait("Bolt");
  GoOverTo("Shot", &shot);
  Arrive();
  FrameLoop::Run(0.1f);
  // Several frames ran in Shot, but the action ran once. The routine for Bolt is still waiting.
  EXPECT_EQ(acts, std::vector<std::string>{"Shot 0.5"});
  // In a state without a clip, the action does not run. The logged error names the state and its controller.
  animator.controller.SetName("Rifle");
  GoOverTo("Bolt", nullptr);
  FrameLoop::Step();
  EXPECT_EQ(acts.size(), 1u);
  EXPECT_EQ(log.Take(LogLevel::Error),
            std::vector<std::string>{"Engage action after clip start play error!! its most obviously state Bolt in "
                                     "controller Rifle contain missing AnimationClip ref"});
}

TEST_F(AnimationExtensionTest, MeasuresWhatALayerPlays) {
  using namespace AnimationExtension;
  const int kReload = StringHash("Reload"), kShot = StringHash("Shot");
  // Without a clip, the length is 0.01 instead of 0.
  EXPECT_EQ(GetCurrentSingleClipLenght(animator, 1), 0.01f);
  EXPECT_EQ(GetCurrentSingleClipCroppedByEventLenght(animator, 1, "OnHit"), 0.01f);

  GoOverTo("Shot", &shot);
  Arrive();
  EXPECT_EQ(GetWeaponAnimatorCurrentStateNameRuntime(animator, 1), "Shot");
  EXPECT_EQ(GetCurrentStateClipLenght(animator, 1, kShot), 0.5f);
  GoOverTo("Reload", &reload);
  // Once a transition to Reload has begun, Shot no longer counts as the current state here, though
  // the layer has not arrived. The variant for the current or next state finds both.
  EXPECT_EQ(GetCurrentStateClipLenght(animator, 1, kShot), 0.01f);
  EXPECT_EQ(GetCurrentStateClipLenght(animator, 1, kReload), 2);
  EXPECT_EQ(GetCurrentOrNextStateClipLenght(animator, 1, kShot), 0.5f);
  EXPECT_EQ(GetCurrentOrNextStateClipLenght(animator, 1, kReload), 2);
  EXPECT_EQ(GetNextSingleClipLenght(animator, 1), 2);

  // Without a matching event, the whole clip counts.
  EXPECT_EQ(GetAnimationClipLengthCroppedByEventTime(reload, "OnHit", false), 2);
  reload.events = {{0.1f, "OnStep"}, {0.3f, "OnHit"}, {0.5f, "OnHit"}};
  Arrive();
  // The first OnHit cuts the clip, and the later one at 0.5 is ignored. The part before it lasts
  // 0.3 s; passing false gives the rest, 2 - 0.3 = 1.7 s.
  EXPECT_EQ(GetCurrentSingleClipCroppedByEventLenght(animator, 1, "OnHit"), 0.3f);
  EXPECT_EQ(GetCurrentSingleClipCroppedByEventLenght(animator, 1, "OnHit", false), 1.7f);
}

TEST_F(AnimationExtensionTest, ParametersFollowTheirTarget) {
  animator.SetFloat("DeltaX", 1);
  FrameLoop::Step(0.1f);
  AnimationExtension::SetFloatEqualize(animator, "DeltaX", 5, 5);
  // The step covers the speed times the frame time of the distance: 1 + (5 - 1) * 5 * 0.1 = 3.
  EXPECT_FLOAT_EQ(animator.GetFloat("DeltaX"), 3);
  AnimationExtension::SetFloatEqualize(animator, "DeltaX", 5, 20);
  // Here that share is 20 * 0.1 = 2, which would overshoot to 9, so the value stops at the target.
  EXPECT_EQ(animator.GetFloat("DeltaX"), 5);

  float velocity = 0, last = 5;
  for (int i = 0; i < 20; ++i) {
    // The caller keeps the velocity between calls, so it must outlive the loop. The value may not
    // rise again on its way to 0.
    AnimationExtension::SetFloatDamp(animator, StringHash("DeltaX"), 0, 0.2f, velocity);
    EXPECT_LE(animator.GetFloat("DeltaX"), last);
    last = animator.GetFloat("DeltaX");
  }
  EXPECT_NEAR(last, 0, 0.01f);
}

TEST_F(AnimationExtensionTest, ADrumTurnsInItsPartOfTheShot) {
  SceneObject& drum = SceneObject::Create("Drum");
  AdvancedRotator& rotator = drum.AddComponent<AdvancedRotator>();
  const ClassInfo& type = rotator.Class();
  // Writes a field through the class description. The cast from void* checks nothing, so T must be
  // exactly the field's type; that is why the calls below spell out Ref, std::string and a float.
  const auto set = [&]<class T>(const char* name, const T& value) {
    *static_cast<T*>(type.FindField(name)->In(type.Instance(rotator))) = value;
  };
  set("animator", Ref<IAnimatorControllerMono>(&animator));
  set("activeLayer", 1);
  set("stateName", std::string("Shot"));
  set("anglePerTime", 90.0f);
  // The state plays on layer 1, which has no clips here. The 0.5 s in the expected angle is the
  // length of this clip on layer 0.
  animator.layers[0].currentClips = {{&shot}};
  // Resets the drum first, so the result is the turn of a single frame of 0.1 s.
  const auto turnAt = [&](float normalizedTime) {
    animator.layers[1].current = {StringHash("Shot"), normalizedTime};
    drum.SetLocalEulerAngles({});
    FrameLoop::Step(0.1f);
    return drum.LocalEulerAngles().z;
  };
  // The turn takes up the first 0.9 of the clip, so at 0.95 the drum rests.
  EXPECT_EQ(turnAt(0.95f), 0);
  // Whole loops are dropped, so 2.5 counts as 0.5. The 90 degrees are spread over 0.9 * 0.5 = 0.45
  // s, which makes 20 degrees in 0.1 s.
  EXPECT_NEAR(turnAt(2.5f), 90 / (0.9f * 0.5f) * 0.1f, 0.01f);
}

TEST(AnimationFrameListener, HearsWhenAClipPassesItsTime) {
  struct Lamp : Component {
    int flashes = 0;
    void Flash() { ++flashes; }
  };
  AnimationClip blink;
  blink.SetName("Blink");
  blink.length = 1;
  blink.events = {{0.5f, "OnHalf"}};
  SceneObject& tower = SceneObject::Create("Tower");
  Animation& animation = tower.AddComponent<Animation>();
  animation.clips = {&blink};
  Lamp &left = tower.AddComponent<Lamp>(), &right = tower.AddComponent<Lamp>();
  // The right lamp is added twice, but must flash once per play.
  for (Lamp* lamp : {&left, &right, &right}) {
    AnimationExtension::AddAnimationFrameListener(animation, lamp, &Lamp::Flash, "Blink", 0.5f);
  }
  EXPECT_THROW(AnimationExtension::AddAnimationFrameListener(animation, &left, &Lamp::Flash, "Glow", 0.5f),
               std::invalid_argument);

  int ends = 0;
  // Stops at 0.9 s to check that the end of the 1 s clip is not reported early, then passes it.
  // The exchange resets the count for the next play.
  const auto play = [&] {
    AnimationExtension::CrossFadeAnimation(animation, left, "Blink", {kNoOwner, [&] { ++ends; }});
    FrameLoop::Run(0.9f);
    EXPECT_EQ(ends, 0);
    FrameLoop::Run(0.2f);
    return std::exchange(ends, 0);
  };
  EXPECT_EQ(play(), 1);
  EXPECT_EQ(left.flashes, 1);
  EXPECT_EQ(right.flashes, 1);
  // Removal names the same lamp, method, clip and time as the registration. The right lamp's
  // listener stays.
  AnimationExtension::RemoveAnimationFrameListener(animation, &left, &Lamp::Flash, "Blink", 0.5f);
  EXPECT_EQ(play(), 1);
  EXPECT_EQ(left.flashes, 1);
  EXPECT_EQ(right.flashes, 2);
}
