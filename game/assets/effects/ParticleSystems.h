#pragma once

#include <vector>

#include "engine/base/Object.h"

namespace engine {
class ParticleSystem;
}

// The particle systems that belong to an effect. The functions below include the systems' children, and skip destroyed
// systems.
using ParticleSystems = std::vector<engine::Ref<engine::ParticleSystem>>;

void PlayAll(const ParticleSystems& systems);
void StopAll(const ParticleSystems& systems);
void StopAndClearAll(const ParticleSystems& systems);
bool IsAnyAlive(const ParticleSystems& systems);
