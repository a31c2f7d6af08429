#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Graphic;
}  // namespace engine

// A value between 0 and 1 that runs along a curve, and goes on from where it stands when it is told to turn.
class CustomTweenBase : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(Direction, int32_t, Forward, Backward);
  ENGINE_NESTED_ENUM(Style, int32_t, Once, Loop, PingPong);
  static Direction InvertDirection(Direction direction) {
    return direction == Direction::Forward ? Direction::Backward : Direction::Forward;
  }

  // From scratch it waits its delay first; else it goes on from its value.
  void Play(bool fromScratch) { Play(_direction, _style, _durationSec, fromScratch); }
  void Play(Direction direction, Style style, float duration, bool fromScratch);
  bool Stop();  // whether it was running
  void StopSmoothly(Direction direction) { Play(direction, Style::Once, _durationSec, false); }
  void StopHardly();  // and goes to its start
  void ResetValueAccordingToDirection() { SetValue(_direction == Direction::Forward ? _minValue : _maxValue); }

  float Value() const { return _value; }
  void SetValue(float value);
  float TotalOneCycleDuration() const { return _delaySec + _durationSec; }

  static void Describe(engine::ClassBuilder<CustomTweenBase>& is);

 protected:
  virtual void OnValueTweenUpdated() = 0;
  virtual void OnForwardDone() {}
  virtual void OnBackwardDone() {}
  virtual void OnLoopDone() {}  // the end of a run of Once

 private:
  engine::Routine Run(Direction direction, Style style, float duration, bool fromScratch);

  float _value = 0, _minValue = 0, _maxValue = 1;
  Direction _direction = Direction::Forward;
  Style _style = Style::Once;
  float _delaySec = 0, _durationSec = 1;
  engine::Curve _curve = engine::Curve::Linear(0, 0, 1, 1);
  engine::RoutineHandle _running;
};

// The veil over the eyes of a fighter whom a flash has blinded: the value is a graphic's alpha between two limits.
class BlindEffectTweenV2 : public CustomTweenBase {
 public:
  void InitCallback(engine::Callback<> onLoopDone) { _onLoopDone = std::move(onLoopDone); }
  float MinValue() const { return _minAlphaValue; }
  float MaxValue() const { return _maxAlphaValue; }
  void SetMinValue(float alpha) { _minAlphaValue = engine::Clamp01(alpha); }
  void SetMaxValue(float alpha) { _maxAlphaValue = engine::Clamp01(alpha); }

  static void Describe(engine::ClassBuilder<BlindEffectTweenV2>& is);

 private:
  void OnValueTweenUpdated() override;
  void OnLoopDone() override { _onLoopDone(); }

  engine::Ref<engine::Graphic> _widget;
  float _minAlphaValue = 0.3f, _maxAlphaValue = 1;
  engine::Callback<> _onLoopDone;
};
