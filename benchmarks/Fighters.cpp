// The cost of fighters without drawing: loading, animating and skinning them.

#include <benchmark/benchmark.h>

#include "benchmarks/Allocations.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipReader.h"
#include "engine/model/ModelReader.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/FrameLoop.h"
#include "tools/viewer/Puppet.h"

using namespace engine;

namespace {

// Runs one frame. Each fighter blends between two gaits and two directions, aims, and is sometimes hit. Half of them
// shoot; the others only hold their weapons.
void Step(const std::vector<Puppet*>& fighters, int frame) {
  for (int i = 0; i < std::ssize(fighters); ++i) {
    // The heading turns one degree a frame, and neighbours are 37 degrees apart, so the ten
    // fighters never share a direction.
    const Vec3 way = Quat::Euler(0, static_cast<float>(frame + 37 * i), 0) * Vec3::Forward();
    fighters[i]->motion = {.velocity = way * 4.5f, .isCrouching = (frame / 90 + i) % 4 == 0, .pitch = 20};
    // Fighter 0 shoots in frames 0, 8 and 16, fighter 2 in frames 6, 14 and 22. Adding `i` spreads
    // the shots and hits over the frames instead of piling them into one.
    if (i % 2 == 0 && (frame + i) % 8 == 0) fighters[i]->Shoot();
    if ((frame + i) % 20 == 0) fighters[i]->Hit();
  }
  FrameLoop::Step();
}

// Headings and crouching both repeat after 360 frames, so the 400 frames run here take each
// fighter through a full cycle before anything is timed.
std::vector<Puppet*> TenFighters() {
  std::vector<Puppet*> fighters;
  for (int i = 0; i < 10; ++i) fighters.emplace_back(Puppet::Create(i % 2 ? "Ranger" : "Raider"))->Hold("MG_Badger");
  for (int frame = 0; frame < 400; ++frame) Step(fighters, frame);
  return fighters;
}

}  // namespace

static void AnimateTenFighters(benchmark::State& state) {
  const std::vector<Puppet*> fighters = TenFighters();
  // Read after the warm-up, so that loading the fighters is not counted. `kAvgIterations` later
  // divides the difference by the number of frames.
  const int64_t before = allocations;
  int frame = 0;
  for (auto _ : state) Step(fighters, frame++);
  const auto during = static_cast<double>(allocations - before);
  state.counters["allocations a frame"] = {during, benchmark::Counter::kAvgIterations};
  state.counters["bones"] = fighters[0]->GetComponent<Animator>()->GetPose().Count();
  FrameLoop::Shutdown();
}
BENCHMARK(AnimateTenFighters)->Unit(benchmark::kMicrosecond);

// Measures animating and skinning ten fighters. `state.range(0)` is the level of detail.
static void AnimateAndBendTenFighters(benchmark::State& state) {
  // Each level of detail gets ten new fighters, because the previous run ended with
  // `FrameLoop::Shutdown`.
  const std::vector<Puppet*> fighters = TenFighters();
  int frame = 0;
  for (auto _ : state) {
    Step(fighters, frame++);
    for (const Puppet* fighter : fighters) {
      // Asks for the meshes explicitly, as nothing is drawn here. The index requires each fighter
      // to have levels 0 to 2, the range registered below.
      for (const Ref<Visual>& visual : fighter->GetComponent<LodGroup>()->levels[state.range(0)].visuals) {
        benchmark::DoNotOptimize(visual->DrawnMesh());
      }
    }
  }
  FrameLoop::Shutdown();
}
BENCHMARK(AnimateAndBendTenFighters)->DenseRange(0, 2)->Unit(benchmark::kMicrosecond);

// Makes a new reader in each iteration, so no state inside a reader object carries over to the
// next.
static void ReadAFighter(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(ModelReader().Read("Models/Fighters/Ranger", {}));
}
BENCHMARK(ReadAFighter)->Unit(benchmark::kMillisecond);

static void ReadTheGaits(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(ClipReader().Read("Animations/Fighter/Legs"));
}
BENCHMARK(ReadTheGaits)->Unit(benchmark::kMillisecond);
