#include "engine/physics/Rigidbody.h"

#include <gmock/gmock.h>

#include <functional>

#include "engine/base/Time.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/physics/Physics.h"
#include "engine/render/Mesh.h"
#include "engine/scene/FrameLoop.h"
#include "tests/engine/physics/Blocks.h"

using namespace engine;
using testing::ElementsAre;

namespace {

Rigidbody& MakeBody(const Vec3& center, const Vec3& size = Vec3::One(), SceneObject* parent = nullptr) {
  return MakeBlock(center - size / 2, center + size / 2, parent).Owner().AddComponent<Rigidbody>();
}

void StepPhysics(int steps = 1) {
  for (int i = 0; i < steps; ++i) FrameLoop::Step(Time::PhysicsDelta());
}

class CollisionRecorder : public Component, public TriggerHandler, public CollisionHandler {
 public:
  void OnTriggerEnter(Collider& other) override { heard.push_back("enter " + other.Owner().Name()); }
  void OnTriggerStay(Collider&) override { ++stays; }
  void OnTriggerExit(Collider& other) override { heard.push_back("exit " + other.Owner().Name()); }
  void OnCollisionEnter(const Collision& collision) override {
    heard.push_back("hit " + collision.other.Owner().Name() + (collision.normal.y > 0.9f ? " below" : " above"));
    if (destroysItself) SceneObject::DestroyNow(&Owner());
  }

  std::vector<std::string> heard;
  int stays = 0;
  bool destroysItself = false;
};

}  // namespace

TEST(Rigidbody, FallsComesToRestAndFallsOnWhenItsGroundGoes) {
  SceneObject::Create("Ground").AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Plane(20, 20));
  BoxCollider& table = MakeBlock({-1, 1.9f, -1}, {1, 2, 1});
  Rigidbody& crate = MakeBody({0, 4, 0});
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return crate.IsSleeping(); }, 5));
  EXPECT_NEAR(crate.Owner().Position().y, 2.5f, 0.02f);
  table.SetEnabled(false);
  FrameLoop::Run(4);
  EXPECT_NEAR(crate.Owner().Position().y, 0.5f, 0.02f);
  EXPECT_TRUE(crate.IsSleeping());
  crate.Owner().SetPosition({5, 3, 0});
  FrameLoop::Run(2);
  EXPECT_LT(Distance(crate.Owner().Position(), {5, 0.5f, 0}), 0.3f);
}

TEST(Rigidbody, StaysOnOneThatIsHeldAndSinksWithAMesh) {
  SceneObject& lift = SceneObject::Create("Lift");
  lift.AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Box());
  lift.SetLocalScale({2, 2, 2});
  lift.SetPosition({0, 3, 0});
  Rigidbody &low = MakeBody({0, 4.5f, 0}), &high = MakeBody({0, 5.5f, 0});
  constexpr int kOther = 6;
  high.Owner().SetLayer(kOther);
  MakeBody({9, 900, 0}).Owner().SetLayer(kOther);  // keeps falling, so the colliders on its layer change in each step
  Physics::SetLayersCollide(kOther, kOther, false);
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return high.IsSleeping(); }, 5));
  low.SetKinematic(true);
  StepPhysics(9);
  EXPECT_NEAR(high.Owner().Position().y, 5.5f, 0.02f);
  low.SetKinematic(false);
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return low.IsSleeping(); }, 5));
  for (int i = 1; i <= 205; ++i) {
    lift.SetPosition({0, 3 - i * 0.02f, 0});
    StepPhysics();
  }
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return low.IsSleeping(); }, 3));
  EXPECT_NEAR(low.Owner().Position().y, 0.4f, 0.05f);
  Physics::SetLayersCollide(kOther, kOther, true);
}

