#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/LodGroup.h"
#include "engine/render/PointLight.h"
#include "engine/render/Renderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Sun.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Widgets.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

constexpr Color kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};

struct SceneTest : testing::Test {
  void TearDown() override {
    FrameLoop::Shutdown();
    Renderer::Close();
  }

  static Camera& AddCamera() { return SceneObject::Create("Camera").AddComponent<Camera>(); }
  static MeshRenderer& Add(Mesh& mesh, const Vec3& position, const Color& color) {
    SceneObject& object = SceneObject::Create("Thing");
    object.SetPosition(position);
    MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetSharedMesh(&mesh);
    renderer.OwnMaterial().SetShader("Unlit");
    renderer.OwnMaterial().SetMainColor(color);
    return renderer;
  }
  // Returns kRed, kGreen or kBlue for the strongest channel of the pixel, or black if all are dark.
  static Color Seen(const Texture& picture, float x, float y) {
    const uint32_t pixel = picture.Pixels()[static_cast<size_t>(y * static_cast<float>(picture.Height())) *
                                                static_cast<size_t>(picture.Width()) +
                                            static_cast<size_t>(x * static_cast<float>(picture.Width()))];
    const uint32_t red = pixel & 255, green = pixel >> 8 & 255, blue = pixel >> 16 & 255;
    const uint32_t most = std::max({red, green, blue});
    return most < 100 ? Color{0, 0, 0} : most == red ? kRed : most == green ? kGreen : kBlue;
  }
};

void ExpectAllFacesOutwards(const Mesh& mesh, const char* form) {
  const std::vector<uint32_t>& indices = mesh.Indices();
  int wrong = 0;
  for (size_t i = 0; i < indices.size(); i += 3) {
    const Mesh::Point &a = mesh.Points()[indices[i]], &b = mesh.Points()[indices[i + 1]],
                      &c = mesh.Points()[indices[i + 2]];
    const Vec3 face = Cross(b.position - a.position, c.position - a.position);
    if (face.Length() < 1e-7f) continue;  // degenerate triangles at the poles
    const Vec3 middle = (a.position + b.position + c.position) / 3;
    if (Dot(face, a.normal + b.normal + c.normal) <= 0 || Dot(face, middle) < -1e-6f) ++wrong;
  }
  EXPECT_EQ(wrong, 0) << form;
  EXPECT_GT(indices.size(), 0u) << form;
}

}  // namespace

TEST(Mesh, FormsAreClosedAndFaceOutwards) {
  ExpectAllFacesOutwards(Mesh::Box({1, 2, 3}), "box");
  ExpectAllFacesOutwards(Mesh::Box({1, 2, 3}, 0.2f), "round box");
  ExpectAllFacesOutwards(Mesh::Sphere(), "sphere");
  ExpectAllFacesOutwards(Mesh::Capsule(0.3f, 2), "capsule");
  ExpectAllFacesOutwards(Mesh::Cylinder(0.5f, 1, 0.1f), "cylinder");
  ExpectAllFacesOutwards(Mesh::Cone(), "cone");
  ExpectAllFacesOutwards(Mesh::Ramp(), "ramp");
  EXPECT_EQ(Mesh::Box({1, 2, 3}, 0.2f).LocalBounds().extents, (Vec3{0.5f, 1, 1.5f}));

  Mesh joined;
  joined.Append(Mesh::Box({1, 2, 3}), Mat4::TRS({}, Quat::Euler(0, 30, 0), {-2, 1, 1}));
  ExpectAllFacesOutwards(joined, "mirrored");
}

