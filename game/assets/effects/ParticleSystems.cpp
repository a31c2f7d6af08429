/*
 * Forwards one call to each particle system in a list.
 */
#include "game/assets/effects/ParticleSystems.h"

#include "engine/effects/ParticleSystem.h"

void PlayAll(const ParticleSystems& systems) {
  for (const auto& system : systems) {
    if (system) system->Play();
  }
}

void StopAll(const ParticleSystems& systems) {
  for (const auto& system : systems) {
    if (system) system->Stop();
  }
}

void StopAndClearAll(const ParticleSystems& systems) {
  for (const auto& system : systems) {
    if (system) system->StopAndClear();
  }
}

// False for an empty list or one whose systems are all destroyed, so a PooledParticlesEffect
// without systems returns to its pool in its first OnFrame.
bool IsAnyAlive(const ParticleSystems& systems) {
  return std::ranges::any_of(systems, [](const auto& system) { return system && system->IsAlive(); });
}
