// A small yard at the end of an afternoon, with a fighter in it: what the renderer can do, in one picture.

#include "engine/base/Time.h"
#include "engine/describe/ClassInfo.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Sun.h"
#include "engine/render/Visual.h"
#include "engine/scene/Scenes.h"

namespace engine {

namespace {

constexpr Color kConcrete = Color::FromBytes(168, 166, 162), kPale = Color::FromBytes(204, 204, 200),
                kSteel = Color::FromBytes(70, 76, 86), kBlack = Color::FromBytes(30, 32, 37),
                kOrange = Color::FromBytes(226, 92, 28), kTeal = Color::FromBytes(20, 104, 118),
                kSand = Color::FromBytes(158, 146, 124), kOlive = Color::FromBytes(74, 82, 76),
                kSkin = Color::FromBytes(196, 146, 118);

Mat4 At(const Vec3& position, const Vec3& degrees = {}, const Vec3& scale = Vec3::One()) {
  return Mat4::TRS(position, Quat::Euler(degrees), scale);
}

// A capsule from joint to joint.
void AddLimb(Mesh& mesh, const Vec3& from, const Vec3& to, float radius, const Color& color) {
  const Vec3 along = to - from;
  mesh.Append(Mesh::Capsule(radius, along.Length() + 2 * radius),
              Mat4::TRS((from + to) / 2, Quat::FromTo(Vec3::Up(), along), Vec3::One()), color);
}

// The rifle points along z, its grip at the origin. Two parts: steel, and the sight's lens.
void AddRifle(Mesh& mesh, const Mat4& place) {
  const auto box = [&](const Vec3& size, const Vec3& at, const Color& color, float tilt = 0) {
    mesh.Append(Mesh::Box(size, std::min({size.x, size.y, size.z}) * 0.2f), place * At(at, {tilt, 0, 0}), color);
  };
  box({0.052f, 0.085f, 0.30f}, {0, 0.075f, 0.06f}, kSteel);          // receiver
  box({0.046f, 0.062f, 0.26f}, {0, 0.082f, 0.33f}, kSand);           // hand guard
  box({0.030f, 0.016f, 0.50f}, {0, 0.124f, 0.20f}, kBlack);          // rail
  box({0.040f, 0.110f, 0.050f}, {0, -0.005f, -0.005f}, kBlack, 18);  // grip
  box({0.034f, 0.170f, 0.062f}, {0, -0.035f, 0.125f}, kSand, -14);   // magazine
  box({0.038f, 0.050f, 0.16f}, {0, 0.078f, -0.16f}, kBlack);         // stock
  box({0.044f, 0.130f, 0.060f}, {0, 0.050f, -0.25f}, kSand);         // butt
  box({0.050f, 0.056f, 0.11f}, {0, 0.160f, 0.06f}, kBlack);          // sight
  mesh.Append(Mesh::Cylinder(0.011f, 0.24f), place * At({0, 0.085f, 0.56f}, {90, 0, 0}), kBlack);
  mesh.Append(Mesh::Cylinder(0.018f, 0.07f, 0.004f), place * At({0, 0.085f, 0.69f}, {90, 0, 0}), kSteel);
}
void AddLens(Mesh& mesh, const Mat4& place) {
  mesh.Append(Mesh::Box({0.034f, 0.038f, 0.004f}), place * At({0, 0.160f, 0.117f}));
  mesh.Append(Mesh::Box({0.034f, 0.038f, 0.004f}), place * At({0, 0.160f, 0.003f}));
}

// Looks along z. Parts: cloth, gear, lights.
std::unique_ptr<Mesh> MakeFighter() {
  auto body = std::make_unique<Mesh>();
  const Mat4 rifle = At({0.11f, 1.13f, 0.28f}, {-22, -60, 0});
  const Vec3 hands[] = {rifle.TransformPoint({0, 0.045f, 0.33f}), rifle.TransformPoint({0, 0.01f, -0.01f})};
  const auto box = [&](const Vec3& size, float roundness, const Vec3& at, const Color& color, const Vec3& turn = {}) {
    body->Append(Mesh::Box(size, roundness), At(at, turn), color);
  };
  const auto ball = [&](float radius, const Vec3& at, const Vec3& scale, const Color& color) {
    body->Append(Mesh::Sphere(radius), At(at, {}, scale), color);
  };
  for (const float side : {-1.0f, 1.0f}) {
    const Vec3 ankle{side * 0.17f, 0.14f, side * -0.05f}, knee{side * 0.155f, 0.51f, 0.05f - side * 0.03f};
    const Vec3 hip{side * 0.10f, 0.92f, 0}, shoulder{side * 0.23f, 1.44f, -0.02f};
    const Vec3 elbow = side > 0 ? Vec3{0.37f, 1.19f, 0.05f} : Vec3{-0.36f, 1.20f, 0.15f};
    const Vec3 hand = hands[side > 0];
    AddLimb(*body, ankle, knee, 0.070f, kOlive);
    AddLimb(*body, knee, hip, 0.095f, kOlive);
    AddLimb(*body, shoulder, elbow, 0.070f, kOlive);
    AddLimb(*body, elbow, Lerp(elbow, hand, 0.8f), 0.055f, kOlive);
    box({0.06f, 0.17f, 0.13f}, 0.02f, {side * 0.225f, 0.72f, 0.01f}, kOlive, {0, 0, side * 6});  // pocket
  }
  box({0.36f, 0.26f, 0.25f}, 0.10f, {0, 0.95f, 0}, kOlive);
  box({0.42f, 0.48f, 0.25f}, 0.11f, {0, 1.28f, 0}, kOlive);
  ball(0.10f, {0, 1.655f, 0.015f}, {0.95f, 1.15f, 1}, kBlack);
  AddLimb(*body, {0, 1.48f, 0}, {0, 1.57f, 0.01f}, 0.062f, kBlack);

  body->BeginPart();
  for (const float side : {-1.0f, 1.0f}) {
    const float forward = side * -0.05f;
    box({0.125f, 0.13f, 0.20f}, 0.05f, {side * 0.17f, 0.10f, forward}, kBlack, {0, side * 10, 0});  // boot
    box({0.120f, 0.085f, 0.30f}, 0.04f, {side * 0.175f, 0.045f, forward + 0.05f}, kBlack, {0, side * 10, 0});
    box({0.13f, 0.14f, 0.07f}, 0.03f, {side * 0.158f, 0.52f, 0.125f - side * 0.03f}, kSteel, {-4, 0, 0});
    box({0.14f, 0.15f, 0.17f}, 0.05f, {side * 0.265f, 1.43f, -0.02f}, kSand, {0, 0, side * -16});  // shoulder
    box({0.10f, 0.11f, 0.11f}, 0.04f, side > 0 ? Vec3{0.385f, 1.18f, 0.04f} : Vec3{-0.375f, 1.19f, 0.14f}, kSteel);
    box({0.085f, 0.10f, 0.095f}, 0.035f, hands[side > 0], kBlack, {0, 30, side * 30});
    body->Append(Mesh::Cylinder(0.050f, 0.04f, 0.012f), At({side * 0.122f, 1.65f, 0}, {0, 0, 90}), kSteel);  // ear
    box({0.055f, 0.30f, 0.29f}, 0.02f, {side * 0.125f, 1.40f, 0.005f}, kSteel);                              // strap
  }
  box({0.38f, 0.34f, 0.31f}, 0.06f, {0, 1.27f, 0.005f}, kSand);  // vest
  box({0.26f, 0.10f, 0.30f}, 0.04f, {0, 1.44f, 0.005f}, kSand);
  box({0.375f, 0.06f, 0.27f}, 0.02f, {0, 1.035f, 0}, kBlack);  // belt
  for (int i = -1; i <= 1; ++i) box({0.100f, 0.14f, 0.06f}, 0.018f, {i * 0.112f, 1.18f, 0.17f}, kSteel);
  box({0.09f, 0.13f, 0.10f}, 0.025f, {-0.21f, 1.00f, 0.02f}, kSand);  // pouch
  box({0.08f, 0.20f, 0.10f}, 0.025f, {0.235f, 0.88f, 0.00f}, kBlack, {0, 0, 6});
  box({0.30f, 0.40f, 0.16f}, 0.06f, {0, 1.32f, -0.22f}, kSteel);    // backpack
  ball(0.138f, {0, 1.70f, -0.005f}, {0.97f, 0.94f, 1.10f}, kSand);  // helmet
  box({0.25f, 0.06f, 0.27f}, 0.028f, {0, 1.675f, -0.005f}, kSand);
  box({0.05f, 0.05f, 0.05f}, 0.01f, {0, 1.775f, 0.125f}, kBlack, {-35, 0, 0});
  box({0.205f, 0.085f, 0.09f}, 0.035f, {0, 1.635f, 0.085f}, kBlack);  // goggles
  box({0.12f, 0.085f, 0.09f}, 0.035f, {0, 1.565f, 0.085f}, kSteel);   // mask
  AddRifle(*body, rifle);

  body->BeginPart();
  box({0.165f, 0.045f, 0.03f}, 0.014f, {0, 1.637f, 0.122f}, {});
  AddLens(*body, rifle);
  return body;
}

// 6 m long, 2.5 m wide and high.
std::unique_ptr<Mesh> MakeContainer() {
  auto container = std::make_unique<Mesh>();
  container->Append(Mesh::Box({2.34f, 2.4f, 5.9f}), At({0, 1.25f, 0}));
  for (int i = 0; i < 19; ++i) {
    container->Append(Mesh::Box({2.44f, 2.2f, 0.15f}, 0.02f), At({0, 1.25f, (i - 9) * 0.3f}));
  }
  for (const float end : {-1.0f, 1.0f}) {
    for (const float side : {-1.0f, 1.0f}) {
      container->Append(Mesh::Box({0.16f, 2.5f, 0.16f}, 0.02f), At({side * 1.17f, 1.25f, end * 2.92f}));
      container->Append(Mesh::Box({0.14f, 0.14f, 5.9f}, 0.02f), At({side * 1.18f, end > 0 ? 2.43f : 0.07f, 0}));
      container->Append(Mesh::Cylinder(0.025f, 2.2f), At({side * 0.45f, 1.25f, end * 2.99f}));
    }
    container->Append(Mesh::Box({2.4f, 0.14f, 0.14f}, 0.02f), At({0, 2.43f, end * 2.93f}));
    container->Append(Mesh::Box({2.4f, 0.14f, 0.14f}, 0.02f), At({0, 0.07f, end * 2.93f}));
  }
  return container;
}

std::unique_ptr<Mesh> MakeCrate() {
  auto crate = std::make_unique<Mesh>();
  crate->Append(Mesh::Box({0.92f, 0.92f, 0.92f}, 0.01f), At({0, 0.5f, 0}), Color{0.82f, 0.82f, 0.82f});
  for (const float a : {-1.0f, 1.0f}) {
    for (const float b : {-1.0f, 1.0f}) {
      crate->Append(Mesh::Box({0.12f, 1.0f, 0.12f}, 0.025f), At({a * 0.44f, 0.5f, b * 0.44f}));
      crate->Append(Mesh::Box({1.0f, 0.12f, 0.12f}, 0.025f), At({0, 0.5f + a * 0.44f, b * 0.44f}));
      crate->Append(Mesh::Box({0.12f, 0.12f, 1.0f}, 0.025f), At({a * 0.44f, 0.5f + b * 0.44f, 0}));
    }
  }
  return crate;
}

// Slabs with worn edges and a fine grain.
std::unique_ptr<Texture> MakeSlabs() {
  constexpr int kSize = 512, kSlab = 256;
  std::vector<uint32_t> pixels(kSize * kSize);
  uint32_t seed = 7;
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      seed = seed * 1664525 + 1013904223;
      const int u = x % kSlab, v = y % kSlab;
      const int edge = std::min({u, v, kSlab - 1 - u, kSlab - 1 - v});
      const float slab = 0.94f + 0.02f * static_cast<float>((x / kSlab) * 2 + (y / kSlab) * 3 % 4);
      const float grain = 0.03f * static_cast<float>(seed >> 24) / 255;
      const float shade = (slab - grain) * (edge < 2 ? 0.55f : edge < 5 ? 0.9f : 1.0f);
      pixels[y * kSize + x] = Color{shade, shade, shade}.ToBytes();
    }
  }
  return Texture::FromPixels(kSize, kSize, std::move(pixels));
}