TEST(Rigidbody, LandsOnAThingThatHasGrown) {
  MakeFloor();
  std::vector<SceneObject*> stages;
  std::vector<Rigidbody*> crates;
  for (const float x : {-5.0f, 5.0f}) {
    stages.push_back(&SceneObject::Create("Stage"));
    stages.back()->SetPosition({x, 0, 0});
    MakeBody({x, 0.8f, 0}, Vec3::One() * 0.5f);  // lies on the stage, which becomes larger later
    crates.push_back(&MakeBody({x + 2, 3, 0}));
  }
  stages[0]->AddComponent<BoxCollider>();
  stages[1]->AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Box());
  StepPhysics();
  for (SceneObject* stage : stages) stage->SetLocalScale({6, 1, 6});
  FrameLoop::Run(2);
  for (const Rigidbody* crate : crates) EXPECT_NEAR(crate->Owner().Position().y, 1, 0.02f);
}

TEST(Rigidbody, OneThatNothingCanTouchWakesWhenItIsNeeded) {
  constexpr int kOther = 6;
  Physics::SetLayersCollide(kOther, kOther, false);
  SceneObject::Create("Ground").AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Plane(20, 20));
  BoxCollider& table = MakeBlock({-1, 1.9f, -1}, {1, 2, 1});
  Rigidbody& crate = MakeBody({0, 4, 0});
  crate.Owner().SetLayer(kOther);
  const auto expectRestAt = [&](const Vec3& place) {
    StepPhysics(9);
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return crate.IsSleeping(); }, 5));
    StepPhysics(9);
    EXPECT_LT(Distance(crate.Owner().Position(), place), 0.1f) << crate.Owner().Position().ToString();
  };
  expectRestAt({0, 2.5f, 0});
  table.Owner().SetPosition({9, 0, 0});
  expectRestAt({0, 0.5f, 0});
  crate.AddImpulse({0, 5, 0});
  FrameLoop::Run(0.4f);
  EXPECT_GT(crate.Owner().Position().y, 1);
  expectRestAt({0, 0.5f, 0});
  crate.Owner().SetPosition({5, 3, 0});
  expectRestAt({5, 0.5f, 0});
  crate.AddImpulse({0, 5, 0});
  StepPhysics(9);
  crate.Owner().SetPosition({-5, 3, 0});
  expectRestAt({-5, 0.5f, 0});
  const Rigidbody& guest = MakeBody({-5, 5, 0});
  guest.Owner().SetLayer(kOther);
  StepPhysics(9);
  crate.Owner().SetLayer(0);
  FrameLoop::Run(3);
  EXPECT_NEAR(guest.Owner().Position().y, 1.5f, 0.05f);
  Physics::SetLayersCollide(kOther, kOther, true);
}

TEST(Rigidbody, TellsOfItsGroundOnceAlsoWhenItWakes) {
  constexpr int kOther = 6;
  Physics::SetLayersCollide(kOther, kOther, false);
  MakeFloor();
  Rigidbody &bomb = MakeBody({0, 0.6f, 0}), &falling = MakeBody({9, 900, 0});
  for (const Rigidbody* body : {&bomb, &falling}) body->Owner().SetLayer(kOther);
  const CollisionRecorder& ear = bomb.Owner().AddComponent<CollisionRecorder>();
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return bomb.IsSleeping(); }, 5));
  StepPhysics(2);
  bomb.WakeUp();
  StepPhysics(9);
  EXPECT_THAT(ear.heard, ElementsAre("hit Floor below"));
  Physics::SetLayersCollide(kOther, kOther, true);
}

TEST(Rigidbody, ASmallOneThatIsTossedWithAStrongTurnDoesNotLeapAway) {
  MakeBlock({-20, -1, -20}, {20, 0, 20});
  Rigidbody& pistol = MakeBody({0, 1.3f, 0}, {0.03f, 0.15f, 0.2f});
  pistol.AddRelativeImpulse({0, -3, 3}, {3, 0, 0});
  FrameLoop::Run(4);
  EXPECT_LT(pistol.Owner().Position().Length(), 3);
}

TEST(Rigidbody, SmallOnesThatAreTossedOnARampDoNotSinkIn) {
  SceneObject::Create("Ramp").AddComponent<MeshCollider>().SetSharedMesh(&Mesh::Ramp({40, 3, 12}));
  std::vector<Rigidbody*> pistols;
  for (int i = 0; i < 30; ++i) {
    pistols.push_back(&MakeBody({i - 15.0f, 1.3f + i * 0.01f, 0}, {0.03f, 0.15f, 0.2f}));
    pistols.back()->AddRelativeImpulse({0, -3, 3}, {3, 0, 0});
  }
  FrameLoop::Run(4);
  for (const Rigidbody* pistol : pistols) {
    const Vec3 place = pistol->Owner().Position();
    EXPECT_THAT(place.y - place.z / 4, testing::AllOf(testing::Gt(0), testing::Lt(0.2f))) << place.ToString();
  }
}

