/*
 * Runs particle effects, with or without sound, and reports their end through a callback. For
 * battle unit effects, Play stores the callback and starts the particles, OnFrame watches for the
 * end, and Complete reports it; a forced stop or a new round in a bomb mode goes to Complete
 * directly. Derived effects delay the check in OnFrame while their sound is playing.
 * BaseParticleEffect is separate and counts down a duration instead of watching its particles.
 */
#include "game/assets/effects/BattleUnitEffects.h"

#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/core/types/IBombGameMode.h"

using namespace engine;

void BaseBattleUnitParticleEffect::Init(Object& gameMode) {
  // Leaves the rounds of the previous game mode while `_gameMode` still refers to it. A disabled
  // effect is not subscribed here; OnEnable does that later.
  ListenToRounds(false);
  _gameMode = &gameMode;
  ListenToRounds(IsActiveAndEnabled());
}

void BaseBattleUnitParticleEffect::Play(OnComplete onComplete) {
  _onCompleteCallback = std::move(onComplete);
  PlayAll(_systems);
  _isPlaying = true;
}

void BaseBattleUnitParticleEffect::StopParticlesSmoothly() {
  StopAll(_systems);
}

void BaseBattleUnitParticleEffect::StopParticlesForcely() {
  StopAndClearAll(_systems);
  Complete();
}

void BaseBattleUnitParticleEffect::OnCreate() {
  StopAndClearAll(_systems);
}

void BaseBattleUnitParticleEffect::OnEnable() {
  ListenToRounds(true);
}

void BaseBattleUnitParticleEffect::OnFrame() {
  // `_isPlaying` keeps an idle effect, which has no live particles either, from completing in
  // every frame.
  if (_isPlaying && !IsAnyAlive(_systems)) Complete();
}

void BaseBattleUnitParticleEffect::OnDisable() {
  ListenToRounds(false);
}

void BaseBattleUnitParticleEffect::ListenToRounds(bool listens) {
  // The cast gives null both without a game mode and in modes that have no bomb, so nothing is
  // subscribed then.
  auto* const bombMode = dynamic_cast<IBombGameMode*>(_gameMode.Get());
  if (!bombMode) return;
  // Removing first keeps it to one subscription, since both Init and OnEnable can ask for it.
  bombMode->NewRounds().Remove(this, &BaseBattleUnitParticleEffect::OnRoundStarted);
  if (listens) bombMode->NewRounds().Add(this, &BaseBattleUnitParticleEffect::OnRoundStarted);
}

// Clears the callback before calling it, because the callback may play the effect again.
void BaseBattleUnitParticleEffect::Complete() {
  // Reset before the callback runs: if the callback plays the effect again, Play sets the flag to
  // true and that value must remain.
  _isPlaying = false;
  std::exchange(_onCompleteCallback, {})(*this);
}

ENGINE_DESCRIBE(BaseBattleUnitParticleEffect) {
  is.Fields<&BaseBattleUnitParticleEffect::_maxPoolSize, &BaseBattleUnitParticleEffect::_systems>();
}

// --- clouds

ENGINE_DESCRIBE(SmokeParticleEffect) {
  is.Base<BaseBattleUnitParticleEffect>();
}

void ToxicSmokeParticleEffect::StopActionAudioSource() {
  // Uses |= because a second call finds the loop already off. The first call yields true, the
  // second false, and the flag stays true, so OnEnable still restores the loop.
  if (_actionAudioSrc) _hasEndedLoop |= std::exchange(_actionAudioSrc->isLooping, false);
}

// Restores the loop of the sound, which StopActionAudioSource ended in the previous use of this effect.
void ToxicSmokeParticleEffect::OnEnable() {
  SmokeParticleEffect::OnEnable();
  if (std::exchange(_hasEndedLoop, false) && _actionAudioSrc) _actionAudioSrc->isLooping = true;
}

