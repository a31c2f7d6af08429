/*
 * Checks the rotation, angle, projection and bounds helpers of Utils against values that can be
 * worked out by hand. Rotations are compared through ExpectSame, points either exactly or with
 * ExpectNear. The swing test runs on a manual clock that it steps itself, and the last test puts a
 * scaled object into the scene to check conversions into its space.
 */
#include "game/core/utils/UtilsGeometry.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "tests/ExpectNear.h"

using namespace engine;

namespace {

// q and -q are the same rotation, hence the absolute value. For unit quaternions the dot product
// is the cosine of half the angle between them, so 0.99999 admits about half a degree.
void ExpectSame(const Quat& a, const Quat& b) {
  EXPECT_GT(std::fabs(Dot(a, b)), 0.99999f) << a.ToString() << " " << b.ToString();
}

}  // namespace

TEST(UtilsGeometry, TakesRotationsFromOneParentToAnother) {
  const Quat a = Quat::Euler(10, 20, 30), b = Quat::Euler(-40, 50, 5), local = Quat::Euler(1, 2, 3);
  ExpectSame(Utils::GetRotationDiff(a, b) * a, b);
  ExpectSame(Utils::LocalToWorldRotation(a, Utils::WorldToLocalRotation(a, b)), b);
  ExpectSame(b * Utils::TranslateRotationFromParent2Parent(local, a, b), a * local);
  ExpectSame(Utils::ExtractYRotation(Quat::Euler(0, 75, 0)), Quat::Euler(0, 75, 0));
  ExpectSame(Utils::ExtractYRotation(Quat::Euler(75, 0, 0)), Quat());
  ExpectSame(Utils::lookRotationAxis({1, 0, 0}, {0, 1, 0}), Quat::Euler(0, 180, 0));
}

TEST(UtilsGeometry, ClampsAnglesOnBothSidesOfZero) {
  EXPECT_EQ(Utils::ClampEulerAngle(350, -30, 30), -10);
  EXPECT_EQ(Utils::ClampEulerAngle(90, -30, 30), 30);
  // 350 counts as -10, so a limit of 30 leaves it alone, while a limit of 5 gives -5, returned as
  // 355.
  EXPECT_EQ(Utils::ClampEulerRotation({350, 20, 0}, 30, 30, 30), (Vec3{350, 20, 0}));
  EXPECT_EQ(Utils::ClampEulerRotation({350, 20, 0}, 5, 5, 5), (Vec3{355, 5, 0}));
  // The range runs upwards through zero, from 330 to 30. -100 is the same as 260, which is nearer
  // to 330.
  EXPECT_EQ(Utils::ClampAngle(-100, 330, 30), 330);
}

TEST(UtilsGeometry, SwingsAndFollowsWithTheGameTime) {
  Time::UseManualClock();
  const float start = Time::Now();
  float angle = 0;
  Quat rotation = Quat::Euler(0, 350, 0);
  Vec3 speed;
  for (int i = 0; i < 60; ++i) {
    FrameLoop::Step(1.0f / 60);
    angle = Utils::Glerp(angle, 10, 5);
    rotation = Utils::SmoothDampQuaternionRotation(rotation, Quat::Euler(0, 20, 0), speed, 0.1f);
    EXPECT_FALSE(rotation.EulerAngles().y > 30 && rotation.EulerAngles().y < 349);  // takes the shorter direction
  }
  EXPECT_NEAR(Time::Now() - start, 1, 1e-3f);
  EXPECT_NEAR(angle, 10 * (1 - std::exp(-5.0f)), 1e-3f);
  EXPECT_NEAR(rotation.EulerAngles().y, 20, 0.1f);
  EXPECT_NEAR(Utils::pingPongSwingAngle(-10, 30, 0.5f), 10, 0.1f);
  EXPECT_NEAR(Utils::pingPongSwingAngle(-10, 30, 1), 30, 0.1f);
}

TEST(UtilsGeometry, ProjectsOntoSegments) {
  const Vec3 from{0, 0, 0}, to{10, 10, 0};
  EXPECT_EQ(Utils::HorizontalProject({5, -1, 5}, from, to), from);
  EXPECT_EQ(Utils::HorizontalProject({5, 11, 5}, from, to), to);
  ExpectNear(Utils::HorizontalProject({99, 4, 5}, from, to), {4, 4, 0});
  // This one is perpendicular: 40 / 200 = 0.2 of the way, hence (2, 2, 0). HorizontalProject above
  // goes by the height alone.
  ExpectNear(Utils::HeightCalpmedProject({0, 4, 7}, from, to), {2, 2, 0});
  EXPECT_EQ(Utils::HeightCalpmedProject({0, 4, 7}, to, to), to);
  EXPECT_FLOAT_EQ(Utils::InverseLerp(from, to, {20, 20, 0}), 2);
  EXPECT_EQ(Utils::GetHeightMatchingVector({{0, 1, 0}, {1, 5, 1}, {2, 9, 2}}, {0, 6, 0}), (Vec3{1, 5, 1}));
}

TEST(UtilsGeometry, OrdersTheSidesOfABox) {
  const auto sides = Utils::GetWorldDirectionsForBoxColliderSides({2, 8, 4}, false);
  EXPECT_EQ(sides, (std::array<Vec3, 3>{Vec3{0, 8, 0}, Vec3{0, 0, 4}, Vec3{2, 0, 0}}));
  EXPECT_EQ(Utils::GetWorldDirectionsForBoxColliderSides({2, 8, 0}, true)[2], Vec3());
}

TEST(UtilsGeometry, WorksInTheSpaceOfAnObject) {
  SceneObject& object = SceneObject::Create("Caster");
  object.SetPosition({10, 0, 0});
  object.SetLocalScale({2, 2, 2});
  const Bounds local = Utils::ConvertFromWorldToLocalBounds({{10, 0, 0}, {4, 2, 1}}, object);
  ExpectNear(local.center, {});
  // The scale of 2 halves 4 and 2, but the z extent is expected to be 0, not 0.5.
  ExpectNear(local.extents, {2, 1, 0});

  const Ray ray{{0, 1, 0}, {0, 0, 1}};
  // The point lies 3 ahead along the ray, and 3 + 0.5 is added to the object's position. A point
  // behind leaves the origin as it was.
  ExpectNear(Utils::RefineRayOrigin(ray, object, {10, 5, 3}, 0.5f, 0.5f).origin, {10, 0, 3.5f});
  ExpectNear(Utils::RefineRayOrigin(ray, object, {10, 5, -3}, 0.5f, 0.5f).origin, ray.origin);
}
