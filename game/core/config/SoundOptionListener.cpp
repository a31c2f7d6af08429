#include "game/core/config/SoundOptionListener.h"

#include "game/core/config/OptionsManager.h"

using namespace engine;

ENGINE_DESCRIBE(SoundOptionListener)
{
  is.Field("Type", &SoundOptionListener::Type);
  is.Field("AudioSource", &SoundOptionListener::AudioSource);
  is.Field("VolumePercent", &SoundOptionListener::VolumePercent);
}

void SoundOptionListener::OnStart() {
  if (!AudioSource) AudioSource = GetComponent<engine::AudioSource>();
  OptionsManager::OnOptionChanged.Add(this, &SoundOptionListener::OnOptionChanged);
  ApplyVolume();
}

void SoundOptionListener::OnOptionChanged(OptionFieldType type, const OptionValue&) {
  if (type == OptionFieldType::SoundVolumeEffect || type == OptionFieldType::SoundVolumeMusic ||
      type == OptionFieldType::SoundVolumeAmbient) {
    ApplyVolume();
  }
}

void SoundOptionListener::ApplyVolume() {
  if (!AudioSource) return;
  switch (Type) {
    case SoundType::None:
      break;
    case SoundType::Effect:
      AudioSource->volume = OptionsManager::SoundVolumeEffect() * VolumePercent;
      break;
    case SoundType::Music:
      AudioSource->volume = OptionsManager::SoundVolumeMusic() * VolumePercent;
      break;
    case SoundType::Ambient:
      AudioSource->volume = OptionsManager::SoundVolumeAmbient() * VolumePercent;
      break;
  }
}
