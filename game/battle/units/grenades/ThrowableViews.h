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

// The view of a thrown object, with the effects and sounds of its flight. The unit moves the view.
class ThrowableBU_BaseView : public BattleUnitViewBase {
 public:
  NetworkThrowTrajectoryInterpolator& Interpolator() const { return *_interpolator; }
  // Starts the trail after a short delay, when the object has left the hand.
  void Throw();
  void PlayHitObstacleSound(WallHitZone hzt);
  // Adds the grenade's own model. It stays attached when the view returns to the pool.
  void ShowGrenade(const std::string& modelName);

  void CustomUpdate() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ThrowableBU_BaseView>& is);

 private:
  float PitchOn(WallHitZone hzt) const;

  engine::Ref<engine::ParticleSystem> _trailParticleSystems;  // may be null
  float _delaySecBeforePlayTrailParticles = 0.125f;
  engine::Ref<engine::AudioSource> _hitObstacleAudioSource;  // may be null
  Clips _hitObstacleAudioClips;
  float _hitMetalPitch = 1, _hitStonePitch = 0.95f, _hitWoodPitch = 0.9f, _hitGrassPitch = 0.85f;
  engine::Ref<engine::SceneObject> _grenadeModelContainer;  // null if the template has the whole model
  engine::Ref<NetworkThrowTrajectoryInterpolator> _interpolator;
  engine::Ref<BaseGrenadeViewController> _grenadeView;
  std::optional<float> _timeLeftToPlayTrailParticles;
};

// The view of a mine, which jumps before it explodes.
class MineGBU_View : public ThrowableBU_BaseView {
 public:
  bool MustBeVisibleOnRadar() const override { return true; }
  void PlayJumpSound();

  // The height of the jump over its time, both 0 to 1.
  engine::Curve JumpCurve = engine::Curve::Linear(0, 0, 1, 1);
  float JumpLerpPower = 0.5f;  // fraction of the jump per second
  static void Describe(engine::ClassBuilder<MineGBU_View>& is);

 private:
  engine::Ref<engine::AudioSource> _beepAudioSource, _jumpAudioSource;
};

// The view of a remote charge, which blinks and beeps until it explodes.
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
