// The processor time for drawing a scene of some thousand objects. The image is tiny, so that the GPU's work does not
// matter.

#include <benchmark/benchmark.h>

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sun.h"
#include "engine/render/Visual.h"
#include "engine/scene/Scenes.h"

using namespace engine;

static void DrawObjects(benchmark::State& state) {
  // Without a driver, this returns before any object exists, so nothing has to be shut down.
  if (!Renderer::Open({.width = 16, .height = 16, .isOffscreen = true})) {
    state.SkipWithError("no graphics driver");
    return;
  }
  SceneObject::Create("Camera").AddComponent<Camera>().Owner().SetPosition({0, 10, -80});
  SceneObject::Create("Sun").AddComponent<Sun>().Owner().SetEulerAngles({50, 30, 0});
  Mesh* const forms[] = {&Mesh::Box(), &Mesh::Ramp(), &Mesh::Plane(1, 1), &Mesh::Box({1, 2, 1})};
  for (int i = 0; i < state.range(0); ++i) {
    SceneObject& object = SceneObject::Create("Block");
    // Rows of 70 along x, one unit apart: object 150 gets x = 150 % 70 - 35 = -25 and z = 2.
    object.SetPosition({static_cast<float>(i % 70 - 35), 0, static_cast<float>(i / 70)});
    MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetSharedMesh(forms[i % 4]);
    // Red takes ten steps from 0 to 0.9. With four forms in turn, the pairs of form and colour
    // repeat after 20 objects.
    renderer.OwnMaterial().SetMainColor({static_cast<float>(i % 10) / 10, 0.5f, 0.5f});
  }
  for (auto _ : state) Renderer::DrawFrame();
  // Both counters describe the last frame drawn, not an average, and are read before Close.
  state.counters["calls"] = Renderer::LastFrame().drawCalls;
  state.counters["ms until the card has all"] = Renderer::LastFrame().cpuMilliseconds;
  FrameLoop::Shutdown();
  Renderer::Close();
}
BENCHMARK(DrawObjects)->Arg(100)->Arg(1000)->Arg(5000)->Unit(benchmark::kMillisecond);
