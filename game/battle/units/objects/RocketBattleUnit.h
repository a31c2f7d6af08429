#pragma once

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/contracts/BattleUnitViewBase.h"

namespace engine {
class AudioSource;
}

// On what flies with fire and smoke behind it. The smoke hangs in the air when the rest is gone.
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

  float MoveLerpPower() const { return _moveLerpPower; }              // by which its speed is multiplied
  float SqrDistToFlyForward() const { return _sqrDistToFlyForward; }  // before it begins to turn
  float AimDeltaLerpPower() const { return _aimDeltaLerpPower; }      // how soon it turns as sharply as it can
  void PlayPrepareToAttachSound();

  static void Describe(engine::ClassBuilder<RocketHomingBattleUnitView>& is);

 private:
  float _moveLerpPower = 1, _sqrDistToFlyForward = 0.1f, _aimDeltaLerpPower = 1;
  engine::Ref<engine::AudioSource> _prepareToAttachAudioSource;
};
