// What a frame costs on the map with ten fighters on patrol: without a picture, and drawn at the lowest quality.

#include "samples/walk/Walk.h"

#include <benchmark/benchmark.h>

#include <ctime>

#include "benchmarks/Allocations.h"
#include "engine/device/App.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/maps/MapPlaces.h"
#include "samples/walk/Walker.h"

using namespace engine;

static void BeginWalk() {
  samples::BeginWalkWithScene("Harbor");
  Scenes::Load("Harbor");
  FrameLoop::Run(60);  // until every list has grown to its size
}

static void Headless(benchmark::State& state) {
  BeginWalk();
  int64_t made = 0;
  for (auto _ : state) {
    const int64_t before = allocations;
    FrameLoop::Step();
    made += allocations - before;
  }
  state.counters["allocations"] = made;
  state.counters["MB"] = App::Memory().resident / 1e6;
  if (made > 0) state.SkipWithError("a frame at rest has allocated");
  FrameLoop::Shutdown();
}
BENCHMARK(Headless)->Iterations(7200)->Unit(benchmark::kMillisecond);

static double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

static void DrawFrames(benchmark::State& state) {
  Renderer::SetQuality(0);
  if (!Renderer::Open({.width = 1280, .height = 720, .isOffscreen = true})) {
    return state.SkipWithError("no graphics driver");
  }
  FrameLoop::Run(0.1f);
  Renderer::Capture();
  const double before = ThreadMilliseconds();
  for (auto _ : state) {
    FrameLoop::Step();
    Renderer::Capture();  // waits for the picture, as showing it does
  }
  // What more cores do not shorten.
  state.counters["main_ms"] = (ThreadMilliseconds() - before) / state.iterations();
  state.counters["triangles"] = Renderer::LastFrame().triangles;
  state.counters["calls"] = Renderer::LastFrame().drawCalls;
  FrameLoop::Shutdown();
  Renderer::Close();
}

// From one of the map's views.
static void Drawn(benchmark::State& state) {
  BeginWalk();
  const MapView& view = MapPlaces::Of("Harbor")->Views.at(state.range(0));
  samples::Walker& walker = *Scenes::FindComponent<samples::Walker>();
  walker.Owner().SetPosition(view.Eye - Vec3::Up() * 1.65f);
  walker.Look(view.Heading, view.Pitch);
  DrawFrames(state);
}
BENCHMARK(Drawn)->DenseRange(0, 9)->Iterations(60)->UseRealTime()->MeasureProcessCPUTime()->Unit(
    benchmark::kMillisecond);

// From the start, firing into a cloud of smoke that stands so many metres ahead.
static void FiringIntoSmoke(benchmark::State& state) {
  BeginWalk();
  SceneObject& smoke = *Templates::Instantiate("Effects/Smoke");
  smoke.SetPosition(Scenes::FindComponent<samples::Walker>()->Owner().TransformPoint(Vec3::Forward() * state.range(0)));
  smoke.GetComponent<SmokeParticleEffect>()->Play({});
  FrameLoop::Run(4);
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Run(1);
  DrawFrames(state);
  Devices::SimulateMouseButton(MouseButton::Left, false);
}
BENCHMARK(FiringIntoSmoke)
    ->Arg(1)
    ->Arg(7)
    ->Arg(500)
    ->Iterations(60)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);
