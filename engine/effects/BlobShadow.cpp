#include "engine/effects/BlobShadow.h"

#include "engine/effects/Decal.h"
#include "engine/effects/EffectTexture.h"
#include "engine/physics/Physics.h"

namespace engine {

Mesh* BlobShadow::DrawnMesh() const {
  constexpr float kAboveGround = 0.04f;  // metres; above the markings on the ground
  const Visual* const seen = caster ? caster->GetComponent<Visual>() : this;
  if (!picture || !seen || !seen->IsActiveAndEnabled()) return nullptr;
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