// A piece of wall around one window.
std::unique_ptr<Texture> MakeWindow() {
  constexpr int kSize = 64;
  std::vector<uint32_t> pixels(kSize * kSize, 0xffffffff);
  for (int y = 14; y < 50; ++y) {
    for (int x = 16; x < 48; ++x) {
      const bool isFrame = x < 18 || x > 45 || y < 16 || y > 47 || x == 31 || x == 32;
      pixels[y * kSize + x] = (isFrame ? Color{0.75f, 0.75f, 0.75f} : Color{0.16f, 0.22f, 0.28f}).ToBytes();
    }
  }
  return Texture::FromPixels(kSize, kSize, std::move(pixels));
}

}  // namespace

// Owns the forms and pictures of the yard, and lets the camera drift.
class Showroom : public Component {
 public:
  void OnCreate() override;
  void OnFrame() override;
  static void Describe(ClassBuilder<Showroom>& is);

 private:
  Material& Add(const char* name, Mesh& mesh, const Vec3& position, float turn, const Color& color,
                float smoothness = 0.3f);
  void AddLightAndAir();
  void AddYard();
  void AddFighter();

  Ref<SceneObject> _camera;
  std::unique_ptr<Mesh> _fighter, _container, _crate;
  std::unique_ptr<Texture> _slabs, _windows;
};