TEST(Rigidbody, ImpulsesPushAndTurnIt) {
  Rigidbody& body = MakeBody({});
  // The body's centre of mass is not at the object's position.
  body.GetComponent<BoxCollider>()->SetBox({0, 2, 0}, Vec3::One());
  body.mass = 2;
  body.usesGravity = false;
  body.angularDrag = 0;
  const auto expect = [&](const Vec3& velocity, const Vec3& spin) {
    StepPhysics();
    EXPECT_LT(Distance(body.Velocity(), velocity), 0.01f) << body.Velocity().ToString();
    EXPECT_LT(Distance(body.AngularVelocity(), spin), 0.05f) << body.AngularVelocity().ToString();
    body.SetVelocity({});
    body.SetAngularVelocity({});
    body.Owner().SetPositionAndRotation({}, {});
  };
  body.AddImpulse({0, 0, 4});
  expect({0, 0, 2}, {});
  body.AddImpulseAt({0, 0, 1}, {0, 2.5f, 0});
  expect({0, 0, 0.5f}, {1.5f, 0, 0});
  body.Explode(8, {-3, 2, 0}, 6, 4);
  expect({1.2f, 1.6f, 0}, {});
  body.Explode(8, {-7, 2, 0}, 6);
  expect({}, {});
  body.Owner().SetEulerAngles({0, 90, 0});
  body.freezesRotation = true;
  body.AddRelativeImpulse({0, 0, 2}, {5, 0, 0});
  expect({1, 0, 0}, {});
}

TEST(Rigidbody, AKinematicOneMovesAtTheNextStepAndShovesFreeOnes) {
  MakeFloor();
  Rigidbody &plough = MakeBody({-3, 0.55f, 0}), &crate = MakeBody({0, 0.5f, 0});
  plough.SetKinematic(true);
  FrameLoop::Run(3);
  ASSERT_TRUE(crate.IsSleeping());
  for (int i = 1; i <= 100; ++i) {
    const Vec3 before = plough.Owner().Position(), next{-3 + i * 0.04f, 0.55f, 0};
    plough.MovePosition(next);
    ASSERT_EQ(plough.Owner().Position(), before);
    StepPhysics();
    ASSERT_EQ(plough.Owner().Position(), next);
  }
  EXPECT_NEAR(crate.Owner().Position().x, 2, 0.15f);
}

TEST(Rigidbody, AFastOneStopsAtAThinWallAndAnIgnoredPairPasses) {
  BoxCollider& curtain = MakeBlock({-5, -5, 3}, {5, 5, 4});
  MakeBlock({-5, -5, 8}, {5, 5, 8.02f});
  Rigidbody& shell = MakeBody({}, Vec3::One() * 0.1f);
  shell.usesGravity = false;
  shell.GetComponent<Collider>()->IgnoreCollision(curtain);
  shell.SetVelocity({0, 0, 45});
  FrameLoop::Run(0.3f);
  EXPECT_NEAR(shell.Owner().Position().z, 7.8f, 0.2f);
}

TEST(Rigidbody, NothingSmallIsTossedThroughAThinWall) {
  MakeBlock({-50, -50, 1}, {50, 50, 1.05f});
  std::vector<std::pair<float, Rigidbody*>> tossed;
  for (const float speed : {2.0f, 3.0f, 4.9f, 8.0f, 15.0f, 100.0f}) {
    for (int i = 0; i < 40; ++i) {
      // Each body has its own position, and hits the wall at another time within a step.
      const Vec3 from{i * 2.0f - 40, tossed.size() / 40 * 5.0f, i * 0.0047f};
      SceneObject& object =
          i % 2 ? MakeBlock(from, from + Vec3{0.03f, 0.03f, 0.06f}).Owner() : SceneObject::Create("Ball");
      if (i % 2 == 0) {
        object.SetPosition(from);
        object.AddComponent<SphereCollider>().SetSphere({}, 0.04f);
      }
      Rigidbody& body = object.AddComponent<Rigidbody>();
      body.usesGravity = false;
      body.SetVelocity({0, 0, speed});
      tossed.emplace_back(speed, &body);
    }
  }
  FrameLoop::Run(1);
  for (const auto& [speed, body] : tossed) EXPECT_LT(body->Owner().Position().z, 1.05f) << speed << " m/s";
}

