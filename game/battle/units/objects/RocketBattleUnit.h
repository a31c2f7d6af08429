#pragma once

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/contracts/BattleUnitViewBase.h"

// On what flies with fire and smoke behind it. The smoke hangs in the air when the rest is gone.
class RocketBattleUnitView : public BattleUnitViewBase {
 public:
  void SetRocketVisible(bool visible);
  bool HasSmoke() const { return IsAnyAlive(_smokeParticles); }

  static void Describe(engine::ClassBuilder<RocketBattleUnitView>& is);

 private:
  ParticleSystems _smokeParticles, _flameParticles;
};
