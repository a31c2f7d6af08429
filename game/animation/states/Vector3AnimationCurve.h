#pragma once

#include "game/animation/states/TargetAnimationCurve.h"

// A curve for each axis, over one time.
class Vector3AnimationCurve : public BaseAnimationCurve {
 public:
  engine::Curve CurveX, CurveY, CurveZ;

  float GetLength() const override;                  // of the longest
  engine::Vec3 GetValue(float time) const override;  // zero while one of them has no keys

  static void Describe(engine::ClassBuilder<Vector3AnimationCurve>& is);
};
