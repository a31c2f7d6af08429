/*
 * Measures what ray and sphere casts cost against two thousand boxes and against hilly triangle
 * ground, and what moving colliders costs. Each benchmark builds its scene before the timed loop,
 * so that only the queries and moves are measured, and shuts the frame loop down afterwards.
 */
#include "engine/physics/Physics.h"

#include <benchmark/benchmark.h>

#include "engine/render/Mesh.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace {

// Creates two thousand boxes in random orientations, on a map of 200 by 200 metres.
std::vector<SceneObject*> MakeBoxes() {
  // The fixed seed gives the same boxes on each run, and the same rays when MakeRays follows.
  Random::Seed(1);
  std::vector<SceneObject*> boxes;
  for (int i = 0; i < 2000; ++i) {
    SceneObject& box = SceneObject::Create("Box");
    box.SetPosition(Random::InsideUnitSphere() * Vec3{100, 20, 100});
    box.SetEulerAngles({Random::Range(0.0f, 360.0f), Random::Range(0.0f, 360.0f), 0});
    box.AddComponent<BoxCollider>().SetBox({}, {2, 2, 2});
    boxes.push_back(&box);
  }
  return boxes;
}

std::vector<Ray> MakeRays() {
  std::vector<Ray> rays;
  for (int i = 0; i < 1000; ++i) {
    // The origins fill the same flat space as the boxes, 200 by 40 by 200. The directions lose
    // four fifths of their height, which keeps the rays in that layer for longer.
    rays.push_back({Random::InsideUnitSphere() * Vec3{100, 20, 100}, Random::OnUnitSphere() * Vec3{1, 0.2f, 1}});
  }
  return rays;
}

void ThousandRaysIntoBoxes(benchmark::State& state) {
  MakeBoxes();
  const std::vector<Ray> rays = MakeRays();
  for (auto _ : state) benchmark::DoNotOptimize(Physics::RaycastAll(rays, 500));
  FrameLoop::Shutdown();
}
BENCHMARK(ThousandRaysIntoBoxes)->Unit(benchmark::kMicrosecond);

void ThousandSpheresIntoBoxes(benchmark::State& state) {
  MakeBoxes();
  const std::vector<Ray> rays = MakeRays();
  for (auto _ : state) {
    for (const Ray& ray : rays) benchmark::DoNotOptimize(Physics::SphereCast(ray, 0.05f, 500));
  }
  FrameLoop::Shutdown();
}
BENCHMARK(ThousandSpheresIntoBoxes)->Unit(benchmark::kMicrosecond);

// Measures the update of 200 moved colliders, as many as ten fighters have.
void MoveTwoHundredBoxes(benchmark::State& state) {
  const std::vector<SceneObject*> boxes = MakeBoxes();
  float height = 0;
  for (auto _ : state) {
    height += 0.05f;
    for (int i = 0; i < 200; ++i) boxes[i]->SetPosition({static_cast<float>(i), height, 0});
    // The ray comes after the moves, so that work put off until the next query is measured too.
    benchmark::DoNotOptimize(Physics::Raycast({{}, Vec3::Up()}));
  }
  FrameLoop::Shutdown();
}
BENCHMARK(MoveTwoHundredBoxes)->Unit(benchmark::kMicrosecond);

// Casts a thousand rays at hilly ground with a quarter of a million triangles.
void ThousandRaysIntoTriangles(benchmark::State& state) {
  constexpr int kSide = 360;
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t z = 0; z <= kSide; ++z) {
    for (uint32_t x = 0; x <= kSide; ++x) {
      const Vec3 place{x * 0.5f - 90, std::sin(x * 0.1f) * std::cos(z * 0.07f) * 4, z * 0.5f - 90};
      vertices.push_back({.position = place});
      // The last row and column only close the grid: 361 by 361 vertices, but 360 by 360 squares,
      // which make 259,200 triangles.
      if (x == kSide || z == kSide) continue;
      // For x = 2 and z = 1, a is 363 and b, one row further, is 724. The square becomes the
      // triangles 363, 724, 725 and 363, 725, 364.
      const uint32_t a = z * (kSide + 1) + x, b = a + kSide + 1;
      for (const uint32_t corner : {a, b, b + 1, a, b + 1, a + 1}) indices.push_back(corner);
    }
  }
  Mesh ground(std::move(vertices), std::move(indices));
  // The collider gets the address of a local mesh, so the scene is shut down before the mesh goes
  // out of scope.
  SceneObject::Create("Ground").AddComponent<MeshCollider>().SetSharedMesh(&ground);
  const std::vector<Ray> rays = MakeRays();
  for (auto _ : state) benchmark::DoNotOptimize(Physics::RaycastAll(rays, 500));
  FrameLoop::Shutdown();
}
BENCHMARK(ThousandRaysIntoTriangles)->Unit(benchmark::kMicrosecond);

}  // namespace
