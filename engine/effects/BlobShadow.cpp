#include "engine/effects/BlobShadow.h"

#include "engine/effects/Decal.h"
#include "engine/effects/EffectTexture.h"
#include "engine/physics/Physics.h"

namespace engine {

// Like the shadows of the sun, the spot disappears if the caster becomes transparent. Otherwise it would betray a
// disguised fighter.
bool BlobShadow::IsCast() const {
  if (!caster) return true;
  const Visual* const body = caster->GetComponent<Visual>();
  if (!body || !body->IsActiveAndEnabled()) return false;
  const Material* const material = body->SharedMaterial();
  return !material || material->Look().blend == Material::Surface::Blend::Opaque;
}

Mesh* BlobShadow::DrawnMesh() const {
  constexpr float kAboveGround = 0.04f;  // metres; above the markings on the ground
  if (!picture || !IsCast()) return nullptr;
  const RaycastHit ground = Physics::Raycast({Owner().Position(), -Vec3::Up()}, reach, groundLayers, Triggers::Ignore);
  if (!ground) return nullptr;
  const float height = Distance(Owner().Position(), ground.point) / reach;
  _place = Mat4::TRS(ground.point + ground.normal * kAboveGround, Quat::FromTo(Vec3::Forward(), -ground.normal),
                     Vec3::One() * (size * (1 - height * height)));
  return &Decal::Square();
}

Texture* BlobShadow::DrawnTexture() const {
  return picture ? picture->GetTexture() : nullptr;
}

const Material& BlobShadow::PlainMaterial() const {
  return Decal::DecalMaterial();
}

ENGINE_DESCRIBE(BlobShadow) {
  is.Base<Visual>();
  is.Fields<&BlobShadow::picture, &BlobShadow::size, &BlobShadow::reach, &BlobShadow::groundLayers,
            &BlobShadow::caster>();
}

}  // namespace engine
