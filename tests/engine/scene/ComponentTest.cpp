#include "engine/scene/Component.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

// Records its callbacks as "name.Callback", and passes each to `react`, with which a test can intervene.
struct Probe : Component {
  std::string name = "?";
  std::function<void(std::string_view callback)> react;

  void Note(const char* callback) {
    calls.push_back((name == "?" ? Owner().Name() : name) + "." + callback);
    if (react) react(callback);
  }
  void OnCreate() override { Note("Create"); }
  void OnEnable() override { Note("Enable"); }
  void OnStart() override { Note("Start"); }
  void OnPhysicsStep() override { Note("PhysicsStep"); }
  void OnFrame() override { Note("Frame"); }
  void OnLateFrame() override { Note("LateFrame"); }
  void OnDisable() override { Note("Disable"); }
  void OnDestroy() override { Note("Destroy"); }
  void OnQuit() override { Note("Quit"); }
};

std::vector<std::string> TakeCalls() {
  return std::exchange(calls, {});
}
using Calls = std::vector<std::string>;

}  // namespace

TEST(Component, CallbacksComeInTheirOrder) {
  SceneObject& object = SceneObject::Create("A");
  Probe& probe = object.AddComponent<Probe>();
  EXPECT_EQ(TakeCalls(), (Calls{"A.Create", "A.Enable"}));
  FrameLoop::Step(0.02f);
  EXPECT_EQ(TakeCalls(), (Calls{"A.Start", "A.PhysicsStep", "A.Frame", "A.LateFrame"}));
  object.SetActive(false);
  EXPECT_EQ(TakeCalls(), Calls{"A.Disable"});
  FrameLoop::Step();
  EXPECT_EQ(TakeCalls(), Calls{});
  probe.SetEnabled(false);
  object.SetActive(true);
  EXPECT_EQ(TakeCalls(), Calls{});
  probe.SetEnabled(true);
  EXPECT_EQ(TakeCalls(), Calls{"A.Enable"});

  const Ref<Probe> ref = &probe;
  SceneObject::Destroy(&object);
  EXPECT_EQ(ref->name, "?");
  FrameLoop::Step(0.001f);
  EXPECT_EQ(TakeCalls(), (Calls{"A.Frame", "A.LateFrame", "A.Disable", "A.Destroy"}));
  EXPECT_FALSE(ref);
}

TEST(Component, WakesAndSleepsWithItsParents) {
  SceneObject& parent = SceneObject::Create("P");
  parent.SetActive(false);
  SceneObject& first = SceneObject::Create("1", &parent);
  SceneObject& second = SceneObject::Create("2", &parent);
  first.AddComponent<Probe>();
  second.AddComponent<Probe>().SetEnabled(false);
  parent.AddComponent<Probe>();
  EXPECT_EQ(TakeCalls(), Calls{});
  parent.SetActive(true);
  EXPECT_EQ(TakeCalls(), (Calls{"P.Create", "P.Enable", "1.Create", "1.Enable", "2.Create"}));
  second.SetActive(false);
  parent.SetActive(false);
  EXPECT_EQ(TakeCalls(), (Calls{"P.Disable", "1.Disable"}));
  EXPECT_TRUE(first.IsActiveSelf());
  EXPECT_FALSE(first.IsActive());
  // OnDestroy is only called for components that have received OnCreate.
  SceneObject::Create("3", &parent).AddComponent<Probe>();
  SceneObject::DestroyNow(&parent);
  EXPECT_EQ(TakeCalls(), (Calls{"P.Destroy", "1.Destroy", "2.Destroy"}));
}

