#pragma once

#include "engine/audio/AudioSource.h"
#include "game/core/config/Option.h"

ENGINE_ENUM(SoundType, int32_t, None, Effect, Music, Ambient);

// Scales a sound's volume by the player's volume option for its type.
class SoundOptionListener : public engine::Component {
 public:
  SoundType Type = SoundType::Effect;
  engine::Ref<engine::AudioSource> AudioSource;  // null: the AudioSource of this component's object
  float VolumePercent = 1.0f;                    // factor for the player's volume

  void SetVolumePercent(float value);  // takes effect immediately
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<SoundOptionListener>& is);

 private:
  void OnOptionChanged(OptionFieldType type, const OptionValue& oldValue);
  void ApplyVolume();
};
