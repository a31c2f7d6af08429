#include <gtest/gtest.h>

#include "engine/effects/Decal.h"
#include "engine/effects/EffectTexture.h"
#include "engine/effects/LensFlare.h"
#include "engine/effects/Outliner.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;
using Reach = ParticleSystem::Reach;

namespace {

constexpr int kRed = 0, kGreen = 1, kBlue = 2;

struct Effects : testing::Test {
  void TearDown() override {
    FrameLoop::Shutdown();
    Renderer::Close();
  }

  ParticleSystem& AddSystem(int burst, float lifetime, SceneObject* parent = nullptr) {
    ParticleSystem& system = SceneObject::Create("System", parent).AddComponent<ParticleSystem>();
    system.Stop();
    system.playsOnWake = false;
    system.burst = burst;
    system.lifetime = {lifetime};
    system.picture = &square;
    return system;
  }
  static void Open() {
    ASSERT_TRUE(Renderer::Open({.width = 100, .height = 100, .isOffscreen = true}));
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.fieldOfView = 90;  // at 5 metres, a pixel is 10 centimetres
    camera.clear = CameraClear::Color;
    camera.background = {0, 0, 0};
  }
  static SceneObject& AddBoard(float side, const Vec3& position, const Color& color) {
    MeshRenderer& renderer = SceneObject::Create("Board").AddComponent<MeshRenderer>();
    renderer.Owner().SetPosition(position);
    renderer.SetSharedMesh(&Mesh::Box({side, side, 0.01f}));
    renderer.OwnMaterial().SetShader("Unlit");
    renderer.OwnMaterial().SetMainColor(color);
    return renderer.Owner();
  }
  // Returns the colour channel `part` of the pixel at `x` in the middle row of the next frame.
  static int Seen(int x, int part) {
    FrameLoop::Step();
    return Renderer::Capture()->Pixels()[50 * 100 + x] >> (8 * part) & 255;
  }

  EffectTexture square{"size = 4"};
};

}  // namespace

TEST_F(Effects, ASystemLivesAsLongAsItsLastChildAndThenStopsOnce) {
  ParticleSystem& parent = AddSystem(3, 0.5f);
  ParticleSystem& child = AddSystem(0, 1, &SceneObject::Create("Between", &parent.Owner()));
  child.duration = 1;
  child.rate = 10;
  parent.stopAction = ParticleStopAction::DisableObject;
  FrameLoop::Step();
  parent.Owner().SetActive(true);
  int stops = 0;
  parent.OnStopped.Add(&parent, [&] { ++stops; });

  parent.Play();
  FrameLoop::Run(0.25f);
  EXPECT_EQ(parent.ParticleCount(), 3);
  FrameLoop::Run(0.8f);
  EXPECT_FALSE(parent.IsAlive(Reach::Alone));
  EXPECT_TRUE(parent.IsAlive());
  EXPECT_FALSE(child.IsEmitting());
  EXPECT_EQ(child.PlayTime(), 1);
  EXPECT_NEAR(child.ParticleCount(), 10, 1);
  EXPECT_EQ(stops, 0);
  FrameLoop::Run(1.1f);
  EXPECT_EQ(stops, 1);
  EXPECT_FALSE(parent.Owner().IsActive());
  parent.Play();
  EXPECT_FALSE(parent.IsAlive()) << "asleep";
}

TEST_F(Effects, WhatFliesOffABodyFallsPastItToTheGround) {
  SceneObject::Create("Floor").AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {20, 1, 20});
  SceneObject& body = SceneObject::Create("Body");
  body.SetLayer(9);
  body.AddComponent<BoxCollider>().SetBox({0, 0.9f, 0}, {0.6f, 1.8f, 0.6f});
  ParticleSystem& pieces = AddSystem(4, 9);
  pieces.ground = ParticleGround::Bounce;
  pieces.gravity = 1;
  pieces.Owner().SetPosition({0, 1.7f, 0});
  pieces.Emit(4);
  FrameLoop::Run(2);
  EXPECT_LT(pieces.Middle().y, 0.5f);
}

