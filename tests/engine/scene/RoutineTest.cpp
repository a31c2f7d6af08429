#include "engine/scene/Routine.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

std::string steps;

// Records when the local variables of a coroutine are destroyed.
struct Local {
  ~Local() { steps += '~'; }
};

struct Actor : Component {
  Routine Count(int from) {
    const Local local;
    for (int i = from;; ++i) {
      steps += std::to_string(i);
      co_await NextFrame();
    }
  }
  Routine Once(char letter) {
    steps += letter;
    co_await NextFrame();
    steps += letter;
  }
  Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("lost");
  }
  void OnLateFrame() override { steps += 'L'; }
};

Actor& NewActor(const char* name = "Actor") {
  steps.clear();
  return SceneObject::Create(name).AddComponent<Actor>();
}

std::string Take() {
  return std::exchange(steps, {});
}

}  // namespace

TEST(Routine, WaitsForWhatItSays) {
  Time::UseManualClock();
  bool isOpen = false;
  // Runs each kind of wait twice with the same object.
  const auto twice = [](auto wait) {
    return [wait](Actor& actor) {
      actor.StartRoutine([wait]() -> Routine {
        co_await wait;
        steps += 'a';
        co_await wait;
        steps += 'b';
      });
    };
  };
  const struct {
    std::function<void(Actor&)> start;
    // The events in six frames of 0.1 s with five physics steps each. L: OnLateFrame was called; a, b: the first or the
    // second wait has ended.
    std::string expected;
  } cases[] = {
      {twice(NextFrame()), "aLbLLLLL"},
      {twice(WaitSeconds(0.2f)), "LaLLbLLL"},
      {twice(WaitRealSeconds(0.3f)), "LLaLLLbL"},
      {twice(EndOfFrame()), "LaLbLLLL"},
      {twice(NextPhysicsStep()), "abLLLLLL"},
      {twice(WaitUntil([&] { return isOpen; })), "LLabLLLL"},
      {twice(WaitWhile([&] { return !isOpen; })), "LLabLLLL"},
  };
  for (const auto& c : cases) {
    isOpen = false;
    Actor& actor = NewActor();
    c.start(actor);
    for (int frame = 0; frame < 6; ++frame) {
      isOpen = frame >= 2;
      FrameLoop::Step(0.1f);
    }
    EXPECT_EQ(Take(), c.expected);
    SceneObject::DestroyNow(&actor.Owner());
  }
}

TEST(Routine, GameTimeWaitsStandStillAtTimeScaleZero) {
  Time::UseManualClock();
  Actor& actor = NewActor();
  Time::SetScale(0);
  const RoutineHandle scaled = actor.StartRoutine([]() -> Routine { co_await WaitSeconds(0.1f); });
  const RoutineHandle real = actor.StartRoutine([]() -> Routine { co_await WaitRealSeconds(0.1f); });
  FrameLoop::Run(1);
  EXPECT_TRUE(scaled.IsRunning());
  EXPECT_FALSE(real.IsRunning());
}

TEST(Routine, EndsWithItsObjectButNotWithItsComponentsRest) {
  Actor& actor = NewActor();
  const RoutineHandle routine = actor.StartRoutine(actor.Count(1));
  EXPECT_EQ(Take(), "1");
  actor.SetEnabled(false);
  FrameLoop::Step();
  EXPECT_EQ(Take(), "2");
  actor.Owner().SetActive(false);
  EXPECT_EQ(Take(), "~");
  EXPECT_FALSE(routine.IsRunning());
  // An inactive object cannot start coroutines.
  EXPECT_FALSE(actor.StartRoutine(actor.Count(1)).IsRunning());
  EXPECT_EQ(Take(), "");
}

TEST(Routine, StopsFromInsideAnything) {
  Actor& actor = NewActor();
  RoutineHandle itself;
  itself = actor.StartRoutine([&]() -> Routine {
    const Local local;
    co_await NextFrame();
    actor.StopRoutine(itself);
    steps += 's';
    co_await NextFrame();
    steps += '!';
  });
  // This coroutine destroys its own component, and the previous one.
  Actor& other = SceneObject::Create("Other").AddComponent<Actor>();
  other.StartRoutine(other.Count(1));
  other.StartRoutine([&]() -> Routine {
    co_await NextFrame();
    SceneObject::DestroyNow(&other);
    steps += 'd';
    co_await NextFrame();
    steps += '!';
  });
  // The condition deactivates the object.
  Actor& third = SceneObject::Create("Third").AddComponent<Actor>();
  third.StartRoutine([&]() -> Routine {
    co_await WaitWhile([&, frame = Time::FrameCount()] {
      if (Time::FrameCount() > frame) third.Owner().SetActive(false);
      return Time::FrameCount() == frame;
    });
    steps += '!';
  });
  EXPECT_EQ(Take(), "1");
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(Take(), "s~2~dLL");
}

