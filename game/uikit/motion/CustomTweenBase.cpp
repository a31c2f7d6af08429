#include "game/uikit/motion/CustomTweenBase.h"

#include "engine/base/Time.h"
#include "engine/ui/Graphic.h"

using namespace engine;

ENGINE_DESCRIBE(CustomTweenBase) {
  is.Fields<&CustomTweenBase::_value, &CustomTweenBase::_minValue, &CustomTweenBase::_maxValue,
            &CustomTweenBase::_direction, &CustomTweenBase::_style, &CustomTweenBase::_delaySec,
            &CustomTweenBase::_durationSec, &CustomTweenBase::_curve>();
}

void CustomTweenBase::SetValue(float value) {
  _value = Clamp01(value);
  OnValueTweenUpdated();
}

void CustomTweenBase::Play(Direction direction, Style style, float duration, bool fromScratch) {
  Stop();
  _running = StartRoutine(Run(direction, style, std::max(duration, 1e-6f), fromScratch));
}

bool CustomTweenBase::Stop() {
  const bool wasRunning = _running.IsRunning();
  _running.Stop();
  return wasRunning;
}

void CustomTweenBase::StopHardly() {
  Stop();
  ResetValueAccordingToDirection();
}

Routine CustomTweenBase::Run(Direction direction, Style style, float duration, bool fromScratch) {
  if (fromScratch) co_await WaitSeconds(_delaySec);
  for (;; fromScratch = true) {
    const bool isForward = direction == Direction::Forward;
    if (fromScratch && style != Style::PingPong) ResetValueAccordingToDirection();
    float rest = fromScratch ? 1 : direction == _direction ? 1 - _value : _value;  // remaining fraction of the duration
    while (isForward ? _value < _maxValue : _value > _minValue) {
      rest -= Time::Delta() / duration;
      SetValue(_curve.Evaluate(isForward ? 1 - rest : rest));
      co_await NextFrame();
    }
    isForward ? OnForwardDone() : OnBackwardDone();
    if (style == Style::Once) break;
    if (style == Style::Loop) SetValue(isForward ? 0 : 1);
    if (style == Style::PingPong) direction = InvertDirection(direction);
    co_await NextFrame();
  }
  OnLoopDone();
}

ENGINE_DESCRIBE(BlindEffectTweenV2) {
  is.Base<CustomTweenBase>();
  is.Fields<&BlindEffectTweenV2::_widget, &BlindEffectTweenV2::_minAlphaValue, &BlindEffectTweenV2::_maxAlphaValue>();
}

void BlindEffectTweenV2::OnValueTweenUpdated() {
  if (_widget) _widget->SetAlpha(Lerp(_minAlphaValue, _maxAlphaValue, Value()));
}
