#include "engine/physics/Physics.h"

#include <gtest/gtest.h>

#include "engine/physics/Sweep.h"
#include "engine/render/Mesh.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "tests/ExpectNear.h"

using namespace engine;

namespace {

template <class T>
T& Make(const char* name, const Vec3& position) {
  SceneObject& object = SceneObject::Create(name);
  object.SetPosition(position);
  return object.AddComponent<T>();
}

std::string Met(const RaycastHit& hit) {
  return hit ? hit.Object()->Name() : "";
}

}  // namespace

// The rays start far above, where single precision has few digits left.
TEST(Physics, RaysMeetEveryForm) {
  Make<BoxCollider>("Box", {0, 0, 0}).SetBox({0, 1, 0}, {2, 2, 4});
  Make<SphereCollider>("Sphere", {10, 0, 0}).SetSphere({}, 1);
  Make<CapsuleCollider>("Capsule", {20, 0, 0}).SetCapsule({0, 1, 0}, 0.25f, 2);
  Make<MeshCollider>("Mesh", {30, 0, 0}).SetSharedMesh(&Mesh::Ramp({2, 2, 2}));

  struct Case {
    Vec3 origin, direction;
    const char* met;
    Vec3 point, normal;
  };
  const float k = std::sqrt(0.5f);
  for (const Case& c : {
           Case{{0.9f, 600, 1.9f}, {0, -1, 0}, "Box", {0.9f, 2, 1.9f}, {0, 1, 0}},
           Case{{-500, 1, 0}, {3, 0, 0}, "Box", {-1, 1, 0}, {-1, 0, 0}},
           Case{{1.01f, 600, 0}, {0, -1, 0}, "", {}, {}},
           Case{{0, 1, 0}, {0, 1, 0}, "", {}, {}},  // a ray that starts inside a collider does not hit it
           Case{{10 + k, 500, 0}, {0, -1, 0}, "Sphere", {10 + k, k, 0}, {k, k, 0}},
           Case{{11.01f, 500, 0}, {0, -1, 0}, "", {}, {}},
           Case{{20, 600, 0}, {0, -1, 0}, "Capsule", {20, 2, 0}, {0, 1, 0}},
           Case{{20, 1, 400}, {0, 0, -1}, "Capsule", {20, 1, 0.25f}, {0, 0, 1}},
           Case{{20.24f, 1, 400}, {0, 0, -1}, "Capsule", {20.24f, 1, 0.07f}, {0.96f, 0, 0.28f}},
           Case{{20.26f, 1, 400}, {0, 0, -1}, "", {}, {}},
           Case{{20, 1, 0}, {0, 1, 0}, "", {}, {}},
           Case{{30, 500, 0}, {0, -1, 0}, "Mesh", {30, 0, 0}, {0, k, -k}},
           Case{{30, -0.5f, 0}, {0, 1, 0}, "", {}, {}},  // the back of a surface is not hit either
           Case{{30, 1, 0}, {}, "", {}, {}},
       }) {
    SCOPED_TRACE(c.origin.ToString() + " " + c.direction.ToString());
    const RaycastHit hit = Physics::Raycast({c.origin, c.direction});
    EXPECT_EQ(Met(hit), c.met);
    ExpectNear(hit.point, c.point);
    ExpectNear(hit.normal, c.normal);
    if (!hit) continue;
    EXPECT_NEAR(hit.distance, Distance(c.origin, c.point), 1e-3f);
    EXPECT_TRUE(Physics::Raycast({c.origin, c.direction}, hit.distance + 0.01f));
    EXPECT_FALSE(Physics::Raycast({c.origin, c.direction}, hit.distance - 0.01f));
  }
}

// At the end of the cast, the sphere touches the shape: the hit point is one radius from its centre, and no other point
// is nearer.
TEST(Physics, SpheresStopWhereTheyTouch) {
  Random::Seed(7);
  const Vec3 half{1, 0.5f, 2};
  BoxCollider& box = Make<BoxCollider>("Box", {});
  box.SetBox({}, half * 2);
  int metCount = 0;
  for (int i = 0; i < 2000; ++i) {
    // The last 1000 casts are against a mesh with the same shape as the box.
    if (i == 1000) {
      SceneObject::DestroyNow(&box);
      Make<MeshCollider>("Mesh", {}).SetSharedMesh(&Mesh::Box(half * 2));
    }
    const float radius = 0.4f;
    const auto distanceToBox = [&](const Vec3& p) {
      return Vec3{std::max(0.0f, std::fabs(p.x) - half.x), std::max(0.0f, std::fabs(p.y) - half.y),
                  std::max(0.0f, std::fabs(p.z) - half.z)}
          .Length();
    };
    const Vec3 target = Random::InsideUnitSphere() * 3;
    Vec3 origin = Random::OnUnitSphere() * 5;
    // Every other sphere starts beside the box, often at an edge.
    while (i % 2 == 1 && (distanceToBox(origin) <= radius || distanceToBox(origin) > 1.5f * radius)) {
      origin = Random::InsideUnitSphere() * 3;
    }
    const RaycastHit hit = Physics::SphereCast({origin, target - origin}, radius);
    const Vec3 direction = (target - origin).Normalized();
    if (!hit) {
      for (float t = 0; t < 10; t += 0.05f) ASSERT_GT(distanceToBox(origin + direction * t), radius - 1e-3f);
      continue;
    }
    ++metCount;
    const Vec3 center = origin + direction * hit.distance;
    ASSERT_NEAR(distanceToBox(center), radius, 1e-3f);
    ASSERT_NEAR(Distance(center, hit.point), radius, 1e-3f);
    ASSERT_LT(distanceToBox(hit.point), 1e-3f);
    for (float t = 0; t < hit.distance; t += 0.05f) ASSERT_GT(distanceToBox(origin + direction * t), radius - 1e-3f);
  }
  EXPECT_GT(metCount, 800);
  EXPECT_LT(metCount, 1900);
}