TEST(Routine, WaitsForOthers) {
  Actor& actor = NewActor();
  actor.StartRoutine([&]() -> Routine {
    co_await actor.Once('a');
    const RoutineHandle started = actor.StartRoutine(actor.Once('b'));
    co_await started;
    steps += 'c';
    try {
      co_await actor.Fail();
    } catch (const std::exception& error) {
      steps += error.what();
    }
    // Awaiting a coroutine that ends at once takes no frame and no stack space.
    const auto nothing = []() -> Routine { co_return; };
    for (int i = 0; i < 100'000; ++i) co_await nothing();
    steps += '.';
  });
  EXPECT_EQ(Take(), "a");
  FrameLoop::Step();
  EXPECT_EQ(Take(), "abL");
  FrameLoop::Step();
  EXPECT_EQ(Take(), "bcL");
  FrameLoop::Step();
  EXPECT_EQ(Take(), "lost.L");
}

TEST(Routine, GoesOnWhereItStoodOnAnotherComponentOrByHand) {
  Actor& first = NewActor("First");
  Actor& second = SceneObject::Create("Second").AddComponent<Actor>();
  // A lambda instead of a method, so that the coroutine outlives both components.
  Routine kept = [](int left) -> Routine {
    const Local local;
    for (; left > 0; --left) {
      steps += std::to_string(left);
      co_await WaitSeconds(1000);
    }
  }(4);
  first.StartRoutine(kept);
  first.Owner().SetActive(false);
  second.StartRoutine(kept);
  SceneObject::DestroyNow(&second);
  EXPECT_EQ(Take(), "43");
  while (kept.Step()) {
  }
  EXPECT_EQ(Take(), "21~");
  EXPECT_TRUE(kept.IsDone());
}

TEST(Routine, NeverResumesWithoutTheObjectWhoseMethodItIs) {
  Actor& driver = NewActor("Driver");
  Actor& guest = SceneObject::Create("Guest").AddComponent<Actor>();
  driver.StartRoutine([&]() -> Routine {
    co_await guest.Count(1);
    steps += 'e';
  });
  const Routine kept = guest.Count(5);
  guest.StartRoutine(kept);
  SceneObject::DestroyNow(&guest.Owner());
  EXPECT_EQ(Take(), "15");
  EXPECT_FALSE(kept.Step());
  FrameLoop::Step();
  EXPECT_EQ(Take(), "~~eL");
}

TEST(Routine, AnErrorEndsItAndIsLogged) {
  Actor& actor = NewActor();
  std::string logged;
  Log::OnLine.Add(&actor, [&](const LogLine& line) { logged += line.text; });
  const RoutineHandle routine = actor.StartRoutine(actor.Fail());
  FrameLoop::Step();
  EXPECT_FALSE(routine.IsRunning());
  EXPECT_EQ(logged, "[Actor] lost");
  const Routine stepped = actor.Fail();
  EXPECT_TRUE(stepped.Step());
  EXPECT_THROW(stepped.Step(), std::runtime_error);
}

TEST(Routine, AwaitsWhateverIsDoneSomeTime) {
  struct Download {
    std::shared_ptr<int> left = std::make_shared<int>(2);
    bool IsDone() { return --*left == 0; }
  };
  NewActor().StartRoutine([]() -> Routine {
    co_await Download();
    steps += 'd';
  });
  FrameLoop::Step();
  EXPECT_EQ(Take(), "dL");
}

TEST(Ref, UsingWhatIsGoneEndsTheCallbackAlone) {
  Actor& actor = NewActor();
  const Ref<Actor> gone = &SceneObject::Create("Gone").AddComponent<Actor>();
  std::string logged;
  Log::OnLine.Add(&actor, [&](const LogLine& line) { logged += line.text; });
  actor.StartRoutine([&]() -> Routine {
    SceneObject::DestroyNow(&gone->Owner());
    gone->OnLateFrame();
    steps += 'x';
    co_return;
  });
  FrameLoop::Step();
  EXPECT_EQ(Take(), "L");
  EXPECT_EQ(logged, "[Actor] There is no Actor here, or no longer");
}