void ToxicSmokeParticleEffect::OnFrame() {
  // A looping sound keeps the effect from completing until StopActionAudioSource ends the loop and
  // the sound runs out.
  if (!_actionAudioSrc || !_actionAudioSrc->IsPlaying()) SmokeParticleEffect::OnFrame();
}

ENGINE_DESCRIBE(ToxicSmokeParticleEffect) {
  is.Base<SmokeParticleEffect>();
  is.Fields<&ToxicSmokeParticleEffect::_startingAudioSrc, &ToxicSmokeParticleEffect::_actionAudioSrc>();
}

// --- explosions

void PlaneBombingLineExplosionParticleEffect::Play(OnComplete onComplete) {
  if (_audioSrc) _audioSrc->Play();
  BaseBattleUnitParticleEffect::Play(std::move(onComplete));
}

void PlaneBombingLineExplosionParticleEffect::StopParticlesSmoothly() {
  if (_audioSrc) _audioSrc->Stop();
  BaseBattleUnitParticleEffect::StopParticlesSmoothly();
}

void PlaneBombingLineExplosionParticleEffect::StopParticlesForcely() {
  // The sound is stopped first because the base call runs the callback, which may play the effect
  // again; stopping afterwards would silence that new use.
  if (_audioSrc) _audioSrc->Stop();
  BaseBattleUnitParticleEffect::StopParticlesForcely();
}

void PlaneBombingLineExplosionParticleEffect::OnFrame() {
  if (!_audioSrc || !_audioSrc->IsPlaying()) BaseBattleUnitParticleEffect::OnFrame();
}

ENGINE_DESCRIBE(PlaneBombingLineExplosionParticleEffect) {
  is.Base<BaseBattleUnitParticleEffect>();
  is.Fields<&PlaneBombingLineExplosionParticleEffect::_audioSrc>();
}

void RocketArtilleryProjectileExplosionEffect::Play(OnComplete onComplete) {
  if (_audioSrc) {
    // Saved on the first use only, so that variations do not add up. With a pitch of 1 and a delta
    // of -0.1, a draw of 0 or more gives 0.9 and a negative one 1.1, and the next use starts from
    // 1 again.
    if (!_defaultPitch) _defaultPitch = _audioSrc->pitch;
    _audioSrc->pitch = *_defaultPitch + (Random::Range(-1.0f, 1.0f) >= 0 ? _randomPitchDelta : -_randomPitchDelta);
    // Must be set before the base class's Play, which starts the source.
    _audioSrc->clip = PickClip(_exploAudioClips);
  }
  PlaneBombingLineExplosionParticleEffect::Play(std::move(onComplete));
}

ENGINE_DESCRIBE(RocketArtilleryProjectileExplosionEffect) {
  using Self = RocketArtilleryProjectileExplosionEffect;
  is.Base<PlaneBombingLineExplosionParticleEffect>();
  is.Fields<&Self::_exploAudioClips, &Self::_randomPitchDelta>();
}

// --- effects without a pool

void BaseParticleEffect::Play(OnComplete done) {
  onComplete = std::move(done);
  for (const auto& system : systems) {
    // The longest system counts: durations of 1.5 and 3 seconds give 3 when no time is left from
    // before. Empty references are skipped.
    if (system) currentDuration = std::max(currentDuration, system->duration);
  }
  PlayAll(systems);
}

void BaseParticleEffect::ForceStop() {
  StopAndClearAll(systems);
  std::exchange(onComplete, {})(*this);
}

void BaseParticleEffect::OnFrame() {
  // Completion comes in the frame after the time has run out. With 0.03 seconds left and frames of
  // 0.02, two frames count down to -0.01 and the third one calls back.
  if (currentDuration > 0) {
    currentDuration -= Time::Delta();
  } else {
    std::exchange(onComplete, {})(*this);
  }
}

ENGINE_DESCRIBE(BaseParticleEffect) {
  is.Fields<&BaseParticleEffect::systems>();
}