TEST(Physics, CollidersFollowTheirObjects) {
  SceneObject& hull = SceneObject::Create("Hull");
  SceneObject& part = SceneObject::Create("Part", &hull);
  BoxCollider& box = part.AddComponent<BoxCollider>();
  const auto isAt = [](const Vec3& place) {
    return Met(Physics::Raycast({place + Vec3::Up() * 50, {0, -1, 0}})) == "Part";
  };
  EXPECT_TRUE(isAt({}));
  hull.SetPosition({5, 0, 0});
  EXPECT_TRUE(isAt({5, 0, 0}));
  EXPECT_FALSE(isAt({}));
  part.SetLocalPosition({0, 0, 3});
  hull.SetEulerAngles({0, 90, 0});
  EXPECT_TRUE(isAt({8, 0, 0}));
  hull.SetLocalScale({1, 1, 2});
  EXPECT_TRUE(isAt({11.9f, 0, 0}));
  EXPECT_FALSE(isAt({11.9f, 0, 0.6f}));
  box.SetBox({}, {2, 1, 1});
  EXPECT_TRUE(isAt({11.9f, 0, 0.6f}));

  box.SetEnabled(false);
  EXPECT_FALSE(isAt({11, 0, 0}));
  hull.SetPosition({});
  box.SetEnabled(true);
  EXPECT_TRUE(isAt({6, 0, 0}));
  hull.SetActive(false);
  EXPECT_FALSE(isAt({6, 0, 0}));
  hull.SetActive(true);
  SceneObject& copy = SceneObject::Clone(hull);
  copy.SetPosition({0, 0, 30});
  EXPECT_TRUE(isAt({6, 0, 0}));
  EXPECT_TRUE(isAt({6, 0, 30}));
  SceneObject::DestroyNow(&copy);
  EXPECT_FALSE(isAt({6, 0, 30}));
}

TEST(Physics, RaysMeetTheLimbsOfAClusterWhereverItGoes) {
  SceneObject& hips = SceneObject::Create("Hips");
  LimbCluster& cluster = hips.AddComponent<LimbCluster>();
  SceneObject& arm = SceneObject::Create("Arm", &hips);
  arm.SetLocalPosition({0.6f, 0, 0});
  arm.AddComponent<SphereCollider>().SetSphere({}, 0.2f);
  const auto isAt = [](const Vec3& place, float radius = 0) {
    return Met(Physics::SphereCast({place + Vec3::Up() * 50, {0, -1, 0}}, radius)) == "Arm";
  };
  EXPECT_TRUE(isAt({0.6f, 0, 0}));
  hips.SetPosition({9, 0, 0});
  EXPECT_FALSE(isAt({0.6f, 0, 0}));
  EXPECT_TRUE(isAt({9.6f, 0, 0}));
  hips.SetPosition({});
  EXPECT_FALSE(isAt({9.6f, 0, 0}));
  EXPECT_TRUE(isAt({3.6f, 0, 0}, 2.9f));
  arm.SetLocalPosition({0, 0, 0.6f});
  EXPECT_FALSE(Physics::Raycast({{0, 0, 50}, {0, 0, -1}}, 49));
  EXPECT_TRUE(isAt({0, 0, 0.6f}));
  hips.SetPosition({5, 0, 0});
  arm.SetLayer(6);
  cluster.SetEnabled(false);
  arm.SetLocalPosition({4, 0, 0});
  EXPECT_TRUE(isAt({9, 0, 0}));
  cluster.SetEnabled(true);
  arm.SetLocalPosition({});
  hips.SetActive(false);
  EXPECT_FALSE(isAt({5, 0, 0}));
  hips.SetActive(true);
  EXPECT_TRUE(isAt({5, 0, 0}));
}