Material& Showroom::Add(const char* name, Mesh& mesh, const Vec3& position, float turn, const Color& color,
                        float smoothness) {
  SceneObject& object = SceneObject::Create(name, &Owner());
  object.SetLocalPosition(position);
  object.SetLocalEulerAngles({0, turn, 0});
  MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
  renderer.SetSharedMesh(&mesh);
  Material& material = renderer.OwnMaterial();
  material.SetMainColor(color);
  material.SetFloat("_Smoothness", smoothness);
  return material;
}

void Showroom::OnCreate() {
  AddLightAndAir();
  AddYard();
  AddFighter();
  _camera = &SceneObject::Create("Camera", &Owner());
  _camera->SetTag("MainCamera");
  _camera->AddComponent<Camera>().fieldOfView = 30;
  OnFrame();
}

void Showroom::OnFrame() {
  const float turn = (std::sin(Time::Now() * 0.2f) * 7 - 8) * kDegToRad;
  const Vec3 around{-0.62f, 1.0f, 0};
  _camera->SetPosition(around + Vec3{std::sin(turn) * 5.0f, 0.12f, -std::cos(turn) * 5.0f});
  _camera->LookAt(around);
}

void Showroom::AddLightAndAir() {
  SceneObject& sun = SceneObject::Create("Sun", &Owner());
  sun.SetEulerAngles({27, 62, 0});
  Sun& light = sun.AddComponent<Sun>();
  light.color = Color::FromBytes(255, 212, 160);
  light.power = 4.2f;
  Environment& air = SceneObject::Create("Environment", &Owner()).AddComponent<Environment>();
  air.hasFog = true;
  air.fogStart = 6;
  air.fogEnd = 220;
}

