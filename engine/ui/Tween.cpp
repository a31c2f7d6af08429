#include "engine/ui/Tween.h"

#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"

namespace engine {

ENGINE_DESCRIBE(Tween) {
  is.Fields<&Tween::_duration, &Tween::_delay, &Tween::_curve, &Tween::_style, &Tween::_playsOnEnable>();
}

void Tween::OnEnable() {
  if (_playsOnEnable) {
    ResetToBeginning();
    PlayForward();
  }
}

void Tween::Play(int direction) {
  SetEnabled(true);
  _direction = direction;
  _waited = 0;
}

void Tween::ResetToBeginning() {
  Stop();
  Sample(0);
}

void Tween::Sample(float factor) {
  _progress = Clamp01(factor);
  Apply(_curve.Evaluate(_progress));
}

void Tween::OnFrame() {
  if (!_direction) return;
  float delta = Time::Delta();
  if (_waited < _delay) {
    const float wait = std::min(delta, _delay - _waited);
    _waited += wait;
    delta -= wait;
    if (_waited < _delay) return;
  }
  const float progress = _progress + static_cast<float>(_direction) * (_duration > 0 ? delta / _duration : 1);
  const bool isAtEnd = _direction > 0 ? progress >= 1 : progress <= 0;
  if (!isAtEnd) return Sample(progress);
  if (_style == TweenStyle::Loop) return Sample(_direction > 0 ? 0 : 1);
  Sample(progress);
  if (_style == TweenStyle::PingPong) {
    _direction = -_direction;
    return;
  }
  Stop();
  OnFinished();
}

ENGINE_DESCRIBE(TweenAlpha) {
  is.Base<Tween>();
  is.Fields<&TweenAlpha::_from, &TweenAlpha::_to>();
}
void TweenAlpha::Apply(float factor) {
  const float alpha = LerpUnclamped(_from, _to, factor);
  if (CanvasGroup* group = GetComponent<CanvasGroup>()) {
    group->SetAlpha(alpha);
  } else if (Graphic* graphic = GetComponent<Graphic>()) {
    graphic->SetAlpha(alpha);
  }
}

ENGINE_DESCRIBE(TweenScale) {
  is.Base<Tween>();
  is.Fields<&TweenScale::_from, &TweenScale::_to>();
}
void TweenScale::Apply(float factor) {
  Owner().SetLocalScale(_from + (_to - _from) * factor);
}

ENGINE_DESCRIBE(TweenPosition) {
  is.Base<Tween>();
  is.Fields<&TweenPosition::_from, &TweenPosition::_to>();
}
void TweenPosition::Apply(float factor) {
  UiRect::Of(Owner()).SetAnchoredPosition(_from + (_to - _from) * factor);
}

ENGINE_DESCRIBE(TweenColor) {
  is.Base<Tween>();
  is.Fields<&TweenColor::_from, &TweenColor::_to>();
}
void TweenColor::Apply(float factor) {
  if (Graphic* graphic = GetComponent<Graphic>()) graphic->SetColor(Lerp(_from, _to, factor));
}

}  // namespace engine
