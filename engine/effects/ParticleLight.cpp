#include "engine/effects/ParticleLight.h"

#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"

namespace engine {

void ParticleLight::OnCreate() {
  _system = GetComponent<ParticleSystem>();
}

void ParticleLight::OnFrame() {
  if (linger <= 0 || !_system || _system->ParticleCount() == 0) return;
  _lingersUntil = Time::Now() + linger;
}

void ParticleLight::OnDisable() {
  PointLight::OnDisable();
  _lingersUntil = 0;
}

PointLight::Source ParticleLight::CurrentSource() const {
  constexpr float kFading = 0.3f;  // the light fades out in this last fraction of `linger`
  const bool hasParticles = _system && _system->ParticleCount() > 0;
  if (linger <= 0) return hasParticles ? Source{_system->Middle(), _system->LifeLeft()} : Source{.strength = 0};
  // With `linger`, the light stays at its object. If it followed the particles away from there, it would jump back with
  // each shot.
  return {Owner().Position(), hasParticles ? 1 : Clamp01((_lingersUntil - Time::Now()) / (linger * kFading))};
}

ENGINE_DESCRIBE(ParticleLight) {
  is.Base<PointLight>();
  is.Fields<&ParticleLight::linger>();
}

}  // namespace engine
