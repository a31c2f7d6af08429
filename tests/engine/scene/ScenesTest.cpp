/*
 * Exercises scene loading, the frame loop and component callbacks by recording what happens, in
 * order, in one shared list of strings. Components and event handlers append to that list, and a
 * test empties it before the step it wants to observe, then compares the whole sequence. Loads
 * asked for outside a callback take effect at once, while loads asked for inside one wait until it
 * is over. FrameLoop calls stand in for the running game, so starts, routines and asynchronous
 * loads move only when a test steps them.
 */
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"

using namespace engine;

namespace {

// Shared by the tests here, so a test that compares it must first discard what its own setup
// added.
std::vector<std::string> sceneCalls;

struct Guest : Component {
  void OnCreate() override { sceneCalls.push_back(Owner().Name() + " created"); }
  void OnStart() override { sceneCalls.push_back(Owner().Name() + " started"); }
  // Owner() is still usable here, which is how the name gets into the list. The object made below
  // never shows up there, as no expected sequence contains "Ghost created".
  void OnDestroy() override {
    sceneCalls.push_back(Owner().Name() + " destroyed");
    // Created while the scene is being destroyed, so it is never activated.
    SceneObject::Create("Ghost").AddComponent<Guest>();
  }
};

// Returns the list and leaves it empty, so each comparison sees only the calls since the previous
// one.
std::vector<std::string> TakeSceneCalls() {
  return std::exchange(sceneCalls, {});
}
using Calls = std::vector<std::string>;

void DefineMenu() {
  Scenes::Define("Menu", [] {
    SceneObject& window = SceneObject::Create("Window");
    window.AddComponent<Guest>();
    SceneObject::Create("Hidden").SetActive(false);
    // Objects that are kept across scenes are active immediately, even while the scene is not.
    SceneObject& manager = SceneObject::Create("Manager");
    // Must come before AddComponent: the manager is then already active, so "Manager created" is
    // recorded before "built". Window's component has to wait until the builder has returned.
    SceneObject::KeepAcrossScenes(manager);
    manager.AddComponent<Guest>();
    sceneCalls.push_back("built");
  });
}

}  // namespace

TEST(Scenes, LoadingReplacesWhatIsNotKept) {
  DefineMenu();
  Guest& old = SceneObject::Create("Old").AddComponent<Guest>();
  Guest& kept = SceneObject::Create("Kept").AddComponent<Guest>();
  SceneObject::KeepAcrossScenes(kept.Owner());
  Scenes::OnUnloaded.Add(&kept, [](const Scene& scene) { sceneCalls.push_back("unloaded " + scene.name); });
  Scenes::OnLoaded.Add(&kept, [](const Scene& scene) { sceneCalls.push_back("loaded " + scene.name); });
  // A Ref turns false when its target is destroyed, whereas the plain reference `old` must not be
  // touched after the load.
  const Ref<Guest> ref = &old;
  TakeSceneCalls();

  Scenes::Load("Menu");
  // The starting scene has no name, hence "unloaded " with nothing after it. Old goes first, then
  // the builder runs, then the scene's own objects are activated, and OnLoaded comes last.
  EXPECT_EQ(TakeSceneCalls(),
            (Calls{"Old destroyed", "unloaded ", "Manager created", "built", "Window created", "loaded Menu"}));
  EXPECT_FALSE(ref);
  const Scene menu = Scenes::Active();
  // Window and Hidden. Manager was made by the same builder but is kept across scenes, so it is
  // not counted among the scene's roots.
  EXPECT_EQ(menu.RootObjects().size(), 2u);
  EXPECT_EQ(Scenes::FindComponent<Guest>()->Owner().Name(), "Window");
  EXPECT_EQ(Scenes::FindObject("Hidden"), nullptr);
  EXPECT_EQ(Scenes::FindObject("Kept"), &kept.Owner());
  FrameLoop::Step();
  // OnStart waits for the first frame. Kept has not started earlier because no frame ran between
  // its creation and the load.
  EXPECT_EQ(TakeSceneCalls(), (Calls{"Kept started", "Manager started", "Window started"}));

  Scenes::Load("VYR_Any_Map");
  EXPECT_EQ(Scenes::Active().name, "VYR_Any_Map");
  // A Scene is a handle that outlives its scene: it reports itself invalid and lists no objects.
  EXPECT_FALSE(menu.IsValid());
  EXPECT_TRUE(menu.RootObjects().empty());
}

