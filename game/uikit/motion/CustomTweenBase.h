#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Graphic;
}  // namespace engine

// Animates a value between 0 and 1 along a curve. If the direction changes, it continues from the current value.
class CustomTweenBase : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(Direction, int32_t, Forward, Backward);
  ENGINE_NESTED_ENUM(Style, int32_t, Once, Loop, PingPong);
  static Direction InvertDirection(Direction direction) {
    return direction == Direction::Forward ? Direction::Backward : Direction::Forward;
  }

  // With `fromScratch`, it restarts after its delay. Otherwise it continues from the current value.
  void Play(bool fromScratch) { Play(_direction, _style, _durationSec, fromScratch); }
  void Play(Direction direction, Style style, float duration, bool fromScratch);
  bool Stop();  // returns whether it was running
  void StopSmoothly(Direction direction) { Play(direction, Style::Once, _durationSec, false); }
  void StopHardly();  // stops and resets the value
  void ResetValueAccordingToDirection() { SetValue(_direction == Direction::Forward ? _minValue : _maxValue); }

  float Value() const { return _value; }
  void SetValue(float value);
  float TotalOneCycleDuration() const { return _delaySec + _durationSec; }

  static void Describe(engine::ClassBuilder<CustomTweenBase>& is);

 protected:
  virtual void OnValueTweenUpdated() = 0;
  virtual void OnForwardDone() {}
  virtual void OnBackwardDone() {}
  virtual void OnLoopDone() {}  // called at the end of a run with the style Once

 private:
  engine::Routine Run(Direction direction, Style style, float duration, bool fromScratch);

  float _value = 0, _minValue = 0, _maxValue = 1;
  Direction _direction = Direction::Forward;
  Style _style = Style::Once;
  float _delaySec = 0, _durationSec = 1;
  engine::Curve _curve = engine::Curve::Linear(0, 0, 1, 1);
  engine::RoutineHandle _running;
};

// The overlay that blinds a player hit by a flashbang. The tween changes the alpha of a graphic between two limits.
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
