#pragma once

#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/SurfaceEffectSampler.h"

// The patches of fire after the explosion of a fire grenade. Its sounds must be started separately.
class FireGrenadeExplosionEffectView : public SurfaceEffectSampler {
 public:
  void PlayActionAudio(bool playBreakBottleSound);
  void PlaySuppressingAudio();  // call it when smoke has extinguished the fire
  void PlayFinishingAudio();    // call it when the fire has burnt out

  void OnFrame() override;  // completes the effect only after the last sound has ended
  static void Describe(engine::ClassBuilder<FireGrenadeExplosionEffectView>& is);

 private:
  engine::Ref<engine::AudioSource> _suppressingAudioSource, _actionAudioSource, _finishingAudioSource;
  engine::Ref<engine::AudioSource> _breakBottleAudioSource;  // optional
  Clips _breakBottleAudioClips;
};