void Showroom::AddYard() {
  _slabs = MakeSlabs();
  _windows = MakeWindow();
  _container = MakeContainer();
  _crate = MakeCrate();
  Material& floor = Add("Floor", Mesh::Plane(800, 800), {}, 0, kConcrete, 0.35f);
  floor.SetMainTexture(_slabs.get());
  floor.SetMainTextureScale({200, 200});

  Add("Container", *_container, {-6.0f, 0, 9}, 72, kTeal, 0.45f);
  Add("Container", *_container, {3.6f, 0, 10}, 97, kOrange, 0.45f);
  Add("Container", *_container, {4.2f, 2.5f, 10.3f}, 88, kPale, 0.45f);
  Add("Container", *_container, {-13, 0, 21}, 20, kPale, 0.45f);
  Add("Container", *_container, {-12.6f, 2.5f, 21}, 24, kOrange, 0.45f);
  Add("Container", *_container, {12, 0, 22}, -30, kTeal, 0.45f);
  Add("Crate", *_crate, {2.3f, 0, 3.6f}, 12, kSand);
  Add("Crate", *_crate, {3.4f, 0, 4.1f}, -8, kOlive);
  Add("Crate", *_crate, {2.8f, 1, 3.9f}, 30, kSand);
  Add("Crate", *_crate, {-3.2f, 0, 4.4f}, 24, kOlive);
  Add("Ramp", Mesh::Ramp({2.4f, 1.1f, 3.4f}), {-1.2f, 0.55f, 8.4f}, -24, kConcrete);
  // The town behind, a window every three metres.
  for (int i = 0; i < 30; ++i) {
    const float angle = (-46 + i * 3.2f) * kDegToRad, distance = 70 + 22 * static_cast<float>(i * 7 % 6);
    const float width = 9 + 3 * static_cast<float>(i % 3), height = 9 + 6 * static_cast<float>(i * 5 % 4);
    Material& walls = Add("House", Mesh::Box({width, height, width}),
                          {std::sin(angle) * distance, height / 2, std::cos(angle) * distance}, i * 31.0f,
                          i % 3 == 0   ? kSand
                          : i % 3 == 1 ? kPale
                                       : kConcrete,
                          0.4f);
    walls.SetMainTexture(_windows.get());
    walls.SetMainTextureScale({width / 3, height / 3});
  }
}

