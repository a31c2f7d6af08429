/*
 * Sets the particle systems of an effect down on the map before they play. OnCreate fills the list
 * of systems if it is empty, RandomRepositionInRadius can then scatter them, and Play corrects
 * their heights before the base class starts them.
 */
#include "game/assets/effects/SurfaceEffectSampler.h"

#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

void SurfaceEffectSampler::OnCreate() {
  if (Systems().empty()) {
    const std::vector<ParticleSystem*> below = Owner().GetComponentsInChildren<ParticleSystem>(true);
    Systems().assign(below.begin(), below.end());
  }
  BaseBattleUnitParticleEffect::OnCreate();
}

// Places the particle systems on the ground before playing them. This also reactivates systems that had no ground in
// the previous use; inactive systems cannot play.
void SurfaceEffectSampler::Play(OnComplete onComplete) {
  HeightCalculation();
  BaseBattleUnitParticleEffect::Play(std::move(onComplete));
}

void SurfaceEffectSampler::HeightCalculation() {
  for (const Ref<ParticleSystem>& system : Systems()) {
    // A system on the effect's own object is left alone, because moving or deactivating that
    // object would affect the whole effect.
    if (!system || &system->Owner() == &Owner()) continue;
    SceneObject& object = system->Owner();
    // The ray starts from the effect's height, not the system's, so heights left from an earlier
    // use don't matter. With Radius 1 and the effect at height 5, it searches from 6 down to 4.
    const Vec3 above{object.Position().x, Owner().Position().y + Radius, object.Position().z};
    const RaycastHit ground = Physics::Raycast({above, -Vec3::Up()}, 2 * Radius, LayersHelper::kMapLayers);
    object.SetActive(static_cast<bool>(ground));
    if (ground) object.SetPosition(ground.point + Vec3::Up() * _heightOffset);
  }
}

void SurfaceEffectSampler::RandomRepositionInRadius() {
  for (const Ref<ParticleSystem>& system : Systems()) {
    const Vec2 place = Random::InsideUnitCircle() * Radius;
    // The height of 0 is provisional, as HeightCalculation sets the final one during Play.
    if (system && &system->Owner() != &Owner()) system->Owner().SetLocalPosition({place.x, 0, place.y});
  }
}

ENGINE_DESCRIBE(SurfaceEffectSampler) {
  is.Base<BaseBattleUnitParticleEffect>();
  is.Fields<&SurfaceEffectSampler::Radius, &SurfaceEffectSampler::_heightOffset>();
}
