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
  _lastMiddle = _system->Middle();
}

void ParticleLight::OnDisable() {
  PointLight::OnDisable();
  _lingersUntil = 0;
}

PointLight::Source ParticleLight::CurrentSource() const {
  constexpr float kFading = 0.3f;  // of that time
  if (linger > 0) return {_lastMiddle, Clamp01((_lingersUntil - Time::Now()) / (linger * kFading))};
  if (!_system || _system->ParticleCount() == 0) return {.strength = 0};
  return {_system->Middle(), _system->LifeLeft()};
}

ENGINE_DESCRIBE(ParticleLight) {
  is.Base<PointLight>();
  is.Fields<&ParticleLight::linger>();
}

}  // namespace engine
