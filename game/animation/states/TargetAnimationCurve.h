#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

// A vector that is animated over time, one step per frame: the shake of a camera, or the recoil of a weapon.
class BaseAnimationCurve {
 public:
  virtual ~BaseAnimationCurve() = default;

  bool Loop = false;
  float CurveSpeed = 1;
  engine::Callback<> OnLoop, OnHalfLoop;

  virtual float GetLength() const = 0;
  virtual engine::Vec3 GetValue(float time) const = 0;

  // Advances the time by one frame, and returns the value at the new time. Zero if the curve has no length.
  engine::Vec3 ProcessCurve();
  void ProcessAnimationTime();
  void Reset() { _animationTime = 0; }
  // Whether the animation has run for one second, because the time on the curve is compared with the playback speed and
  // not with the curve's length. Always false for a loop, and for a curve that ends within a second.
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

// Interpolates between two vectors; a curve from 0 to 1 sets the progress.
class TargetAnimationCurve : public BaseAnimationCurve {
 public:
  engine::Curve Curve;
  engine::Vec3 From, To;

  float GetLength() const override { return Curve.Keys().empty() ? 0 : Curve.Duration(); }
  engine::Vec3 GetValue(float time) const override { return engine::Lerp(From, To, Curve.Evaluate(time)); }

  static void Describe(engine::ClassBuilder<TargetAnimationCurve>& is);
};
