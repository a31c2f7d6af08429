#pragma once

#include <string>

#include "engine/audio/AudioSource.h"
#include "game/core/config/OptionsManager.h"

// How everything in the hands sounds.
namespace ItemSounds {

inline bool AreHeard() {
  return OptionsManager::SoundVolumeEffect() > 0.01f;
}

// At the player's volume, on top of what the source plays. Null is silent.
inline void Play(engine::AudioSource& source, engine::Sound* sound) {
  if (!sound || !AreHeard()) return;
  source.volume = OptionsManager::SoundVolumeEffect();
  source.PlayOnce(sound);
}

// An item's variants share its banks.
inline std::string BankName(std::string systemName) {
  for (size_t at; (at = systemName.find("_Sup")) != std::string::npos;) systemName.erase(at, 4);
  return systemName;
}

}  // namespace ItemSounds
