#pragma once

#include "engine/audio/AudioSource.h"
#include "game/core/config/Option.h"

ENGINE_ENUM(SoundType, int32_t, None, Effect, Music, Ambient);

// Keeps a sound as loud as the player wants sounds of its kind.
class SoundOptionListener : public engine::Component {
 public:
  SoundType Type = SoundType::Effect;
  engine::Ref<engine::AudioSource> AudioSource;  // null: the one on the same object
  float VolumePercent = 1.0f;                    // of the player's volume

  void SetVolumePercent(float value);  // while it may play
  void OnStart() override;
  static void Describe(engine::ClassBuilder<SoundOptionListener>& is);

 private:
  void OnOptionChanged(OptionFieldType type, const OptionValue& oldValue);
  void ApplyVolume();
};
