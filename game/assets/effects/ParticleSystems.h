#pragma once

#include <vector>

#include "engine/base/Object.h"

namespace engine {
class ParticleSystem;
}

// The systems that an effect lists. These calls take each with its children, and skip those that are missing.
using ParticleSystems = std::vector<engine::Ref<engine::ParticleSystem>>;

void PlayAll(const ParticleSystems& systems);
void StopAll(const ParticleSystems& systems);
void StopAndClearAll(const ParticleSystems& systems);
bool IsAnyAlive(const ParticleSystems& systems);