TEST_F(Effects, StopLetsParticlesLiveAndClearDoesNot) {
  ParticleSystem& parent = AddSystem(2, 10);
  ParticleSystem& child = AddSystem(1, 10, &parent.Owner());
  parent.duration = 1;
  parent.isLooping = true;
  parent.most = 9;
  parent.Play(Reach::Alone);
  FrameLoop::Run(2.5f);
  EXPECT_EQ(parent.ParticleCount(), 6);
  EXPECT_FALSE(child.IsAlive());
  parent.Play();
  FrameLoop::Step();
  EXPECT_EQ(parent.ParticleCount(), 6) << "a run goes on";
  parent.SetPlayTime(0);
  FrameLoop::Step();
  EXPECT_EQ(parent.ParticleCount(), 8);

  parent.Stop();
  FrameLoop::Run(2);
  EXPECT_EQ(parent.ParticleCount(), 8);
  parent.Emit(5);
  EXPECT_EQ(parent.ParticleCount(), 9);
  parent.Clear(Reach::Alone);
  EXPECT_TRUE(parent.IsAlive());
  parent.Clear();
  EXPECT_FALSE(parent.IsAlive());
}

TEST_F(Effects, TheFrameRateChangesNeitherReachNorTrails) {
  SceneObject::Create("Camera").AddComponent<Camera>();
  for (const float step : {0.005f, 0.1f}) {
    ParticleSystem& blast = AddSystem(1, 5);
    blast.speed = {12};
    blast.drag = 6;
    blast.subEmitter = &AddSystem(0, 5, &blast.Owner());
    blast.subRate = 20;
    blast.Play();
    blast.Owner().SetPosition({0, 0, 10});  // moved after it started to play, like effects from a pool
    FrameLoop::Step(step);
    FrameLoop::Run(2, step);
    EXPECT_NEAR(blast.WorldBounds().center.z, 12, 0.01f);
    EXPECT_NEAR(blast.subEmitter->ParticleCount(), 40, 2);

    ParticleSystem& trail = AddSystem(0, 5);
    trail.duration = 5;
    trail.perMetre = 4;
    trail.Play();
    for (float z = 0; z < 10.001f; z += step * 10) {
      trail.Owner().SetPosition({0, 0, z});
      FrameLoop::Step(step);
    }
    EXPECT_NEAR(trail.ParticleCount(), 40, 1);
  }
}

TEST_F(Effects, APictureIsWorkedOutOfItsFormulas) {
  const EffectTexture picture(
      "size = 2 // tiny\nvariants = 2\ncover = 0\nrepeat 2: u = i + 1; cover = cover + u/5*(x > 0)\n"
      "shade = k*(y > 0)");
  std::vector<uint32_t> coverAndShade = picture.GetTexture()->Pixels();
  for (uint32_t& pixel : coverAndShade) pixel >>= 16;
  EXPECT_EQ(coverAndShade, (std::vector<uint32_t>{0, 0x9900, 0xff, 0x99ff, 0, 0x9900, 0, 0x9900}));
  for (const char* wrong : {"cover", "cover = nobody", "size = 0", "size = 9999", "repeat 999: u = 1", "repeat"}) {
    EXPECT_THROW(EffectTexture{wrong}, std::invalid_argument) << wrong;
  }
}

TEST_F(Effects, ASystemIsOneCallAndIsSeenHoweverShortItsLife) {
  Open();
  ParticleSystem& system = AddSystem(50, 0.001f);
  system.Owner().SetPosition({0, 0, 5});
  system.size = {1};
  system.startColor = {0, 1, 0};
  EXPECT_LT(Seen(50, kGreen), 5);
  const int calls = Renderer::LastFrame().drawCalls;
  system.Play();
  EXPECT_GT(Seen(50, kGreen), 100);
  EXPECT_EQ(Renderer::LastFrame().drawCalls, calls + 1);
  EXPECT_LT(Seen(50, kGreen), 5);
}

TEST_F(Effects, AStreakThatPassesTheEyeStaysThin) {
  Open();
  ParticleSystem& streak = AddSystem(1, 2);
  streak.Owner().SetPosition({0.1f, 0, -1});
  streak.followsObject = true;
  streak.facing = ParticleFacing::Flight;
  streak.speed = {1};
  streak.stretch = 3;
  streak.size = {0.06f};
  streak.mostAngle = 2;
  streak.Play();
  FrameLoop::Step();
  const Vec3 reach = streak.DrawnMesh()->LocalBounds().extents;
  EXPECT_NEAR(reach.z, 1.5f, 0.1f);
  EXPECT_LT(reach.y, 0.002f);

  streak.longestAngle = 5;
  FrameLoop::Step();
  EXPECT_LT(streak.DrawnMesh()->LocalBounds().extents.z, 0.01f);
}