void Showroom::AddFighter() {
  _fighter = MakeFighter();
  Add("Podium", Mesh::Cylinder(0.95f, 0.1f, 0.02f), {0, 0.05f, 0}, 0, kSteel, 0.6f);
  Material& ring = Add("Ring", Mesh::Cylinder(0.97f, 0.02f), {0, 0.05f, 0}, 0, kOrange);
  ring.SetColor("_EmissionColor", kOrange);
  ring.SetFloat("_EmissionPower", 9);

  Material& cloth = Add("Fighter", *_fighter, {0, 0.1f, 0}, 196, {}, 0.15f);
  cloth.SetShader("Lit Rim");
  cloth.SetFloat("_RimPower", 0.15f);
  Visual& visual = *Owner().Find("Fighter")->GetComponent<Visual>();
  visual.SetMaterialCount(3);
  Material& gear = visual.OwnMaterial(1);
  gear.SetFloat("_Smoothness", 0.45f);
  Material& lights = visual.OwnMaterial(2);
  lights.SetMainColor(kBlack);
  lights.SetColor("_EmissionColor", Color::FromBytes(60, 220, 255));
  lights.SetFloat("_EmissionPower", 7);
}

ENGINE_DESCRIBE(Showroom) {
  is.Base<Component>();
}

[[maybe_unused]] static const bool isDefined =
    (Scenes::Define("Showroom", [] { SceneObject::Create("Showroom").AddComponent<Showroom>(); }), true);

}  // namespace engine
