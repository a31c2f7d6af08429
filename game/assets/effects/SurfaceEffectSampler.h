#pragma once

#include "game/assets/effects/BattleUnitEffects.h"

// An effect whose systems each stand on the ground below them, as the flames of a fire grenade do. One that finds no
// ground within the radius is left out.
class SurfaceEffectSampler : public BaseBattleUnitParticleEffect {
 public:
  float Radius = 1;  // metres

  void Play(OnComplete onComplete) override;
  // Before a play: scatters the systems.
  void RandomRepositionInRadius();

  void OnCreate() override;  // where its template lists no systems, it takes all below it
  static void Describe(engine::ClassBuilder<SurfaceEffectSampler>& is);

 private:
  void HeightCalculation();

  float _heightOffset = 0;
};
