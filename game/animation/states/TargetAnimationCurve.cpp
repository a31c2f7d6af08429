/*
 * Advances a curve's time once per call and reads the value there. A loop wraps around and raises
 * its callbacks, while a single run stops at the end.
 */
#include "game/animation/states/TargetAnimationCurve.h"

#include <algorithm>

#include "engine/base/Time.h"

using namespace engine;

Vec3 BaseAnimationCurve::ProcessCurve() {
  if (GetLength() <= 0) return {};
  ProcessAnimationTime();
  return GetValue(_animationTime);
}

void BaseAnimationCurve::ProcessAnimationTime() {
  const float length = GetLength();
  if (length <= 0) return;
  Loop ? ProcessLoopAnimationTime(length) : ProcessSingleAnimationTime(length);
}

void BaseAnimationCurve::ProcessLoopAnimationTime(float length) {
  const float before = _animationTime;
  _animationTime += Time::Delta() * CurveSpeed;
  if (_animationTime > length) {
    // `fmod` keeps the overshoot: with length 2, a time of 2.1 continues at 0.1.
    _animationTime = std::fmod(_animationTime, length);
    OnLoop();
  }
  // Raised only by the step that crosses the middle, such as 0.9 to 1.1 with length 2.
  if (before < length / 2 && length / 2 <= _animationTime) OnHalfLoop();
}

void BaseAnimationCurve::ProcessSingleAnimationTime(float length) {
  // Clamped, so that the last value is held.
  if (_animationTime < length) _animationTime = std::min(_animationTime + Time::Delta() * CurveSpeed, length);
}

ENGINE_DESCRIBE(BaseAnimationCurve) {
  is.Fields<&BaseAnimationCurve::Loop, &BaseAnimationCurve::CurveSpeed>();
}

ENGINE_DESCRIBE(TargetAnimationCurve) {
  is.Base<BaseAnimationCurve>();
  is.Fields<&TargetAnimationCurve::Curve, &TargetAnimationCurve::From, &TargetAnimationCurve::To>();
}
