/*
 * Scales the size, speed, gravity and emission volume of particle systems. Scale and ScaleSystem
 * start from the values a system holds now, while ParticleScaleSynchronizer starts from those it
 * stored in Reset. Both ways end in ScaleFromDefaultData and differ only in the data they pass to
 * it.
 */
#include "game/toolbox/effects/ParticleScaler.h"

#include "engine/effects/ParticleSystem.h"

using namespace engine;

void ParticleScaler::Scale(ParticleSystem& particles, float scale, bool includeChildren,
                           const ParticleScalerOptions& options) {
  ScaleSystem(particles, scale, false, options);
  if (!includeChildren) return;
  for (ParticleSystem* child : particles.Owner().GetComponentsInChildren<ParticleSystem>(true)) {
    // If the search also returns the given system, it must be skipped, or a scale of 2 would make
    // its particles four times as large.
    if (child != &particles) ScaleSystem(*child, scale, true, options);
  }
}

void ParticleScaler::ScaleSystem(ParticleSystem& particles, float scale, bool scalePosition,
                                 const ParticleScalerOptions& options) {
  if (scalePosition) particles.Owner().SetLocalPosition(particles.Owner().LocalPosition() * scale);
  // Passing the current values as the data makes calls accumulate: scaling by 2 and then by 3
  // gives 6 times the size.
  ScaleFromDefaultData(particles, scale, GetDefaultData(particles), options);
}

void ParticleScaler::ScaleByTransform(ParticleSystem& particles, float scale) {
  particles.scalesWithObject = true;
  particles.gravity *= scale;
}

ParticleSystemData ParticleScaler::GetDefaultData(const ParticleSystem& particles) {
  return {particles.size, particles.speed, particles.gravity, particles.box, particles.radius};
}

void ParticleScaler::ScaleFromDefaultData(ParticleSystem& particles, float scale, const ParticleSystemData& data,
                                          const ParticleScalerOptions& options) {
  particles.size = data.startSize * scale;
  particles.speed = data.startSpeed * scale;
  particles.gravity = data.gravity * scale;
  if (!options.shape) return;
  particles.radius = data.radius * scale;
  particles.box = data.box * scale;
}

// Systems added below the object later are not scaled until this is called again. A call after
// Sync takes the already scaled values as the new base.
void ParticleScaleSynchronizer::Reset() {
  _childParticles.clear();
  for (ParticleSystem* particles : Owner().GetComponentsInChildren<ParticleSystem>(true)) {
    _childParticles.emplace_back(ParticleScaler::GetDefaultData(*particles), particles);
  }
}

void ParticleScaleSynchronizer::Sync() const {
  const Vec3& scale = Owner().LocalScale();
  for (const auto& [data, particles] : _childParticles) {
    // A local scale of (1, 2, 3) gives a factor of 2. The system may have gone since Reset, hence
    // the test.
    if (particles) ParticleScaler::ScaleFromDefaultData(*particles, (scale.x + scale.y + scale.z) / 3, data);
  }
}

void ParticleScaleSynchronizer::OnFrame() {
  // Values set directly on a particle system last only until the next Sync, which overwrites them.
  if (Owner().HasChanged()) Sync();
}

ENGINE_DESCRIBE(ParticleScaleSynchronizer) {}
