#pragma once

#include <optional>

#include "engine/audio/AudioSource.h"
#include "engine/base/Callback.h"
#include "game/assets/effects/ParticleSystems.h"

// A cloud or an explosion of a battle unit. Calls back once at the end of each use, so that the manager can return the
// effect to its pool.
class BaseBattleUnitParticleEffect : public engine::Component {
 public:
  using OnComplete = engine::Callback<BaseBattleUnitParticleEffect&>;

  // The pool size in the template. Only for tools: the manager uses the values of the effect bank.
  int MaxPoolSize() const { return _maxPoolSize; }
  // Makes the effect end when a new round starts, in bomb modes.
  void Init(engine::Object& gameMode);

  virtual void Play(OnComplete onComplete);
  // Stops emitting. The effect completes when the last particle has died.
  virtual void StopParticlesSmoothly();
  // Removes all particles. The effect completes before the call returns.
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

// A smoke cloud that does not complete while its sound is playing.
class ToxicSmokeParticleEffect : public SmokeParticleEffect {
 public:
  void StopActionAudioSource();  // stops the sound at the end of the current loop

  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ToxicSmokeParticleEffect>& is);

 private:
  engine::Ref<engine::AudioSource> _startingAudioSrc, _actionAudioSrc;
  bool _hasEndedLoop = false;
};

// An explosion that completes when both its particles and its sound have ended.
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

// An explosion of rocket artillery. Each one plays one of several sounds at random, with a slightly varied pitch.
class RocketArtilleryProjectileExplosionEffect : public PlaneBombingLineExplosionParticleEffect {
 public:
  void Play(OnComplete onComplete) override;
  static void Describe(engine::ClassBuilder<RocketArtilleryProjectileExplosionEffect>& is);

 private:
  std::vector<engine::Ref<engine::Sound>> _exploAudioClips;
  float _randomPitchDelta = -0.1f;
  std::optional<float> _defaultPitch;
};

// An effect without a pool. It ends after the duration of its longest particle system, even if particles are left.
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
  float currentDuration = 0;  // remaining seconds
};