TEST(Component, CallbacksMayChangeTheWorldAroundThem) {
  SceneObject& parent = SceneObject::Create("P");
  std::vector<Ref<Probe>> probes;
  for (const char* name : {"1", "2", "3", "4"}) {
    probes.push_back(&SceneObject::Create(name, &parent).AddComponent<Probe>());
  }
  FrameLoop::Step(0.001f);
  parent.SetActive(false);
  TakeCalls();

  // The first probe removes itself, the second one removes the third, and both add another one.
  probes[0]->react = [&](std::string_view callback) {
    if (callback != "Enable") return;
    SceneObject& own = probes[0]->Owner();
    SceneObject::Create("5", &parent).AddComponent<Probe>();
    SceneObject::DestroyNow(&own);
  };
  probes[1]->react = [&](std::string_view callback) {
    if (callback == "Enable") SceneObject::DestroyNow(&probes[2]->Owner());
    if (callback == "Frame") SceneObject::Create("6", &parent).AddComponent<Probe>();
  };
  parent.SetActive(true);
  EXPECT_EQ(TakeCalls(),
            (Calls{"1.Enable", "5.Create", "5.Enable", "1.Disable", "1.Destroy", "2.Enable", "3.Destroy", "4.Enable"}));
  FrameLoop::Step(0.001f);
  // Components are called in the order in which they were enabled.
  EXPECT_EQ(TakeCalls(), (Calls{"5.Start", "5.Frame", "2.Frame", "6.Create", "6.Enable", "4.Frame", "6.Start",
                                "5.LateFrame", "2.LateFrame", "4.LateFrame", "6.LateFrame"}));
}

TEST(Component, AnErrorIsLoggedWithItsTypeAndTheFrameGoesOn) {
  Probe& broken = SceneObject::Create("A").AddComponent<Probe>();
  SceneObject::Create("B").AddComponent<Probe>();
  broken.react = [](std::string_view) { throw std::runtime_error("no way"); };
  std::vector<std::string> lines;
  Log::OnLine.Add(&broken, [&](const LogLine& line) {
    EXPECT_EQ(line.level, LogLevel::Exception);
    lines.push_back(line.text);
  });
  TakeCalls();
  FrameLoop::Step(0.001f);
  EXPECT_EQ(lines, (Calls{"[Probe.OnStart] no way", "[Probe.OnFrame] no way", "[Probe.OnLateFrame] no way"}));
  EXPECT_EQ(TakeCalls().back(), "B.LateFrame");
}

TEST(Component, MayRemoveItselfInItsLastCallbacks) {
  SceneObject& object = SceneObject::Create("A");
  Probe& probe = object.AddComponent<Probe>();
  probe.react = [&](std::string_view callback) {
    if (callback == "Disable") SceneObject::DestroyNow(&probe);
  };
  TakeCalls();
  SceneObject::DestroyNow(&probe);
  EXPECT_EQ(TakeCalls(), (Calls{"A.Disable", "A.Destroy"}));
  EXPECT_TRUE(object.Components().empty());
}

TEST(FrameLoop, RunsNoFrameWithinAFrame) {
  int frames = 0;
  SceneObject::Create("A").AddComponent<Probe>().react = [&](std::string_view callback) {
    if (callback != "Frame") return;
    ++frames;
    FrameLoop::Run(1);
    ADD_FAILURE();
  };
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(frames, 2);
}

TEST(Component, HearsOfTheEndWhereverItIsActive) {
  SceneObject::Create("A").AddComponent<Probe>();
  SceneObject& sleeping = SceneObject::Create("B");
  sleeping.AddComponent<Probe>();
  sleeping.SetActive(false);
  SceneObject& kept = SceneObject::Create("C");
  SceneObject::KeepAcrossScenes(kept);
  kept.AddComponent<Probe>();
  TakeCalls();
  FrameLoop::Quit();
  EXPECT_TRUE(FrameLoop::IsQuitting());
  EXPECT_EQ(TakeCalls(), (Calls{"A.Quit", "C.Quit"}));
  FrameLoop::Shutdown();
  EXPECT_EQ(TakeCalls(), (Calls{"A.Disable", "A.Destroy", "B.Destroy", "C.Disable", "C.Destroy"}));
}
