#include "game/core/config/SoundOptionListener.h"

#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace {

// Returns null for sounds that do not follow an option.
const Option<float>* VolumeOf(SoundType type) {
  switch (type) {
    case SoundType::Effect:
      return &OptionsManager::SoundVolumeEffect;
    case SoundType::Music:
      return &OptionsManager::SoundVolumeMusic;
    case SoundType::Ambient:
      return &OptionsManager::SoundVolumeAmbient;
    default:
      return nullptr;
  }
}

}  // namespace

ENGINE_DESCRIBE(SoundOptionListener) {
  is.Fields<&SoundOptionListener::Type, &SoundOptionListener::AudioSource, &SoundOptionListener::VolumePercent>();
}

// Sets the volume here and not in OnStart, because the source may already play in the frame before OnStart.
void SoundOptionListener::OnCreate() {
  if (!AudioSource) AudioSource = GetComponent<engine::AudioSource>();
  OptionsManager::OnOptionChanged.Add(this, &SoundOptionListener::OnOptionChanged);
  ApplyVolume();
}

void SoundOptionListener::OnOptionChanged(OptionFieldType type, const OptionValue&) {
  const Option<float>* volume = VolumeOf(Type);
  if (volume && volume->ChangeEvent() == type) ApplyVolume();
}

void SoundOptionListener::SetVolumePercent(float value) {
  VolumePercent = value;
  ApplyVolume();
}

void SoundOptionListener::ApplyVolume() {
  const Option<float>* volume = VolumeOf(Type);
  if (volume && AudioSource) AudioSource->volume = (*volume)() * VolumePercent;
}
