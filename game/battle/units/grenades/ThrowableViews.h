#pragma once

#include "engine/base/Curve.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/contracts/BattleUnitViewBase.h"

class BaseGrenadeViewController;
class NetworkThrowTrajectoryInterpolator;
enum class WallHitZone : uint8_t;
namespace engine {
class AudioSource;
class ParticleSystem;
}  // namespace engine

// On the template of all that is thrown: what is seen and heard of its flight. Its unit moves it.
class ThrowableBU_BaseView : public BattleUnitViewBase {
 public:
  NetworkThrowTrajectoryInterpolator& Interpolator() const { return *_interpolator; }
  // Once awake, its trail begins a moment later, when it has left the hand.
  void Throw();
  void PlayHitObstacleSound(WallHitZone hzt);
  // The grenade's own model. It stays, also in the pool.
  void ShowGrenade(const std::string& modelName);

  void CustomUpdate() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ThrowableBU_BaseView>& is);

 private:
  float PitchOn(WallHitZone hzt) const;

  engine::Ref<engine::ParticleSystem> _trailParticleSystems;  // or none
  float _delaySecBeforePlayTrailParticles = 0.125f;
  engine::Ref<engine::AudioSource> _hitObstacleAudioSource;  // or none
  Clips _hitObstacleAudioClips;
  float _hitMetalPitch = 1, _hitStonePitch = 0.95f, _hitWoodPitch = 0.9f, _hitGrassPitch = 0.85f;
  engine::Ref<engine::SceneObject> _grenadeModelContainer;  // or none: the template has the whole model
  engine::Ref<NetworkThrowTrajectoryInterpolator> _interpolator;
  engine::Ref<BaseGrenadeViewController> _grenadeView;
  std::optional<float> _timeLeftToPlayTrailParticles;
};

// A mine jumps before it blows.
class MineGBU_View : public ThrowableBU_BaseView {
 public:
  bool MustBeVisibleOnRadar() const override { return true; }
  void PlayJumpSound();

  engine::Curve JumpCurve = engine::Curve::Linear(0, 0, 1, 1);  // the share of its way over that of its time
  float JumpLerpPower = 0.5f;                                   // of its time, in a second
  static void Describe(engine::ClassBuilder<MineGBU_View>& is);

 private:
  engine::Ref<engine::AudioSource> _beepAudioSource, _jumpAudioSource;
};

// A charge blinks and beeps as long as it lies there.
class RemoteExploGBU_View : public ThrowableBU_BaseView {
 public:
  bool MustBeVisibleOnRadar() const override { return true; }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<RemoteExploGBU_View>& is);

 private:
  engine::Routine Beep();

  engine::Ref<engine::ParticleSystem> _flairParticleSystem;
  engine::Ref<engine::AudioSource> _beepAudioSource;
  float _secRangeToPlayBeep = 3;
};