TEST(Physics, QueriesSeeTheLayersThatTheyAskFor) {
  BoxCollider& glass = Make<BoxCollider>("Glass", {0, 0, 1});
  glass.Owner().SetLayer(Physics::kIgnoredLayer);
  BoxCollider& door = Make<BoxCollider>("Door", {0, 0, 3});
  door.SetTrigger(true);
  Make<BoxCollider>("Wall", {0, 0, 5}).Owner().SetLayer(6);
  const Ray ray{{0, 0, -10}, Vec3::Forward()};
  EXPECT_EQ(Met(Physics::Raycast(ray)), "Door");
  EXPECT_EQ(Met(Physics::Raycast(ray, 100, -1)), "Glass");
  EXPECT_EQ(Met(Physics::Raycast(ray, 100, 1 << 6)), "Wall");
  EXPECT_EQ(Met(Physics::SphereCast(ray, 0.1f, 100, Physics::kDefaultLayers, Triggers::Ignore)), "Wall");
  EXPECT_EQ(Met(Physics::Linecast({0, 0, 10}, {0, 0, 5.4f})), "Wall");
  EXPECT_EQ(Met(Physics::Linecast({0, 0, 10}, {0, 0, 5.6f})), "");
  glass.Owner().SetLayer(6);
  EXPECT_EQ(Met(Physics::Raycast(ray, 100, 1 << 6)), "Glass");
}

TEST(Physics, ABoxOverlapsWhatReachesIntoIt) {
  Make<BoxCollider>("Box", {0, 0, 0}).Owner().SetEulerAngles({0, 45, 0});
  Make<SphereCollider>("Sphere", {10, 0, 0});
  Make<CapsuleCollider>("Capsule", {20, 0, 0}).Owner().SetEulerAngles({0, 0, 45});
  Make<MeshCollider>("Ramp", {30, 0, 0}).SetSharedMesh(&Mesh::Ramp({2, 2, 2}));
  // All boxes overlap the bounds of a shape, but only some overlap the shape itself.
  const std::pair<Vec3, const char*> cases[] = {
      {{0.85f, 0, 0}, "Box"},        {{0.6f, 0, 0.6f}, ""},  {{10.5f, 0.5f, 0}, "Sphere"}, {{10.6f, 0.6f, 0}, ""},
      {{19.3f, 0.7f, 0}, "Capsule"}, {{20.7f, 0.7f, 0}, ""}, {{30, 0.3f, 0}, "Ramp"},      {{30, 0.5f, 0}, ""}};
  for (const auto& [center, name] : cases) {
    const Collider* const met = Physics::OverlapBox(center, Vec3::One() * 0.2f);
    EXPECT_EQ(met ? met->Owner().Name() : "", name) << center.ToString();
  }
  EXPECT_FALSE(Physics::OverlapBox({10, 0, 2}, {2, 0.1f, 0.1f}));
  EXPECT_TRUE(Physics::OverlapBox({10, 0, 2}, {2, 0.1f, 0.1f}, Quat::Euler(0, 90, 0)));
}

TEST(Physics, ABatchAnswersOnceInALaterFrame) {
  SphereCollider& ball = Make<SphereCollider>("Ball", {0, 0, 5});
  const CastBatch::Cast casts[] = {{.ray = {{0.8f, 0, 0}}}, {.ray = {{0.8f, 0, 0}}, .radius = 0.5f}};
  CastBatch batch;
  EXPECT_FALSE(batch.TakeAnswer());
  EXPECT_TRUE(batch.Ask(casts));
  EXPECT_FALSE(batch.TakeAnswer());
  ball.Owner().SetPosition({50, 0, 0});
  FrameLoop::Step();
  EXPECT_FALSE(batch.Ask(casts));
  const auto hits = batch.TakeAnswer();
  ASSERT_TRUE(hits);
  EXPECT_EQ(Met((*hits)[0]) + "," + Met((*hits)[1]), ",Ball");
  EXPECT_FALSE(batch.TakeAnswer());
}

TEST(Physics, ManyRaysAreAnsweredInTheirOrder) {
  for (int i = 0; i < 5; ++i) Make<SphereCollider>(std::to_string(i).c_str(), {static_cast<float>(2 * i), 0, 0});
  std::vector<Ray> rays;
  for (int i = 5; i >= 0; --i) rays.push_back({{static_cast<float>(2 * i), 0, -3}, Vec3::Forward()});
  std::vector<std::string> met;
  for (const RaycastHit& hit : Physics::RaycastAll(rays, 3)) met.push_back(Met(hit));
  EXPECT_EQ(met, (std::vector<std::string>{"", "4", "3", "2", "1", "0"}));
}

// Mirrored and flattened meshes must also be hit on their visible side.
TEST(Physics, MeshesTakeAnyScale) {
  SceneObject* const object = Templates::Read(
      R"({ "name": "Crate", "scale": [-0.2, 1, 3], "rotation": [0, 45, 0], "components": [{ "class": "MeshCollider" }] })",
      "Crate");
  SceneObject& crate = SceneObject::Clone(*object);
  crate.GetComponent<MeshCollider>()->SetSharedMesh(&Mesh::Box());
  const Vec3 side = crate.Right();
  for (const float from : {-5.0f, 5.0f}) {
    const RaycastHit hit = Physics::Raycast({side * from, side * -from});
    ExpectNear(hit.point, side * (from > 0 ? 0.1f : -0.1f));
    ExpectNear(Physics::SphereCast({side * from, side * -from}, 0.5f).point, hit.point);
  }
}
