#pragma once

#include <optional>

#include "engine/audio/AudioSource.h"
#include "engine/base/Callback.h"
#include "game/assets/effects/ParticleSystems.h"

// A cloud or an explosion of a battle unit. Each play ends with one call back, by which its manager takes it in again.
class BaseBattleUnitParticleEffect : public engine::Component {
 public:
  using OnComplete = engine::Callback<BaseBattleUnitParticleEffect&>;

  int MaxPoolSize() const { return _maxPoolSize; }  // for whoever reads the template: the manager goes by the bank
  // In a bomb mode, every new round ends it.
  void Init(engine::Object& gameMode);

  virtual void Play(OnComplete onComplete);
  // Completes when what is in the air has died.
  virtual void StopParticlesSmoothly();
  // Completes before the call returns.
  virtual void StopParticlesForcely();

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BaseBattleUnitParticleEffect>& is);

 protected:
  ParticleSystems& Systems() { return _systems; }

 private:
  void ListenToRounds(bool listens);
  void OnRoundStarted(int) { StopParticlesForcely(); }
  void Complete();

  int _maxPoolSize = 2;
  ParticleSystems _systems;
  OnComplete _onCompleteCallback;
  bool _isPlaying = false;
  engine::Ref<engine::Object> _gameMode;
};

class SmokeParticleEffect : public BaseBattleUnitParticleEffect {
 public:
  static void Describe(engine::ClassBuilder<SmokeParticleEffect>& is);
};

// Does not complete by itself while it hisses.
class ToxicSmokeParticleEffect : public SmokeParticleEffect {
 public:
  void StopActionAudioSource();  // at the end of the sound's running pass

  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ToxicSmokeParticleEffect>& is);

 private:
  engine::Ref<engine::AudioSource> _startingAudioSrc, _actionAudioSrc;
  bool _hasEndedLoop = false;
};

// An explosion that is over when its sound is, too.
class PlaneBombingLineExplosionParticleEffect : public BaseBattleUnitParticleEffect {
 public:
  void Play(OnComplete onComplete) override;
  void StopParticlesSmoothly() override;
  void StopParticlesForcely() override;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<PlaneBombingLineExplosionParticleEffect>& is);

 protected:
  engine::Ref<engine::AudioSource> _audioSrc;
};

// The same with one of several sounds, a little higher or a little lower.
class RocketArtilleryProjectileExplosionEffect : public PlaneBombingLineExplosionParticleEffect {
 public:
  void Play(OnComplete onComplete) override;
  static void Describe(engine::ClassBuilder<RocketArtilleryProjectileExplosionEffect>& is);

 private:
  std::vector<engine::Ref<engine::Sound>> _exploAudioClips;
  float _randomPitchDelta = -0.1f;
  std::optional<float> _defaultPitch;
};

// An effect that nobody pools. It is over after the duration of its longest system, whatever is still in the air.
class BaseParticleEffect : public engine::Component {
 public:
  using OnComplete = engine::Callback<BaseParticleEffect&>;

  void Play(OnComplete done);
  virtual void StopParticlesSmoothly() { StopAll(systems); }
  virtual void ForceStop();

  void OnCreate() override { StopAndClearAll(systems); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BaseParticleEffect>& is);

 protected:
  ParticleSystems systems;
  OnComplete onComplete;
  float currentDuration = 0;  // seconds left
};