TEST_F(SceneTest, RightIsRightUpIsUpAndNearHidesFar) {
  ASSERT_TRUE(Renderer::Open({.width = 160, .height = 90, .isOffscreen = true}));
  AddCamera();
  Add(Mesh::Box(), {2, 0, 5}, kRed);
  Add(Mesh::Plane(2, 2), {-2, -0.8f, 5}, kGreen);  // visible, from above
  Add(Mesh::Plane(2, 2), {-2, 0.8f, 5}, kRed);     // not visible, because this is its back
  Add(Mesh::Box({2, 2, 2}), {0, 1, 12}, kRed);
  Add(Mesh::Box(), {0, 1, 6}, kBlue).Owner().SetLocalScale({-1, 1, 1});
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  EXPECT_EQ(Seen(*picture, 0.7f, 0.5f), kRed);
  EXPECT_EQ(Seen(*picture, 0.3f, 0.64f), kGreen);
  EXPECT_NE(Seen(*picture, 0.3f, 0.36f), kRed);
  EXPECT_EQ(Seen(*picture, 0.5f, 0.36f), kBlue);
  EXPECT_GT(Renderer::LastFrame().drawCalls, 0);
}

TEST_F(SceneTest, WhatTheGpuAloneHasOfAMeshOutlivesItsWindow) {
  Mesh thing;
  thing.CopyTriangles(Mesh::Ramp({2, 2, 2}));
  const std::vector<Mesh::Point> points = thing.Points();
  thing.ShareEqualData();
  std::unique_ptr<Texture> pictures[2];
  for (auto& picture : pictures) {
    ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
    FrameLoop::Shutdown();
    AddCamera();
    Add(thing, {0, 0, 4}, kRed).OwnMaterial().SetShader("Standard");
    FrameLoop::Step();
    picture = Renderer::Capture();
  }
  EXPECT_EQ(pictures[0]->Pixels(), pictures[1]->Pixels());
  EXPECT_GT(std::ranges::count_if(pictures[0]->Pixels(), [](uint32_t pixel) { return (pixel & 255) > 100; }), 100);
  for (size_t i = 0; i < points.size(); ++i) {
    EXPECT_EQ(thing.GetPositions()[i], points[i].position);
    EXPECT_EQ(thing.Points()[i].normal, points[i].normal);
  }
}

TEST_F(SceneTest, CamerasDrawTheirLayersIntoPictures) {
  ASSERT_TRUE(Renderer::Open({.width = 32, .height = 32, .isOffscreen = true}));
  Camera& camera = AddCamera();
  camera.clear = CameraClear::Color;
  camera.background = {0, 0, 0};
  camera.cullingMask = 1u << 8;
  Add(Mesh::Box(), {0, 0, 2}, kRed);
  Add(Mesh::Box(), {0, 1, 3}, kBlue).Owner().SetLayer(8);
  const auto picture = camera.RenderToTexture(64, 64);
  EXPECT_EQ(Seen(*picture, 0.5f, 0.2f), kBlue);
  EXPECT_EQ(Seen(*picture, 0.5f, 0.8f), (Color{0, 0, 0}));
  camera.target = picture.get();
  camera.cullingMask = 1;
  FrameLoop::Step();
  EXPECT_EQ(Seen(*picture, 0.5f, 0.5f), kRed);
  camera.target = nullptr;
  Renderer::Close();
  EXPECT_FALSE(camera.RenderToTexture(8, 8));
}

TEST_F(SceneTest, PointsGoToTheScreenAndBack) {
  Renderer::Resize(200, 100);
  Camera& camera = AddCamera();
  camera.fieldOfView = 90;
  camera.Owner().SetPosition({0, 1, 0});
  EXPECT_EQ(camera.Aspect(), 2);
  const Vec3 point = camera.WorldToViewport({1, 1, 2});
  EXPECT_NEAR(point.x, 0.625f, 1e-4f);
  EXPECT_NEAR(point.y, 0.5f, 1e-4f);
  EXPECT_NEAR(point.z, 2, 1e-4f);
  EXPECT_LT(Distance(camera.ViewportToWorld(point), {1, 1, 2}), 1e-4f);

  camera.viewport = {0.5f, 0, 0.5f, 1};
  camera.Owner().SetEulerAngles({10, 130, 0});
  const Vec3 target{3, -0.5f, -4};
  const Vec3 screen = camera.WorldToScreen(target);
  const Ray ray = camera.ScreenToRay({screen.x, screen.y});
  EXPECT_LT(Cross(ray.direction, (target - ray.origin).Normalized()).Length(), 1e-4f);
  EXPECT_TRUE(camera.Sees({target, {0.1f, 0.1f, 0.1f}}));
  EXPECT_FALSE(camera.Sees({-target, {0.1f, 0.1f, 0.1f}}));
}