TEST(Rigidbody, AnInterpolatedOneMovesEvenlyBetweenSteps) {
  Rigidbody& body = MakeBody({});
  body.usesGravity = false;
  body.interpolates = true;
  body.SetVelocity({1, 0, 0});
  FrameLoop::Run(0.1f, 0.005f);
  for (int i = 0; i < 20; ++i) {
    const float before = body.Owner().Position().x;
    FrameLoop::Step(0.005f);
    EXPECT_NEAR(body.Owner().Position().x - before, 0.005f, 2e-4f);
  }
  // A body that is moved between two steps continues from there, also without a collider.
  SceneObject::DestroyNow(body.GetComponent<BoxCollider>());
  FrameLoop::Run(0.1f, 0.005f);
  body.Owner().SetPosition({7, 0, 0});
  FrameLoop::Run(0.1f, 0.005f);
  EXPECT_NEAR(body.Owner().Position().x, 7.1f, 0.03f);
}

TEST(Contacts, BothHearOfACollisionOnceAndMayDieOfIt) {
  CollisionRecorder& floor = MakeFloor().Owner().AddComponent<CollisionRecorder>();
  // The collider is on a child of the body's object.
  SceneObject& crate = SceneObject::Create("Crate");
  MakeBlock({0, 1, 0}, {1, 2, 1}, &crate);
  crate.AddComponent<Rigidbody>();
  CollisionRecorder& own = crate.AddComponent<CollisionRecorder>();
  const Ref<CollisionRecorder> egg = &MakeBody({5, 4, 0}).Owner().AddComponent<CollisionRecorder>();
  egg->destroysItself = true;
  egg->Owner().SetName("Egg");
  FrameLoop::Run(4);
  EXPECT_THAT(own.heard, ElementsAre("hit Floor below"));
  EXPECT_EQ(std::ranges::count(floor.heard, "hit Block above"), 1);
  EXPECT_FALSE(egg);
}

TEST(Contacts, ATriggerNoticesBodiesAndCapsulesButNoWalls) {
  MakeFloor();
  BoxCollider& zone = MakeBlock({-1, -0.5f, -1}, {1, 2, 1});
  zone.Owner().SetName("Zone");
  zone.SetTrigger(true);
  CollisionRecorder& ofZone = zone.Owner().AddComponent<CollisionRecorder>();
  CapsuleMover& walker = SceneObject::Create("Walker").AddComponent<CapsuleMover>();
  CollisionRecorder& ofWalker = walker.Owner().AddComponent<CollisionRecorder>();
  walker.Owner().SetPosition({1.4f, 1.1f, 1.4f});  // at the corner of the zone: the bounds overlap, but not the shapes
  StepPhysics(2);
  EXPECT_THAT(ofZone.heard, ElementsAre());
  walker.Move({-1, 0, 0});
  StepPhysics(4);
  walker.Move({0, 0, 1});
  StepPhysics(2);
  EXPECT_THAT(ofWalker.heard, ElementsAre("enter Zone", "exit Zone"));
  EXPECT_EQ(ofWalker.stays, 3);

  Rigidbody& crate = MakeBody({0, 4, 0});
  FrameLoop::Run(2);
  EXPECT_NEAR(crate.Owner().Position().y, 0.5f, 0.02f);
  SceneObject::Destroy(&crate.Owner());
  StepPhysics(3);
  EXPECT_THAT(ofZone.heard, ElementsAre("enter Walker", "exit Walker", "enter Block"));
}