TEST(Scenes, AnAsynchronousLoadWaitsForItsActivation) {
  DefineMenu();
  Guest& kept = SceneObject::Create("Kept").AddComponent<Guest>();
  SceneObject::KeepAcrossScenes(kept.Owner());
  TakeSceneCalls();
  SceneLoad& load = Scenes::LoadAsync("Menu");
  load.AllowActivation(false);
  EXPECT_EQ(load.Progress(), 0);
  // The routine belongs to a kept object, so the load it waits for does not end it by destroying
  // its owner.
  const RoutineHandle waiting = kept.StartRoutine([&]() -> Routine { co_await load; });
  FrameLoop::Run(1);
  // Progress stops at 0.9 while activation is withheld. The builder has not run either, since only
  // "Kept started" was recorded.
  EXPECT_EQ(load.Progress(), 0.9f);
  EXPECT_EQ(TakeSceneCalls(), Calls{"Kept started"});
  load.AllowActivation(true);
  FrameLoop::Step();
  EXPECT_TRUE(load.IsDone());
  EXPECT_FALSE(waiting.IsRunning());
  EXPECT_EQ(TakeSceneCalls(),
            (Calls{"Manager created", "built", "Window created", "Manager started", "Window started"}));

  SceneLoad& overtaken = Scenes::LoadAsync("Battle");
  // An immediate load overtakes the pending one, which counts as done so that nobody waits for it
  // forever. Battle must not appear in later frames either.
  Scenes::Load("Menu");
  EXPECT_TRUE(overtaken.IsDone());
  FrameLoop::Run(1);
  EXPECT_EQ(Scenes::Active().name, "Menu");
}

TEST(FrameLoop, OnlyRealClocksMoveWhilePaused) {
  Time::UseManualClock();
  FrameLoop::Step();
  const int frame = Time::FrameCount();
  const float now = Time::Now();
  FrameLoop::SetPaused(true);
  // With the manual clock an hour passes without the test waiting for it. The frame count and
  // Now() stand still, and only the real clock advances.
  FrameLoop::Run(3600, 1);
  EXPECT_EQ(Time::FrameCount(), frame);
  EXPECT_EQ(Time::Now(), now);
  EXPECT_GE(Time::RealSinceStart(), 3600);
  FrameLoop::SetPaused(false);
  // The condition never holds, so RunUntil gives up after 0.5 seconds of game time and returns
  // false.
  EXPECT_FALSE(FrameLoop::RunUntil([] { return false; }, 0.5f));
  EXPECT_NEAR(Time::Now() - now, 0.5f, 1e-4f);
}

TEST(FrameLoop, GivesOtherThreadsTimeToFinish) {
  bool isDone = false;
  TaskQueue::RunInBackground([] { std::this_thread::sleep_for(std::chrono::milliseconds(50)); },
                             {kNoOwner, [&] { isDone = true; }});
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return isDone; }));
}

TEST(Scenes, ACallbackMayLoadTheNextOne) {
  Scenes::Define("First", [] { Scenes::Load("Second"); });
  SceneLoad& load = Scenes::LoadAsync("First");
  // The load may be gone once it has finished, so it is watched through a Ref instead of the
  // reference.
  const Ref<SceneLoad> first = &load;
  FrameLoop::Run(1);
  EXPECT_TRUE(!first || first->IsDone());
  EXPECT_EQ(Scenes::Active().name, "Second");
}

namespace {

// A component whose callbacks call functions of the test.
struct Meddler : Component {
  std::function<void()> onFrame, onDisable, onDestroy, onMoved;
  void OnFrame() override { Do(onFrame); }
  void OnDisable() override { Do(onDisable); }
  void OnDestroy() override { Do(onDestroy); }
  void OnMoved() override { Do(onMoved); }
  static void Do(std::function<void()>& deed) {
    // Emptied before the call, so each deed runs once, even if it triggers the same callback
    // again.
    if (deed) std::exchange(deed, nullptr)();
  }
  static Meddler& Make() { return SceneObject::Create("Meddler").AddComponent<Meddler>(); }
};

}  // namespace

