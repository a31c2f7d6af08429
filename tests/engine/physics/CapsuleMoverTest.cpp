#include "engine/physics/CapsuleMover.h"

#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/render/Mesh.h"
#include "engine/scene/FrameLoop.h"
#include "tests/engine/physics/Blocks.h"

using namespace engine;

namespace {

constexpr float kFrameSeconds = 1.0f / 60;

class Capsule : public testing::Test, public Object {
 protected:
  Capsule() {
    mover.SetCapsule({0, 0.9f, 0}, 0.35f, 1.8f);
    MakeFloor();
  }
  void PutAt(const Vec3& feet) {
    mover.Owner().SetPosition(feet);
    Walk({}, 0.1f);
  }
  // Walks while being pressed to the ground, like a fighter. Returns the number of frames without ground contact.
  int Walk(const Vec3& velocity, float seconds) {
    int inAir = 0;
    for (float time = 0; time < seconds - 1e-3f; time += kFrameSeconds) {
      mover.Move((velocity - Vec3::Up() * 10) * kFrameSeconds);
      inAir += !mover.IsGrounded();
    }
    return inAir;
  }
  Vec3 Feet() const { return mover.Owner().Position() - Vec3::Up() * mover.skinWidth; }

  CapsuleMover& mover = SceneObject::Create("Walker").AddComponent<CapsuleMover>();
};

}  // namespace

TEST_F(Capsule, ClimbsAStepUpToItsLimitAtAnySpeed) {
  float x = -18;
  for (const bool isMesh : {false, true}) {
    for (const float height : {0.1f, 0.25f, 0.39f, 0.43f, 0.7f}) {
      BoxCollider& step = MakeBlock({x - 1, 0, 0}, {x + 1, height, 10});
      if (isMesh) {
        step.Owner().AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Box(step.Size()));
        step.SetEnabled(false);
      }
      for (const float speed : {0.3f, 2.0f, 9.0f}) {
        SCOPED_TRACE(testing::Message() << height << " m at " << speed << (isMesh ? ", a mesh" : ""));
        PutAt({x, 0, -1});
        EXPECT_EQ(Walk({0, 0, speed}, 3 / speed), 0);
        const bool fits = height <= mover.stepHeight;
        EXPECT_NEAR(Feet().y, fits ? height : 0, 0.005f);
        EXPECT_NEAR(Feet().z, fits ? 2 : -0.37f, 0.02f);
      }
      x += 3;
    }
  }
}

TEST_F(Capsule, TakesStairsUpAndDownWithoutLosingSpeedOrGround) {
  for (int i = 0; i < 10; ++i) MakeBlock({-2, 0, i * 0.3f}, {2, (i + 1) * 0.2f, 8});
  PutAt({0, 0, -1});
  EXPECT_EQ(Walk({0, 0, 5}, 1), 0);
  EXPECT_LT(Distance(Feet(), {0, 2, 4}), 0.02f) << Feet().ToString();
  EXPECT_EQ(Walk({0, 0, -5}, 1), 0);
  EXPECT_LT(Distance(Feet(), {0, 0, -1}), 0.02f) << Feet().ToString();
}

TEST_F(Capsule, StandsOnAGentleSlopeAndFindsNoHoldOnASteepOne) {
  for (const float degrees : {20.0f, 44.0f, 50.0f, 75.0f}) {
    SCOPED_TRACE(degrees);
    SceneObject& slope = SceneObject::Create("Slope");
    slope.SetEulerAngles({-degrees, 0, 0});
    slope.AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {6, 1, 30});
    PutAt({0, 0, -1});
    Walk({0, 0, 4}, 1);
    const Vec3 reached = Feet();
    if (degrees < mover.slopeLimit) {
      EXPECT_GT(reached.z, 1);
      EXPECT_EQ(Walk({}, 1), 0);
      EXPECT_LT(Distance(Feet(), reached), 0.005f);
    } else {
      EXPECT_LT(reached.y, 0.01f);
      PutAt(slope.TransformPoint({0, 0.5f, 4}));
      Walk({}, 2);
      EXPECT_LT(Feet().y, 0.01f);
    }
    SceneObject::DestroyNow(&slope);
  }
}

