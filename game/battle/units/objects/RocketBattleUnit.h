#pragma once

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/contracts/BattleUnitViewBase.h"

namespace engine {
class AudioSource;
}

// The view of a rocket, with flame and smoke. The smoke remains after the rocket is gone.
class RocketBattleUnitView : public BattleUnitViewBase {
 public:
  void SetRocketVisible(bool visible);
  bool HasSmoke() const { return IsAnyAlive(_smokeParticles); }

  static void Describe(engine::ClassBuilder<RocketBattleUnitView>& is);

 private:
  ParticleSystems _smokeParticles, _flameParticles;
};

class RocketHomingBattleUnitView : public RocketBattleUnitView {
 public:
  bool MustBeVisibleOnRadar() const override { return true; }

  float MoveLerpPower() const { return _moveLerpPower; }  // factor for the rocket's speed
  // Squared distance that the rocket flies before it starts to turn.
  float SqrDistToFlyForward() const { return _sqrDistToFlyForward; }
  // How fast the rocket reaches its maximum turning speed: fraction of the remaining difference per second.
  float AimDeltaLerpPower() const { return _aimDeltaLerpPower; }
  void PlayPrepareToAttachSound();

  static void Describe(engine::ClassBuilder<RocketHomingBattleUnitView>& is);

 private:
  float _moveLerpPower = 1, _sqrDistToFlyForward = 0.1f, _aimDeltaLerpPower = 1;
  engine::Ref<engine::AudioSource> _prepareToAttachAudioSource;
};
