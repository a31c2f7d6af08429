#pragma once

#include <string>

#include "engine/audio/AudioSource.h"
#include "game/core/config/OptionsManager.h"

// Sounds of held items.
namespace ItemSounds {

inline bool AreHeard() {
  return OptionsManager::SoundVolumeEffect() > 0.01f;
}

// Plays the sound at the player's effects volume, in addition to the source's current sounds. Null is ignored.
inline void Play(engine::AudioSource& source, engine::Sound* sound) {
  if (!sound || !AreHeard()) return;
  source.volume = OptionsManager::SoundVolumeEffect();
  source.PlayOnce(sound);
}

// The name of an item's sound and effect banks, which all its variants share.
inline std::string BankName(std::string systemName) {
  for (size_t at; (at = systemName.find("_Sup")) != std::string::npos;) systemName.erase(at, 4);
  return systemName;
}

}  // namespace ItemSounds
