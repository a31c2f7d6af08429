#pragma once

#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"

// The pulsing glow of a weapon's skin.
struct EmissionAnimatorData {
  // The brightness while the glow rises, over normalised time. While the glow falls, the curve is played backwards.
  engine::Curve _emissionAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);
  float _emissionSpeed = 0.6f;  // at 1, the glow rises for one second and falls for one second
  float _maxEmissionValue = 10;
  static void Describe(engine::ClassBuilder<EmissionAnimatorData>& is);
};
