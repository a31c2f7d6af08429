#include "engine/ui/Tween.h"

#include "engine/base/Time.h"

namespace engine {

ENGINE_DESCRIBE(Tween) {
  is.Fields<&Tween::_style, &Tween::_duration, &Tween::_startDuration, &Tween::_curve, &Tween::_startOnEnable,
            &Tween::_replaysOnEnable>();
}

void Tween::OnStart() {
  if (_startOnEnable) SetTweenerState(_style);
}

void Tween::OnEnable() {
  if (!_replaysOnEnable) return;
  JumpTo(0);
  SetTweenerState(_style);
}

void Tween::OnDisable() {
  _callBack = {};
  if (_rules.rewindsWhenDisabled) Apply(0);
}

// --- setting up

void Tween::Play(bool reverse) {
  if (reverse ? _rules.enablesReverse : _rules.enablesForward) SetEnabled(true);
  if (reverse && _rules.activatesReverse) Owner().SetActive(true);
  if (_rules.turnsRound && _isReversePlayed != reverse) _currentState = TweenerState::Empty;
  OnStart();
  SetTweenerState(_style, reverse);
}

void Tween::SetTweenerState(TweenerState state, bool reverse) {
  if (state == _currentState) return;
  const bool isOnce = state == TweenerState::Once;
  if (isOnce && reverse && _isReversePlayed && _rules.reversesOnce) return;
  Stop();
  if (state == TweenerState::Empty) return;
  _currentState = state;
  _runsBack = isOnce && reverse;
  if (isOnce) _isReversePlayed = reverse;
  if (_rules.showsStart && state != TweenerState::PingPong) Apply(Way(0));
}

void Tween::Stop() {
  _currentState = TweenerState::Empty;
  _delta = _startTime = 0;
}

void Tween::Sample(float factor) {
  OnStart();
  SetTweenerState(_style, _isReversePlayed && !_rules.samplesForward);
  _delta = _rules.samplesSeconds ? factor : factor * _duration;
  if (_rules.samplesAtOnce) Apply(Clamp01(factor));
}

void Tween::JumpTo(float factor) {
  Stop();
  _runsBack = false;
  _isReversePlayed = factor <= 0;
  Show(Clamp01(factor));
}

void Tween::ResetToBeginning() {
  SetEnabled(true);
  Stop();
  Show(_isReversePlayed ? 1 : 0);
}

void Tween::Finished() {
  Stop();
  Apply(_isReversePlayed ? 0 : 1);
}

// --- running

void Tween::Show(float time) {
  _curveValue = _curve.Evaluate(time);
  Apply(Way(Clamp01(_curveValue)));
}

void Tween::OnFrame() {
  if (_currentState == TweenerState::Empty) return;
  // If the delay ends during a frame, the whole frame counts as part of the run.
  if (_startDuration > 0 && _startTime <= _startDuration && (_startTime += Time::Delta()) <= _startDuration) return;
  _delta += Time::Delta();
  if (_delta < _duration) return Show(_delta / _duration);
  _delta = 0;
  if (_currentState == TweenerState::Loop) return ShowLoopEnd();
  if (_currentState == TweenerState::PingPong) {
    _runsBack = !_runsBack;
    return ShowTurn();
  }
  ShowEnd();
  EndRun();
}

void Tween::EndRun() {
  Stop();
  const Ref<Tween> self = this;
  _callBack();
  if (!self) return;
  // Also removes a callback that was set during the call above. To chain runs, screens set the next callback later.
  _callBack = {};
  OnRunEnded();
}

}  // namespace engine
