#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

// A vector that is played over time, a step each frame: a camera's shake, a weapon's kick.
class BaseAnimationCurve {
 public:
  virtual ~BaseAnimationCurve() = default;

  bool Loop = false;
  float CurveSpeed = 1;
  engine::Callback<> OnLoop, OnHalfLoop;

  virtual float GetLength() const = 0;
  virtual engine::Vec3 GetValue(float time) const = 0;

  // Takes this frame's step and answers the value there; zero without a length.
  engine::Vec3 ProcessCurve();
  void ProcessAnimationTime();
  void Reset() { _animationTime = 0; }
  // Once its time has reached its speed, not its length: that is after one second, if the curve is so long. Never for a
  // loop.
  bool Finished() const { return !Loop && _animationTime >= GetPlaybackSpeed(); }

  float GetPlaybackSpeed() const { return CurveSpeed; }
  void SetPlaybackSpeed(float speed) { CurveSpeed = speed; }
  float AnimationTime() const { return _animationTime; }

  static void Describe(engine::ClassBuilder<BaseAnimationCurve>& is);

 private:
  void ProcessLoopAnimationTime(float length);
  void ProcessSingleAnimationTime(float length);

  float _animationTime = 0;
};

// Goes between two vectors as a curve goes between 0 and 1.
class TargetAnimationCurve : public BaseAnimationCurve {
 public:
  engine::Curve Curve;
  engine::Vec3 From, To;

  float GetLength() const override { return Curve.Keys().empty() ? 0 : Curve.Duration(); }
  engine::Vec3 GetValue(float time) const override { return engine::Lerp(From, To, Curve.Evaluate(time)); }

  static void Describe(engine::ClassBuilder<TargetAnimationCurve>& is);
};
