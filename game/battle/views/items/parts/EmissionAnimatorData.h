#pragma once

#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"

// The pulsing glow of a weapon's skin.
struct EmissionAnimatorData {
  // Progress of the pulse to brightness, both 0 to 1.
  engine::Curve _emissionAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);
  float _emissionSpeed = 0.6f;  // pulses per second
  float _maxEmissionValue = 10;
  static void Describe(engine::ClassBuilder<EmissionAnimatorData>& is);
};
