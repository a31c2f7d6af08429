#pragma once

#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"

// How a weapon's skin pulses with light.
struct EmissionAnimatorData {
  engine::Curve _emissionAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);  // from the pulse to the light, both 0..1
  float _emissionSpeed = 0.6f;                                                // pulses a second
  float _maxEmissionValue = 10;
  static void Describe(engine::ClassBuilder<EmissionAnimatorData>& is);
};