TEST_F(Capsule, SlidesAlongAWallOfManyBlocksIntoTheCornerAndTellsWhatItTouches) {
  for (float z = 0; z < 6; ++z) MakeBlock({1, 0, z}, {2, 3, z + 1}).Owner().SetName("Wall");
  MakeBlock({-5, 0, 6}, {2, 3, 7}).Owner().SetName("End");
  PutAt({0, 0, 1});
  Walk({3, 0, 3}, 1);
  EXPECT_LT(Distance(Feet(), {0.63f, 0, 4}), 0.01f) << Feet().ToString();
  Walk({3, 0, 3}, 2);
  EXPECT_LT(Distance(Feet(), {0.63f, 0, 5.63f}), 0.01f) << Feet().ToString();

  std::vector<std::string> touched;
  mover.OnHit.Add(this, [&](const MoverHit& hit) {
    touched.push_back(hit.collider.Owner().Name() + (hit.normal.y > 0.9f ? " below" : ""));
  });
  Walk({3, 0, 0}, kFrameSeconds);
  EXPECT_EQ(touched, (std::vector<std::string>{"Wall", "Floor below"}));
}

TEST_F(Capsule, StopsAtThinWallsAndCeilingsButNotAtWhatItIgnores) {
  MakeBlock({-2, 2.5f, -2}, {2, 2.52f, 2});
  MakeBlock({-2, 0, 2}, {2, 3, 2.01f}).SetTrigger(true);
  mover.IgnoreCollision(MakeBlock({-2, 0, 3}, {2, 3, 3.01f}));
  MakeBlock({-2, 0, 4}, {2, 3, 4.01f}).Owner().SetLayer(10);
  Physics::SetLayersCollide(10, 0, false);
  MakeBlock({-2, 0, 5}, {2, 3, 5.01f});
  PutAt({});
  mover.Move({0, 50, 0});
  EXPECT_NEAR(Feet().y, 2.5f - 1.84f, 0.005f);
  EXPECT_FALSE(mover.IsGrounded());
  mover.Move({0, 0, 50});
  EXPECT_NEAR(Feet().z, 4.63f, 0.005f);
}

TEST_F(Capsule, RidesOnGroundThatMovesAndIsPushedByWalls) {
  SceneObject& lift = MakeBlock({-2, 3, -2}, {2, 3.5f, 2}).Owner();
  PutAt({1, 3.5f, 0});
  for (const Vec3& velocity : {Vec3{2, 0, 1}, Vec3{0, 3, 0}, Vec3{-1, -4, 0}}) {
    for (int i = 0; i < 60; ++i) {
      lift.SetPosition(lift.Position() + velocity * kFrameSeconds);
      lift.SetRotation(lift.Rotation() * Quat::Euler(0, 1, 0));
      EXPECT_EQ(Walk({}, kFrameSeconds), 0);
    }
    EXPECT_LT(Distance(lift.InverseTransformPoint(Feet()), {1, 0.25f, 0}), 0.01f) << velocity.ToString();
  }

  SceneObject& wall = MakeBlock({10, 0, -2}, {11, 3, 2}).Owner();
  PutAt({12, 0, 0});
  for (int i = 0; i < 60; ++i) {
    wall.SetPosition(wall.Position() + Vec3::Right() * 0.05f);
    Walk({}, kFrameSeconds);
  }
  EXPECT_LT(Distance(Feet(), {14.37f, 0, 0}), 0.01f) << Feet().ToString();

  // A collider on another layer moves into the capsule, which can then walk out.
  constexpr int kPushes = 3;
  mover.pushingLayers = 1 << kPushes;
  wall.SetPosition(wall.Position() + Vec3::Right() * 0.5f);
  Walk({}, 0.5f);
  EXPECT_LT(Distance(Feet(), {14.37f, 0, 0}), 0.01f) << Feet().ToString();
  Walk(Vec3::Right() * 2, 1);
  EXPECT_NEAR(Feet().x, 16.37f, 0.01f);
}

TEST_F(Capsule, NeverEndsInsideAHeapOfThings) {
  Random::Seed(5);
  for (int i = 0; i < 60; ++i) {
    SceneObject& thing = SceneObject::Create("Thing");
    thing.SetPosition(Random::InsideUnitSphere() * Vec3{8, 1.5f, 8});
    thing.SetEulerAngles(Random::InsideUnitSphere() * 180);
    if (i % 3 == 0) thing.AddComponent<BoxCollider>().SetBox({}, {2, 1, 3});
    if (i % 3 == 1) thing.AddComponent<CapsuleCollider>();
    if (i % 3 == 2) thing.AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Ramp({2, 1, 3}));
  }
  mover.Owner().SetLayer(Physics::kIgnoredLayer);
  PutAt({0, 6, 0});
  for (int i = 0; i < 1500; ++i) {
    mover.Move(Random::InsideUnitSphere() * 0.8f - Feet() * 0.02f - Vec3::Up() * 0.2f);
    // The largest box that fits into the capsule.
    ASSERT_FALSE(Physics::OverlapBox(mover.WorldBounds().center, {0.24f, 0.55f, 0.24f})) << i;
    ASSERT_GT(Feet().y, -0.01f) << i;
  }
}
