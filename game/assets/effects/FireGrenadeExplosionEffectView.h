#pragma once

#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/SurfaceEffectSampler.h"

// The patches of fire that a fire grenade leaves. Whoever launches it starts its sounds, too.
class FireGrenadeExplosionEffectView : public SurfaceEffectSampler {
 public:
  void PlayActionAudio(bool playBreakBottleSound);
  void PlaySuppressingAudio();  // smoke has put it out
  void PlayFinishingAudio();    // the fire has burnt out

  void OnFrame() override;  // the effect does not complete before its last sound
  static void Describe(engine::ClassBuilder<FireGrenadeExplosionEffectView>& is);

 private:
  engine::Ref<engine::AudioSource> _suppressingAudioSource, _actionAudioSource, _finishingAudioSource;
  engine::Ref<engine::AudioSource> _breakBottleAudioSource;  // or none
  Clips _breakBottleAudioClips;
};