TEST_F(SceneTest, MaterialsAreSharedOrOnesOwn) {
  Material steel("Lit Rim");
  steel.SetFloat("_Smoothness", 0.8f);
  MeshRenderer& first = Add(Mesh::Box(), {}, kRed);
  MeshRenderer& second = Add(Mesh::Box(), {}, kRed);
  first.SetSharedMaterial(&steel);
  second.SetSharedMaterial(&steel);
  second.OwnMaterial().SetFloat("_Smoothness", 0.1f);
  EXPECT_EQ(first.SharedMaterial(), &steel);
  EXPECT_EQ(steel.GetFloat("_Smoothness"), 0.8f);
  EXPECT_EQ(second.SharedMaterial()->Shader(), "Lit Rim");

  MeshRenderer& copy = SceneObject::Clone(second);
  copy.OwnMaterial().SetFloat("_Smoothness", 0.5f);
  EXPECT_EQ(second.OwnMaterial().GetFloat("_Smoothness"), 0.1f);
  EXPECT_EQ(copy.SharedMesh(), &Mesh::Box());
  EXPECT_EQ(steel.GetFloat("_RimPower"), 0.4f);
  EXPECT_FALSE(steel.Has("_Unheard"));
}

TEST(Material, IsReadFromAFile) {
  const TestFolder folder;
  Resources::SetRoot(folder.path);
  folder.Write("Cloth.png", Texture::FromPixels(1, 1, {0xff0000ff})->ToPng());
  folder.Write("Cloth.json", R"({ "shader": "Lit Rim", "colors": { "_Color": "#ff0000" },
    "numbers": { "_Smoothness": 0.25 }, "textures": { "_MainTex": "Cloth" } })");
  Material* const cloth = Resources::Load<Material>("Cloth");
  ASSERT_TRUE(cloth);
  EXPECT_EQ(cloth->GetFloat("_Smoothness"), 0.25f);
  EXPECT_EQ(cloth->MainColor(), kRed);
  EXPECT_EQ(cloth->MainTexture(), Resources::Load<Texture>("Cloth"));
  EXPECT_TRUE(cloth->MainTexture());
}

TEST_F(SceneTest, ALevelOfDetailGroupShowsOneLevel) {
  ASSERT_TRUE(Renderer::Open({.width = 32, .height = 32, .isOffscreen = true}));
  Camera& camera = AddCamera();
  camera.clear = CameraClear::Color;
  camera.background = {0, 0, 0};
  MeshRenderer& fine = Add(Mesh::Box(), {0, 0, 2}, kRed);
  MeshRenderer& coarse = Add(Mesh::Box(), {0, 0, 2}, kBlue);
  LodGroup& group = SceneObject::Create("Group").AddComponent<LodGroup>();
  group.levels = {{0.4f, {&fine}}, {0.1f, {&coarse}}};
  const auto seenFrom = [&](float z) {
    camera.Owner().SetPosition({0, 0, z});
    FrameLoop::Step();
    return Seen(*Renderer::Capture(), 0.5f, 0.5f);
  };
  EXPECT_EQ(seenFrom(0), kRed);
  EXPECT_EQ(seenFrom(-2), kBlue);
  EXPECT_EQ(seenFrom(-8), (Color{0, 0, 0}));
  EXPECT_EQ(group.CurrentLevel(), 2);
  group.forcedLevel = 0;
  EXPECT_EQ(seenFrom(-2), kRed);
  // While the group is disabled, both levels are drawn.
  group.SetEnabled(false);
  fine.SetEnabled(false);
  EXPECT_EQ(seenFrom(-2), kBlue);
}

