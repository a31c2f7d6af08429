#include "engine/effects/ParticleLight.h"

#include "engine/effects/ParticleSystem.h"

namespace engine {

void ParticleLight::OnCreate() {
  _system = GetComponent<ParticleSystem>();
}

PointLight::Source ParticleLight::CurrentSource() const {
  if (!_system || _system->ParticleCount() == 0) return {.strength = 0};
  return {_system->Middle(), _system->LifeLeft()};
}

ENGINE_DESCRIBE(ParticleLight) {
  is.Base<PointLight>();
}

}  // namespace engine
