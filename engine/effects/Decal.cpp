#include "engine/effects/Decal.h"

#include "engine/effects/EffectTexture.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

constexpr float kLift = 0.005f;    // metres above the surface
constexpr float kReach = 0.12f;    // metres by which the visible wall may protrude from its collider
constexpr int kDecalQueue = 2500;  // drawn after the surfaces, and before all smoke

}  // namespace

Mesh& Decal::Square() {
  // The particle shader multiplies the surface by glow * shade * shade, and reads the glow from the normal's z. With a
  // glow of 4, a shade of 0.5 changes nothing: 4 * 0.5 * 0.5 = 1.
  constexpr Vec3 kGlow{0, 0, 4};
  static Mesh& square = *new Mesh({{{-0.5f, 0.5f, 0}, kGlow, {0, 0}},
                                   {{0.5f, 0.5f, 0}, kGlow, {1, 0}},
                                   {{0.5f, -0.5f, 0}, kGlow, {1, 1}},
                                   {{-0.5f, -0.5f, 0}, kGlow, {0, 1}}},
                                  {0, 1, 2, 3, 0, 2});
  return square;
}

const Material& Decal::DecalMaterial() {
  static const Material& stain = []() -> Material& {
    Material& material = *new Material("Particle Multiply");
    material.SetQueue(kDecalQueue);
    return material;
  }();
  return stain;
}

void Decal::Put(const Look& look, const Vec3& point, const Vec3& normal, SceneObject* carrier) {
  _picture = look.picture;
  _size = look.size.Pick();
  const Vec3 up = std::fabs(normal.y) < 0.9f ? Vec3::Up() : Vec3::Forward();
  Owner().SetParent(carrier);
  Owner().SetPositionAndRotation(point + normal * kLift, Quat::Look(-normal, up) * Quat::Euler(0, 0, look.turn.Pick()));

  const auto variants = static_cast<float>(_picture ? _picture->Variants() : 1);
  Material& material = OwnMaterial();
  material.SetMainColor(look.color);
  material.SetMainTextureScale({1 / variants, 1});
  material.SetMainTextureOffset({std::floor(FloatRange{0, variants}.Pick()) / variants, 0});
}

Mesh* Decal::DrawnMesh() const {
  return _picture ? &Square() : nullptr;
}

// Moves the decal slightly closer to the camera, and shrinks it by the same factor, so that it looks the same.
// Otherwise it would be hidden by details of the visible wall that the collider does not have, such as ribs and
// shutters.
const Mat4& Decal::DrawnPlace() const {
  const Camera* const camera = Camera::Main();
  const Vec3 here = Owner().Position(), eye = camera ? camera->Owner().Position() : here;
  const float share = kReach / std::max(Distance(here, eye), 4 * kReach);
  return _place = Mat4::TRS(Lerp(here, eye, share), Owner().Rotation(), Vec3::One() * (_size * (1 - share)));
}

Texture* Decal::DrawnTexture() const {
  return _picture ? _picture->GetTexture() : nullptr;
}

ENGINE_DESCRIBE(Decal::Look) {
  is.Fields<&Look::picture, &Look::color, &Look::size, &Look::turn>();
}

ENGINE_DESCRIBE(Decal) {
  is.Base<Visual>();
}

}  // namespace engine