TEST_F(SceneTest, SpritesAreSeenFromBothSidesAndInPart) {
  ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
  Camera& camera = AddCamera();
  camera.clear = CameraClear::Color;
  camera.background = {0, 0, 0};
  const auto texture = Texture::FromPixels(2, 1, {0xff0000ff, 0xffff0000});  // a red and a blue pixel
  const auto sprite = Sprite::Make("flag", texture.get(), {0, 0, 2, 1});
  SpriteRenderer& flag = SceneObject::Create("Flag").AddComponent<SpriteRenderer>();
  flag.SetSprite(sprite.get());
  flag.Owner().SetPosition({0, 0, 1});
  flag.Owner().SetLocalScale({50, 100, 1});
  EXPECT_NEAR(flag.WorldBounds().extents.x, 0.5f, 1e-4f);
  const auto seenAt = [&](float x, float y) {
    FrameLoop::Step();
    return Seen(*Renderer::Capture(), x, y);
  };
  EXPECT_EQ(seenAt(0.2f, 0.5f), kRed);
  EXPECT_EQ(seenAt(0.8f, 0.5f), kBlue);
  flag.OwnMaterial().SetFloat("_Arc1", 90);  // hides the last quarter of the circle, at the upper left
  EXPECT_EQ(seenAt(0.2f, 0.3f), (Color{0, 0, 0}));
  EXPECT_EQ(seenAt(0.2f, 0.7f), kRed);
  flag.Owner().SetEulerAngles({0, 180, 0});
  EXPECT_EQ(seenAt(0.2f, 0.7f), kBlue);
}

TEST_F(SceneTest, LinesFaceTheCameraAndTrailsFollow) {
  ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
  Camera& camera = AddCamera();
  camera.clear = CameraClear::Color;
  camera.background = {0, 0, 0};
  LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
  line.startWidth = line.endWidth = 0.4f;
  line.startColor = line.endColor = kRed;
  line.points = {{-1, 0, 2}, {1, 0, 2}};
  TrailRenderer& trail = SceneObject::Create("Arrow").AddComponent<TrailRenderer>();
  trail.startWidth = trail.endWidth = 0.4f;
  trail.startColor = trail.endColor = kBlue;
  trail.seconds = 1;
  trail.Owner().SetPosition({0, -0.8f, 2});
  FrameLoop::Step(0.1f);
  trail.Owner().SetPosition({0.8f, -0.8f, 2});
  FrameLoop::Step(0.1f);
  auto picture = Renderer::Capture();
  EXPECT_EQ(Seen(*picture, 0.3f, 0.5f), kRed);
  EXPECT_EQ(Seen(*picture, 0.65f, 0.84f), kBlue);
  line.usesWorldSpace = false;
  line.Owner().SetPosition({0, 0.6f, 0});
  FrameLoop::Run(1.2f, 0.1f);
  picture = Renderer::Capture();
  EXPECT_EQ(Seen(*picture, 0.3f, 0.5f), (Color{0, 0, 0}));
  EXPECT_EQ(Seen(*picture, 0.3f, 0.24f), kRed);
  EXPECT_EQ(Seen(*picture, 0.65f, 0.84f), (Color{0, 0, 0}));
}

TEST_F(SceneTest, WhatLiesInFrontShowsThroughAWallButHidesItself) {
  ASSERT_TRUE(Renderer::Open({.width = 32, .height = 32, .isOffscreen = true}));
  AddCamera();
  Add(Mesh::Box(), {0, 0, 1}, kBlue);
  Add(Mesh::Box(), {0, 0, 3}, kRed).liesInFront = true;
  Add(Mesh::Box({4, 4, 1}), {0, 0, 5}, kGreen).liesInFront = true;
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  EXPECT_EQ(Seen(*picture, 0.5f, 0.5f), kRed);
  EXPECT_EQ(Seen(*picture, 0.5f, 0.2f), kGreen);
  EXPECT_EQ(Seen(*picture, 0.5f, 0.05f), kBlue);
}

