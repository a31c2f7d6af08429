/*
 * Switches the sounds of a burning fire and holds back the effect's end for them. The action sound
 * plays first, then the suppressing or the finishing sound takes over. While either of those two
 * plays, OnFrame skips the base class's update.
 */
#include "game/assets/effects/FireGrenadeExplosionEffectView.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Routine.h"

using namespace engine;
using FireEffect = FireGrenadeExplosionEffectView;

void FireEffect::PlayActionAudio(bool playBreakBottleSound) {
  _actionAudioSource->Play();
  if (!playBreakBottleSound || !_breakBottleAudioSource) return;
  _breakBottleAudioSource->clip = PickClip(_breakBottleAudioClips);
  _breakBottleAudioSource->Play();
}

void FireEffect::PlaySuppressingAudio() {
  // Cancels a crossfade that PlayFinishingAudio may have begun, since its routine would still be
  // waiting to stop the action sound.
  StopAllRoutines();
  _actionAudioSource->Stop();
  _finishingAudioSource->Stop();
  _suppressingAudioSource->Play();
}

void FireEffect::PlayFinishingAudio() {
  if (!Owner().IsActive()) return;
  StopAllRoutines();
  StartRoutine([this]() -> Routine {
    constexpr float kOverlapSeconds = 0.25f;
    _finishingAudioSource->Play();
    // Both sounds play together for 0.25 seconds, so that no silent gap separates them.
    co_await WaitSeconds(kOverlapSeconds);
    _actionAudioSource->Stop();
  });
}

void FireEffect::OnFrame() {
  if (!_suppressingAudioSource->IsPlaying() && !_finishingAudioSource->IsPlaying()) SurfaceEffectSampler::OnFrame();
}

ENGINE_DESCRIBE(FireGrenadeExplosionEffectView) {
  is.Base<SurfaceEffectSampler>();
  is.Fields<&FireEffect::_suppressingAudioSource, &FireEffect::_actionAudioSource, &FireEffect::_finishingAudioSource,
            &FireEffect::_breakBottleAudioSource, &FireEffect::_breakBottleAudioClips>();
}
