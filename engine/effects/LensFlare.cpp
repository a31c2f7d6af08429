/*
 * Draws a row of glowing quads just in front of the main camera. Each late frame moves the
 * strength towards what the light's visibility asks for, and DrawnMesh builds the quads in the
 * camera's space while any strength is left.
 */
#include "engine/effects/LensFlare.h"

#include "engine/base/Time.h"
#include "engine/effects/EffectTexture.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/QuadBatch.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

constexpr float kFadeSeconds = 0.12f;
constexpr int kFlareQueue = 4000;  // drawn after all smoke

}  // namespace

void LensFlare::OnCreate() {
  OwnMaterial().SetShader("Particle Additive TwoSided");
  OwnMaterial().SetQueue(kFlareQueue);
  liesInFront = true;
}

void LensFlare::OnLateFrame() {
  const Camera* const camera = Camera::Main();
  // Unscaled time keeps the fade at 0.12 seconds even in slow motion: a frame of 0.03 seconds
  // changes the strength by 0.25.
  _strength = MoveTowards(_strength, camera ? WantedStrength(*camera) : 0, Time::UnscaledDelta() / kFadeSeconds);
}

void LensFlare::OnDisable() {
  Visual::OnDisable();
  // Lets the flare fade in from nothing when it is enabled again.
  _strength = 0;
}

Vec3 LensFlare::LightSeenFrom(const Camera& camera) const {
  // Measured from the camera, so a distant light does not shift when the camera moves.
  return isDistant ? camera.Owner().Position() - Owner().Forward() * camera.farPlane : Owner().Position();
}

float LensFlare::WantedStrength(const Camera& camera) const {
  const Vec3 light = LightSeenFrom(camera), seen = camera.WorldToViewport(light);
  // Full strength 0.08 inside the picture's edge, half at the edge and none 0.08 outside, so the
  // flare does not pop. The cheap test also saves the ray below.
  const float withinPicture = InverseLerp(0.58f, 0.42f, std::max(std::fabs(seen.x - 0.5f), std::fabs(seen.y - 0.5f)));
  if (seen.z <= 0 || withinPicture == 0) return 0;
  const RaycastHit hit = Physics::Linecast(camera.Owner().Position(), light, Physics::kDefaultLayers, Triggers::Ignore);
  const SceneObject& carrier = Owner().Parent() ? *Owner().Parent() : Owner();
  // A lamp's own collider does not hide it, but a distant light is hidden by any hit.
  if (hit && (isDistant || !hit.Object()->IsChildOf(carrier))) return 0;
  return withinPicture * ParticleSystem::Transmittance(camera.Owner().Position(), light);
}

Texture* LensFlare::DrawnTexture() const {
  return picture ? picture->GetTexture() : nullptr;
}

Mesh* LensFlare::DrawnMesh() const {
  const Camera* const camera = _strength > 0 && picture ? Camera::Main() : nullptr;
  if (!camera) return nullptr;
  const Vec3 seen = camera->WorldToViewport(LightSeenFrom(*camera));
  // The light can pass behind the camera while the strength is still fading.
  if (seen.z <= 0) return nullptr;
  // DrawnPlace returns this matrix, so it is current only after DrawnMesh.
  _place = Mat4::TRS(camera->Owner().Position(), camera->Owner().Rotation(), Vec3::One());
  // 1.2 keeps the quads just beyond the near plane, where they are not clipped. `height` is that
  // of the view at this distance.
  const float ahead = camera->nearPlane * 1.2f, height = 2 * ahead * std::tan(camera->fieldOfView * kDegToRad / 2);
  const Vec3 light = Vec3{(seen.x - 0.5f) * camera->Aspect(), seen.y - 0.5f, 0} * height;
  QuadBatch quads(*picture);
  for (const Spot& spot : spots) {
    // A place of 1.5 gives light * -0.5: beyond the centre, half as far from it as the light.
    quads.Add({.center = light * (1 - spot.place) + Vec3::Forward() * ahead,
               .right = Vec3::Right() * (spot.size.x * height / 2),
               .up = Vec3::Up() * (spot.size.y * height / 2),
               .color = spot.color,
               .glow = glow * _strength,
               .variant = spot.variant});
  }
  return quads.WriteTo(_mesh);
}

ENGINE_DESCRIBE(LensFlare::Spot) {
  is.Fields<&Spot::place, &Spot::size, &Spot::color, &Spot::variant>();
}

ENGINE_DESCRIBE(LensFlare) {
  is.Base<Visual>();
  is.Fields<&LensFlare::picture, &LensFlare::spots, &LensFlare::glow, &LensFlare::isDistant>();
}

}  // namespace engine