TEST_F(SceneTest, WhatAWindowCoversIsNotDrawnAndAPreviewGoesWithoutEffects) {
  ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
  Camera& camera = AddCamera();
  SceneObject::Create("Sun").AddComponent<Sun>();
  Add(Mesh::Box(), {0, 0, 3}, kRed);
  const auto calls = [] {
    FrameLoop::Step();
    return Renderer::LastFrame().drawCalls;
  };
  const int whole = calls();
  camera.isPreview = true;
  const int plain = calls();
  EXPECT_LE(plain, 4);
  EXPECT_GT(whole, plain + 10);
  EXPECT_EQ(Seen(*Renderer::Capture(), 0.5f, 0.5f), kRed);

  Image& window = widgets::AddImage(widgets::AddCanvas("Canvas").Owner(), "Window", Shape::Plain, kGreen);
  window.Rectangle().Fill();
  EXPECT_EQ(calls(), 1);
  EXPECT_EQ(Seen(*Renderer::Capture(), 0.5f, 0.5f), kGreen);
  window.SetColor(kGreen.WithAlpha(0.1f));
  EXPECT_EQ(calls(), plain + 1);
  window.SetColor(kGreen);
  window.Owner().SetLocalEulerAngles({0, 0, 10});
  EXPECT_EQ(calls(), plain + 1);
}

TEST_F(SceneTest, TheLowestQualityHasTheShadowsOfWhatStandsStillAndTheLightThatCountsMost) {
  Renderer::SetQuality(0);
  ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
  AddCamera();
  SceneObject::Create("Air").AddComponent<Environment>().ambientPower = 0;
  Sun& sun = SceneObject::Create("Sun").AddComponent<Sun>();
  sun.stillLayers = 1;
  sun.stillSize = Vec3::One() * 30;
  MeshRenderer& wall = Add(Mesh::Box(), {0, 0, 10}, Color());
  wall.OwnMaterial().SetShader("Lit");
  wall.Owner().SetLocalScale({20, 20, 1});
  sun.color = kRed;
  // Two boxes behind the camera, of which only the shadows are visible. Only the left box is static.
  Add(Mesh::Box(), {-3, 0, -5}, kBlue).Owner().SetLocalScale({3, 3, 1});
  MeshRenderer& moving = Add(Mesh::Box(), {3, 0, -5}, kBlue);
  moving.Owner().SetLocalScale({3, 3, 1});
  moving.Owner().SetLayer(10);
  FrameLoop::Step();
  const int firstCalls = Renderer::LastFrame().drawCalls;
  EXPECT_EQ(Seen(*Renderer::Capture(), 0.25f, 0.5f), (Color{0, 0, 0}));
  EXPECT_EQ(Seen(*Renderer::Capture(), 0.75f, 0.5f), kRed);

  for (const auto& [color, power] : {std::pair{kBlue, 3.0f}, std::pair{kGreen, 4.0f}, std::pair{kBlue, 3.5f}}) {
    PointLight& light = SceneObject::Create("Light").AddComponent<PointLight>();
    light.Owner().SetPosition({-3, 0, 8.5f});
    light.color = color;
    light.power = power;
  }
  FrameLoop::Step();
  EXPECT_LT(Renderer::LastFrame().drawCalls, firstCalls) << "the shadows are drawn once";
  EXPECT_EQ(Seen(*Renderer::Capture(), 0.25f, 0.5f), kGreen);
  Renderer::SetQuality(3);
}

TEST_F(SceneTest, ACameraThatAddsToThePictureDrawsNoShadowsOfItsOwn) {
  ASSERT_TRUE(Renderer::Open({.width = 64, .height = 64, .isOffscreen = true}));
  AddCamera();
  SceneObject::Create("Sun").AddComponent<Sun>();
  Add(Mesh::Box(), {0, 0, 3}, kRed);
  FrameLoop::Step();
  const Renderer::FrameCost alone = Renderer::LastFrame();
  Camera& weapon = AddCamera();
  weapon.clear = CameraClear::Depth;
  weapon.cullingMask = 0;
  FrameLoop::Step();
  EXPECT_EQ(Renderer::LastFrame().drawCalls, alone.drawCalls);
  EXPECT_EQ(Renderer::LastFrame().triangles, alone.triangles);
}
