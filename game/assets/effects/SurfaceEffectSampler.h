#pragma once

#include "game/assets/effects/BattleUnitEffects.h"

// An effect whose particle systems are each placed on the ground below them, like the flames of a fire grenade. Systems
// without ground within the radius are left out.
class SurfaceEffectSampler : public BaseBattleUnitParticleEffect {
 public:
  float Radius = 1;  // metres

  void Play(OnComplete onComplete) override;
  // Moves the systems to random positions within the radius. Call it before `Play`.
  void RandomRepositionInRadius();

  void OnCreate() override;  // if the template lists no particle systems, uses all below its object
  static void Describe(engine::ClassBuilder<SurfaceEffectSampler>& is);

 private:
  void HeightCalculation();

  float _heightOffset = 0;
};