TEST(Contacts, ATriggerNoticesWhateverBringsSomebodyInOrOut) {
  constexpr int kOther = 6;
  Physics::SetLayersCollide(0, kOther, false);
  BoxCollider& zone = MakeBlock({-1, -1, -1}, {1, 1, 1});
  zone.SetTrigger(true);
  CollisionRecorder& ear = zone.Owner().AddComponent<CollisionRecorder>();
  Rigidbody& guest = MakeBody({});
  guest.Owner().SetName("Guest");
  guest.SetKinematic(true);
  BoxCollider& form = *guest.GetComponent<BoxCollider>();
  const auto placeOf = [](bool isIn) { return Vec3{isIn ? 0 : 5.0f, 0, 0}; };
  const std::pair<const char*, std::function<void(bool)>> ways[] = {
      {"his place", [&](bool isIn) { guest.Owner().SetPosition(placeOf(isIn)); }},
      {"the zone's place", [&](bool isIn) { zone.Owner().SetPosition(placeOf(isIn)); }},
      {"his form", [&](bool isIn) { form.SetBox(placeOf(isIn), Vec3::One()); }},
      {"his body", [&](bool isIn) { guest.SetEnabled(isIn); }},
      {"his layer", [&](bool isIn) { guest.Owner().SetLayer(isIn ? 0 : kOther); }},
      {"what his layer meets", [&](bool isIn) { Physics::SetLayersCollide(0, 0, isIn); }},
      {"what he ignores", [&](bool isIn) { form.IgnoreCollision(zone, !isIn); }}};
  for (const auto& [what, bring] : ways) {
    for (const bool isIn : {false, true}) {
      StepPhysics(3);
      ear.heard.clear();
      bring(isIn);
      StepPhysics();
      EXPECT_THAT(ear.heard, ElementsAre(isIn ? "enter Guest" : "exit Guest")) << what;
    }
  }
  Physics::SetLayersCollide(0, kOther, true);
}

TEST(Joint, AHingeTurnsAboutItsAxisUpToItsLimit) {
  Rigidbody& flap = MakeBody({0, 3, 1}, {1, 0.1f, 2});
  Joint& hinge = flap.Owner().AddComponent<Joint>();
  hinge.anchor = {0, 0, -1};
  hinge.lowLimits = {-10, 0, 0};
  hinge.highLimits = {60, 0, 0};
  flap.AddImpulse({3, 0, 0});
  FrameLoop::Run(3);
  EXPECT_LT(Angle(flap.Owner().Rotation(), Quat::Euler(60, 0, 0)), 2) << flap.Owner().EulerAngles().ToString();
  EXPECT_LT(Distance(flap.Owner().TransformPoint(hinge.anchor), {0, 3, 0}), 0.02f);
}

TEST(Joint, WhatHangsAtRestFollowsItsHolderAndFallsWhenThatIsGone) {
  constexpr int kChain = 6;
  Physics::SetLayersCollide(kChain, kChain, false);
  MakeFloor();
  Rigidbody& hook = SceneObject::Create("Hook").AddComponent<Rigidbody>();
  hook.SetKinematic(true);
  hook.Owner().SetPosition({5, 5, 0});
  Rigidbody &ring = MakeBody({5, 4, 0}, Vec3::One() * 0.3f), &weight = MakeBody({5, 3, 0}, Vec3::One() * 0.3f);
  for (const auto& [body, holder] : {std::pair{&ring, &hook}, {&weight, &ring}}) {
    body->Owner().SetLayer(kChain);
    body->drag = 0.9f;
    Joint& joint = body->Owner().AddComponent<Joint>();
    joint.connectedBody = holder;
    joint.anchor = {0, 1, 0};
  }
  MakeBody({9, 900, 0}).Owner().SetLayer(kChain);  // keeps falling, so the colliders on its layer change in each step
  const auto expectAt = [&](const Vec3& place) {
    StepPhysics(9);
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return weight.IsSleeping(); }, 20));
    EXPECT_LT(Distance(weight.Owner().Position(), place), 0.5f) << weight.Owner().Position().ToString();
  };
  expectAt({5, 3, 0});
  hook.Owner().SetPosition({7, 5, 0});
  expectAt({7, 3, 0});
  SceneObject::Destroy(&ring.Owner());
  expectAt({7, 0.15f, 0});
  Physics::SetLayersCollide(kChain, kChain, true);
}

