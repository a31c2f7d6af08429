#include "game/animation/states/Vector3AnimationCurve.h"

#include <algorithm>

using namespace engine;

float Vector3AnimationCurve::GetLength() const {
  return std::max({CurveX.Duration(), CurveY.Duration(), CurveZ.Duration()});
}

Vec3 Vector3AnimationCurve::GetValue(float time) const {
  if (CurveX.Keys().empty() || CurveY.Keys().empty() || CurveZ.Keys().empty()) return {};
  return {CurveX.Evaluate(time), CurveY.Evaluate(time), CurveZ.Evaluate(time)};
}

ENGINE_DESCRIBE(Vector3AnimationCurve) {
  using Self = Vector3AnimationCurve;
  is.Base<BaseAnimationCurve>();
  is.Fields<&Self::CurveX, &Self::CurveY, &Self::CurveZ>();
}