TEST_F(Effects, AParticleThatFollowsAnObjectKeepsTheScaleOfThatObject) {
  Open();
  ParticleSystem& dot = AddSystem(1, 100);
  dot.Owner().SetPosition({0, 0, 5});
  dot.facing = ParticleFacing::Object;
  dot.turn = {0};
  dot.size = {1};
  dot.followsObject = dot.scalesWithObject = true;
  dot.Play();
  for (const float scale : {1.0f, 4.0f, 0.5f}) {
    dot.Owner().SetLocalScale(Vec3::One() * scale);
    FrameLoop::Step();
    EXPECT_NEAR(dot.DrawnMesh()->LocalBounds().extents.x, scale / 2, 0.01f);
  }
}

TEST_F(Effects, ADecalTintsItsSurfaceAndMovesWithIt) {
  Open();
  SceneObject& board = AddBoard(8, {0, 0, 5}, {0.7f, 0.7f, 0.7f});
  const int plain = Seen(50, kRed);
  EffectTexture neutral("shade = 0.5");
  SceneObject::Create("Mark").AddComponent<Decal>().Put({&neutral, {1, 0, 1}, {1}}, {0, 0, 4.99f}, {0, 0, -1}, &board);
  EXPECT_LT(Seen(50, kGreen), plain / 2);
  EXPECT_NEAR(Seen(50, kRed), plain, 25);
  board.SetPosition({2, 0, 5});
  EXPECT_NEAR(Seen(50, kGreen), plain, 2);
  EXPECT_LT(Seen(70, kGreen), plain / 2);
}

TEST_F(Effects, AnOutlineRunsAroundAThingAndThroughWallsOnlyIfAsked) {
  Open();
  Material look("Outline");
  look.SetColor("_OutlineColor", {1, 0, 0});
  look.SetFloat("_Outline", 0.32f);  // four pixels wide
  Outliner& outline = AddBoard(2, {0, 0, 5}, {0, 0, 1}).AddComponent<Outliner>();
  outline.material = &look;
  EXPECT_LT(Seen(58, kRed), 50);
  EXPECT_GT(Seen(62, kRed), 200);
  EXPECT_LT(Seen(66, kRed), 50);

  ParticleSystem& smoke = AddSystem(1, 9);
  smoke.Owner().SetPosition({0, 0, 4});
  smoke.size = {3};
  smoke.startColor = {0, 0, 0};
  smoke.Play();
  EXPECT_LT(Seen(62, kRed), 50) << "smoke hides it";
  smoke.Clear();
  AddBoard(4, {0, 0, 3}, {0, 0, 0});
  EXPECT_LT(Seen(62, kRed), 50);
  smoke.Play();
  look.SetShader("Outline XRay");
  EXPECT_GT(Seen(62, kRed), 200);
  EXPECT_LT(Seen(58, kRed) + Seen(58, kBlue), 50);
  outline.SetEnabled(false);
  EXPECT_LT(Seen(62, kRed), 50);
}

TEST_F(Effects, AFlareIsMirroredThroughTheMiddleAndHiddenByAllButItsCarrier) {
  Open();
  SceneObject& copter = SceneObject::Create("Copter");
  copter.SetPosition({2, 0, 5});
  copter.AddComponent<SphereCollider>();
  LensFlare& flare = SceneObject::Create("Light", &copter).AddComponent<LensFlare>();
  flare.picture = &square;
  flare.spots = {{.place = 2, .size = {0.1f, 0.1f}}};
  FrameLoop::Run(0.2f, 0.1f);
  EXPECT_GT(Seen(30, kRed), 150);
  EXPECT_LT(Seen(50, kRed), 20);
  ParticleSystem& smoke = SceneObject::Create("Smoke").AddComponent<ParticleSystem>();
  smoke.size = {2};
  for (const float aside : {-2.0f, 1.0f}) {
    EXPECT_GT(Seen(30, kRed), 150);
    smoke.Owner().SetPosition({aside, 0, 2.5f});
    smoke.Emit(1);
    FrameLoop::Run(0.2f, 0.1f);
  }
  EXPECT_LT(Seen(30, kRed), 20) << "smoke hides it";
  smoke.Clear();
  FrameLoop::Run(0.2f, 0.1f);
  EXPECT_GT(Seen(30, kRed), 150);
  SceneObject::Create("Wall").AddComponent<BoxCollider>().SetBox({0, 0, 3}, {9, 9, 1});
  FrameLoop::Run(0.2f, 0.1f);
  EXPECT_LT(Seen(30, kRed), 20);
}