TEST(Joint, ARagDollFallsInOnePieceIsPushedAndStandsAgain) {
  constexpr int kLimbs = 6;
  Physics::SetLayersCollide(kLimbs, kLimbs, false);
  MakeFloor();
  struct Bone {
    int parent;
    Vec3 center, size, joint;
  };
  const Bone skeleton[] = {{-1, {0, 1, 0}, {0.36f, 0.2f, 0.24f}, {}},
                           {0, {0, 1.3f, 0}, {0.4f, 0.4f, 0.24f}, {0, 1.1f, 0}},
                           {1, {0, 1.65f, 0}, {0.2f, 0.24f, 0.2f}, {0, 1.5f, 0}},
                           {0, {-0.1f, 0.7f, 0}, {0.16f, 0.44f, 0.16f}, {-0.1f, 0.92f, 0}},
                           {3, {-0.1f, 0.25f, 0}, {0.14f, 0.46f, 0.14f}, {-0.1f, 0.48f, 0}},
                           {0, {0.1f, 0.7f, 0}, {0.16f, 0.44f, 0.16f}, {0.1f, 0.92f, 0}},
                           {5, {0.1f, 0.25f, 0}, {0.14f, 0.46f, 0.14f}, {0.1f, 0.48f, 0}}};
  std::vector<Rigidbody*> bones;
  for (const Bone& bone : skeleton) {
    bones.push_back(&MakeBody(bone.center, bone.size, bone.parent < 0 ? nullptr : &bones[bone.parent]->Owner()));
    bones.back()->mass = 8;
    bones.back()->Owner().SetLayer(kLimbs);
    bones.back()->SetKinematic(true);
    if (bone.parent < 0) continue;
    Joint& joint = bones.back()->Owner().AddComponent<Joint>();
    joint.connectedBody = bones[bone.parent];
    joint.anchor = bone.joint - bone.center;
  }
  FrameLoop::Run(0.5f);
  bones[0]->Owner().SetPositionAndRotation({3, 1, 0}, Quat::Euler(0, 70, 0));
  for (Rigidbody* bone : bones) bone->SetKinematic(false);
  for (const Vec3& push : {Vec3{60, 0, 40}, Vec3{0, 90, -60}}) {
    const Vec3 before = bones[0]->Owner().Position();
    bones[1]->AddImpulse(push);
    StepPhysics(9);
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return bones[0]->IsSleeping(); }, 10));
    StepPhysics(9);
    EXPECT_GT(Distance(bones[0]->Owner().Position(), before), 0.3f);
    for (const Rigidbody* bone : bones) {
      EXPECT_THAT(bone->Owner().Position().y, testing::AllOf(testing::Gt(0.04f), testing::Lt(0.5f)));
      const Joint* const joint = bone->GetComponent<Joint>();
      if (!joint) continue;
      EXPECT_LT(Distance(bone->Owner().TransformPoint(joint->anchor),
                         joint->connectedBody->Owner().TransformPoint(joint->ConnectedAnchor())),
                0.02f);
      EXPECT_LT(Angle(bone->Owner().LocalRotation(), {}), 90);
    }
  }

  for (Rigidbody* bone : bones) bone->SetKinematic(true);
  bones[0]->Owner().SetPosition({0, 5, 0});
  FrameLoop::Run(0.5f);
  EXPECT_EQ(bones[0]->Owner().Position(), (Vec3{0, 5, 0}));
  Physics::SetLayersCollide(kLimbs, kLimbs, true);
}

TEST(Rigidbody, LeavesWhatItBeginsInNoFasterThanItMay) {
  MakeFloor();
  Rigidbody& body = MakeBody({0, 0.1f, 0});
  body.maxDepenetrationVelocity = 0.5f;
  FrameLoop::Run(0.4f);
  EXPECT_NEAR(body.Owner().Position().y, 0.3f, 0.03f);
  FrameLoop::Run(1);
  EXPECT_NEAR(body.Owner().Position().y, 0.5f, 0.02f);
}