TEST(Scenes, WhatACallbackAsksForLoadsBetweenFramesAndTheLastWins) {
  Scenes::OnLoaded.Add([](const Scene& scene) { sceneCalls.push_back(scene.name); });
  const Ref<Meddler> asker = &Meddler::Make();
  asker->onFrame = [&] {
    Scenes::Load("Shop");
    Scenes::Load("Battle");
    // Proves that Load inside a callback only leaves a request: the asker still exists after both
    // calls. Battle replaces Shop, which is never loaded.
    sceneCalls.push_back(asker ? "still here" : "gone");
  };
  FrameLoop::Step();
  EXPECT_EQ(TakeSceneCalls(), (Calls{"still here", "Battle"}));

  // The request comes while Lobby's load is destroying the old scene. Lobby is still completed
  // first, then Error is loaded, all within the one Load call.
  for (const auto when : {&Meddler::onDisable, &Meddler::onDestroy}) {
    Meddler::Make().*when = [] { Scenes::Load("Error"); };
    Scenes::Load("Lobby");
    EXPECT_EQ(TakeSceneCalls(), (Calls{"Lobby", "Error"}));
  }

  Scenes::Define("Lobby", [] { SceneObject::Create("Window"); });
  // The handler captures `once` by reference and reads it only when it fires, after the
  // initialisation is over. It removes itself first, or unloading Lobby would make it ask for
  // Error again.
  const Subscription once = Scenes::OnUnloaded.Add({kNoOwner, [&](const Scene&) {
                                                      Scenes::OnUnloaded.Remove(once);
                                                      Scenes::Load("Error");
                                                    }});
  Scenes::Load("Lobby");
  EXPECT_EQ(Scenes::Active().name, "Error");
  EXPECT_FALSE(Scenes::FindObject("Window"));
}

TEST(Scenes, WhatIsDestroyedStaysSo) {
  Meddler& meddler = Meddler::Make();
  // Tries to revive the component in the middle of its own destruction, which must have no effect.
  meddler.onDisable = [&] { meddler.SetEnabled(true); };
  SceneObject::DestroyNow(&meddler);
  EXPECT_FALSE(meddler.IsActiveAndEnabled());
  EXPECT_FALSE(Ref(&meddler));  // null, although this first Ref was only made after the destruction
  FrameLoop::Run(0.1f);
}

TEST(Scenes, AMoveMayAddComponents) {
  Meddler& meddler = Meddler::Make();
  meddler.Owner().AddComponent<Meddler>();
  meddler.onMoved = [&] {
    // Grows the component list while the move is being reported to that same list. The two present
    // before plus these nine make 11.
    for (int i = 0; i < 9; ++i) meddler.Owner().AddComponent<Meddler>();
  };
  meddler.Owner().Position();
  meddler.Owner().SetPosition({1, 0, 0});
  EXPECT_EQ(meddler.Owner().Components().size(), 11u);
}

TEST(Scenes, CrowdsOfObjectsAndRoutinesEndInOneFrame) {
  constexpr int kCrowd = 40'000;
  int ended = 0;
  for (int i = 0; i < kCrowd; ++i) {
    Meddler& meddler = Meddler::Make();
    meddler.StartRoutine([&]() -> Routine {
      co_await Routine();
      co_await NextFrame();
      ++ended;
    });
    // Destroys every second object, yet Destroy takes effect late enough for its routine to finish
    // in the same frame. All 40,000 routines end and 20,000 objects remain.
    if (i % 2) SceneObject::Destroy(&meddler.Owner());
  }
  FrameLoop::Step();
  EXPECT_EQ(ended, kCrowd);
  EXPECT_EQ(Scenes::Active().RootObjects().size(), kCrowd / 2u);
  Scenes::Load("Empty");
  EXPECT_EQ(Scenes::Active().RootObjects().size(), 0u);
}
