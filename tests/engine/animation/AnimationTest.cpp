/*
 * Tests clips on a small gate whose door moves between the heights 0 and 4, so that a height tells
 * which clips play, how far they are and how they are mixed. Clips are queued on the Animation,
 * the frame loop is run by hand with chosen steps, and the door's local height is read back. Clip
 * events end up in a listener's list.
 */
#include "engine/animation/Animation.h"

#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace {

struct Listener : Component {
  std::vector<std::string> told;
  void OnStep() { told.push_back("step"); }
  void OnSound(const std::string& name) { told.push_back(name); }
  static void Describe(ClassBuilder<Listener>& is);
};
ENGINE_DESCRIBE(Listener) {
  is.Methods<&Listener::OnStep, &Listener::OnSound>();
}

// Moves the door from one height to another within a second.
AnimationClip MakeClip(const char* name, float from, float to) {
  AnimationClip clip;
  clip.SetName(name);
  clip.length = 1;
  // The three curves are x, y and z, and only y has keys. The path is relative to the object with
  // the Animation.
  clip.tracks = {{"Door", AnimatedProperty::Position, {}, Curve::Linear(0, from, 1, to), {}}};
  return clip;
}

// The order of the members matters: the door and the animation need the gate. The animation gets
// pointers to the clips, so a test can still change open and shut after the setup.
struct AnimationTest : testing::Test {
  AnimationClip open = MakeClip("Open", 0, 4), shut = MakeClip("Shut", 4, 0);
  SceneObject& gate = SceneObject::Create("Gate");
  SceneObject& door = SceneObject::Create("Door", &gate);
  Animation& animation = gate.AddComponent<Animation>();
  AnimationTest() { animation.clips = {&open, &shut}; }
};

}  // namespace

TEST_F(AnimationTest, PlaysOneClipAfterTheOther) {
  const Ref<AnimationState> first = animation.CrossFadeQueued("Open", 0), second = animation.CrossFadeQueued("Shut", 0);
  FrameLoop::Run(0.5f, 0.25f);
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 2);
  FrameLoop::Run(0.5f, 0.25f);
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 4);
  // The reference turns empty once the clip has ended and the next one has taken over.
  EXPECT_FALSE(first);
  FrameLoop::Run(0.75f, 0.25f);
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 1);
  EXPECT_TRUE(second);
  FrameLoop::Run(0.25f, 0.25f);
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 0);
  EXPECT_FALSE(second);
  EXPECT_EQ(animation.CrossFadeQueued("Lock"), nullptr);
}

TEST_F(AnimationTest, GoesOverFromOneClipToTheNext) {
  open.isLooping = true;
  const Ref<AnimationState> first = animation.CrossFadeQueued("Open");
  FrameLoop::Run(2.25f, 0.25f);
  // After 2.25 rounds the loop is a quarter through, and a quarter of 4 is 1.
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 1);
  animation.CrossFadeQueued("Shut", 0.5f, Animation::QueueMode::PlayNow);
  FrameLoop::Step(0.25f);
  // Half of the fade is over. The first clip puts the door at 2, and the second one at 3.
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 2.5f);
  EXPECT_TRUE(first);
  FrameLoop::Step(0.25f);
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 2);
  EXPECT_FALSE(first);
}

TEST_F(AnimationTest, ClipsCallMethodsByName) {
  Listener& listener = gate.AddComponent<Listener>();
  open.isLooping = true;
  // The event at 1 lies on the end of the loop and must come before the event at 0 of the next
  // round. No method is called OnNothing, so that event must pass without disturbing the others.
  open.events = {{0, "OnSound", 0, "creak"}, {0.5f, "OnStep"}, {0.7f, "OnNothing"}, {1, "OnSound", 0, "bang"}};
  animation.CrossFadeQueued("Open");
  const auto run = [&](float seconds) {
    FrameLoop::Run(seconds, 0.1f);
    return std::exchange(listener.told, {});
  };
  using Told = std::vector<std::string>;
  EXPECT_EQ(run(0.45f), Told{"creak"});
  EXPECT_EQ(run(0.3f), Told{"step"});
  EXPECT_EQ(run(0.4f), (Told{"bang", "creak"}));
  // An inactive object tells nothing, however much time passes.
  gate.SetActive(false);
  EXPECT_EQ(run(2), Told());
}

TEST_F(AnimationTest, HoldsAPose) {
  animation.CrossFadeQueued("Shut", 0);
  animation.Hold("Open", 0.25f);
  FrameLoop::Run(1);
  // Held at a quarter of Open, the door stays at 1 for the whole second, and the clip started
  // before no longer moves it.
  EXPECT_FLOAT_EQ(door.LocalPosition().y, 1);
}

TEST_F(AnimationTest, AFadeIsTheSameAtAnyFrameRate) {
  AnimationClip wave = MakeClip("Wave", 8, 8);
  // With its path changed, Open no longer moves the door, so the fade to Wave starts from the
  // door's own height of 0. Halfway to 8 is 4. Mixing with the height of the previous frame
  // instead would give another result for each frame rate.
  open.tracks[0].path = "Lamp";
  animation.clips.push_back(&wave);
  for (const float frame : {0.25f, 0.01f}) {
    door.SetLocalPosition({});
    animation.CrossFadeQueued("Open");
    FrameLoop::Step(frame);
    animation.CrossFadeQueued("Wave", 1, Animation::QueueMode::PlayNow);
    FrameLoop::Run(0.5f, frame);
    EXPECT_NEAR(door.LocalPosition().y, 4, 1e-3f) << frame;
    FrameLoop::Run(1, frame);
    EXPECT_FLOAT_EQ(door.LocalPosition().y, 8);
  }
}
