#include <benchmark/benchmark.h>

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

struct Still : Component {};

struct Turning : Component {
  void OnFrame() override { Owner().SetLocalEulerAngles({0, angle += Time::Delta() * 90, 0}); }
  float angle = 0;
};

struct Counting : Component {
  void OnFrame() override { ++frames; }
  int frames = 0;
};

// Fills the scene with a thousand groups of ten objects. Two objects of each group have a frame callback.
template <class Busy>
void Fill() {
  FrameLoop::Shutdown();
  for (int i = 0; i < 1000; ++i) {
    SceneObject& group = SceneObject::Create("Group");
    group.AddComponent<Busy>();
    for (int k = 1; k < 10; ++k) {
      SceneObject& object = SceneObject::Create("Object", &group);
      object.SetLocalPosition({static_cast<float>(k), 0, 0});
      if (k == 1) {
        object.AddComponent<Busy>();
      } else {
        object.AddComponent<Still>();
      }
    }
  }
  FrameLoop::Step();
}

void StepTenThousandObjects(benchmark::State& state) {
  Fill<Counting>();
  for (auto _ : state) FrameLoop::Step();
}
BENCHMARK(StepTenThousandObjects)->Unit(benchmark::kMicrosecond);

// Measures turning a thousand groups of objects, and computing the new world transform of every object, as drawing
// does.
void MoveTenThousandObjects(benchmark::State& state) {
  Fill<Turning>();
  const std::vector<SceneObject*> groups = Scenes::Active().RootObjects();
  for (auto _ : state) {
    FrameLoop::Step();
    for (const SceneObject* group : groups) {
      for (const SceneObject& child : group->Children()) benchmark::DoNotOptimize(child.LocalToWorld());
    }
  }
}
BENCHMARK(MoveTenThousandObjects)->Unit(benchmark::kMicrosecond);

void FindComponentsAmongTenThousandObjects(benchmark::State& state) {
  Fill<Counting>();
  for (auto _ : state) {
    for (const SceneObject* group : Scenes::Active().RootObjects()) {
      benchmark::DoNotOptimize(group->GetComponentsInChildren<Counting>());
    }
  }
}
BENCHMARK(FindComponentsAmongTenThousandObjects)->Unit(benchmark::kMicrosecond);

// Clones and destroys an object tree like the row of a list: ten objects with a component each.
void CloneAndDestroyARow(benchmark::State& state) {
  Fill<Counting>();
  const SceneObject& source = *Scenes::Active().RootObjects().front();
  for (auto _ : state) {
    SceneObject::DestroyNow(&SceneObject::Clone(source));
    if (state.iterations() % 100 == 0) FrameLoop::Step();
  }
}
BENCHMARK(CloneAndDestroyARow)->Unit(benchmark::kMicrosecond);

void ThousandRoutinesWait(benchmark::State& state) {
  FrameLoop::Shutdown();
  Component& owner = SceneObject::Create("Owner").AddComponent<Still>();
  for (int i = 0; i < 1000; ++i) {
    owner.StartRoutine([]() -> Routine {
      while (true) co_await WaitSeconds(1);
    });
  }
  for (auto _ : state) FrameLoop::Step();
}
BENCHMARK(ThousandRoutinesWait)->Unit(benchmark::kMicrosecond);

}  // namespace
