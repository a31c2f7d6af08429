#include "engine/render/TriangleCuller.h"

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

TEST(TriangleCuller, KeepsWhatMayShow) {
  Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.SetAspect(1);
  const Quat facingEye = Quat::Euler(-90, 0, 0), facingAway = Quat::Euler(90, 0, 0);
  const auto square = [](const Vec3& at, const Quat& turn, float side) {
    return Mat4::TRS(at, turn, Vec3::One() * side);
  };
  const struct {
    const char* what;
    Mat4 place;
    int triangles;
    TriangleCuller::Sides sides;
  } cases[] = {
      {"before the wall", square({-1, 0, 4}, facingEye, 0.1f), 2},
      {"behind the wall", square({-2, 0, 10}, facingEye, 0.2f), 0},
      {"the wall, left of the middle", square({-2, 0, 5}, facingEye, 4), 2},
      {"painted on the wall", square({-1, 0, 5}, facingEye, 0.1f), 2},
      {"looking round the wall", square({-0.05f, 0, 10}, facingEye, 0.2f), 2},
      {"large, behind the wall", square({-2, 0, 10}, facingEye, 2), 2},
      {"behind the wall, but drawn in front", square({-2, 0, 10}, facingEye, 0.2f), 2, {.liesInFront = true}},
      {"the floor, which reaches behind the eye", square({0, -2, 0}, {}, 100), 2},
      {"under the floor", square({2, -3, 10}, facingEye, 0.2f), 0},
      {"a wall's back", square({2, 0, 5}, facingAway, 4), 0},
      {"a wall that the near plane cuts away", square({0, 0, 0.05f}, facingEye, 4), 0},
      {"behind those two", square({2, 0, 10}, facingEye, 0.2f), 2},
      {"the back of a two-sided one", square({3, 0, 10}, facingAway, 0.2f), 2, {.isTwoSided = true}},
      {"mirrored", Mat4::TRS({4, 0, 10}, facingEye, {-0.2f, 1, 0.2f}), 2, {.isMirrored = true}},
      {"out of sight", square({20, 0, 10}, facingEye, 1), 0},
      {"between the pixels", square({2, 0, 10}, facingEye, 0.01f), 0},
  };
  TriangleCuller culler;
  culler.Begin(camera.Projection() * camera.View(), camera.nearPlane, 400, 400);
  for (const auto& one : cases) {
    culler.AddMesh(Mesh::Plane(1, 1), one.place);
    culler.AddPart(0, one.sides);
  }
  culler.Finish();
  for (int i = 0; i < std::ssize(cases); ++i) EXPECT_EQ(culler.Kept(i).count / 3, cases[i].triangles) << cases[i].what;
  FrameLoop::Shutdown();
}
