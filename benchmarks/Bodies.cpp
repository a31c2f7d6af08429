// What the layers of ten fighters' bodies cost in a frame.

#include <benchmark/benchmark.h>

#include "tests/game/animation/flow/DrivenBody.h"

using namespace engine;

// Bodies 0 to 7 run at 4.5 and bodies 8 and 9 stand still. Headings lie 37 degrees apart and turn
// one degree a frame. The crouch moves on every 90 frames: bodies 0, 4 and 8 first, then 3 and 7.
static void AnimateTenBodies(benchmark::State& state) {
  std::vector<DrivenBody> bodies(10);
  for (DrivenBody& body : bodies) body.Hold("MG_Badger");
  int frame = 0;
  for (auto _ : state) {
    for (int i = 0; i < std::ssize(bodies); ++i) {
      DrivenBody& body = bodies[i];
      body.velocity = Quat::Euler(0, static_cast<float>(frame + 37 * i), 0) * Vec3::Forward() * (i < 8 ? 4.5f : 0);
      body.isCrouching = (frame / 90 + i) % 4 == 0;
      body.core.SetUpDownRotation(20);
      if ((frame + i) % 8 == 0) body.Shoot();
      body.Drive();
    }
    FrameLoop::Step();
    ++frame;
  }
  FrameLoop::Shutdown();
}
BENCHMARK(AnimateTenBodies)->Unit(benchmark::kMicrosecond);
