#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {

ENGINE_ENUM(TweenerState, uint8_t, Empty, Once, Loop, PingPong);

// Animates one property of its object between two values, in game time: once, in a loop, or back and forth. Derived
// classes apply the value, and define the details of the behaviour by their Rules.
//
//   _fade->AddOnFinished({this, &Popup::Close});
//   _fade->PlayReverse();
class Tween : public Component {
 public:
  struct Rules {
    bool turnsRound = false;           // a run in the other direction replaces the current one; otherwise it is ignored
    bool reversesOnce = false;         // a reverse run is only possible after a forward one
    bool showsStart = false;           // shows the first value when a run starts; otherwise in its first frame
    bool samplesSeconds = false;       // the argument of Sample is in seconds, not a fraction
    bool samplesAtOnce = false;        // Sample shows the value immediately; otherwise in the next frame
    bool samplesForward = false;       // Sample always runs forward; otherwise in the direction of the last run
    bool rewindsWhenDisabled = false;  // shows `from` when it is disabled
    bool enablesForward = true;        // PlayForward enables the component
    bool enablesReverse = true;        // PlayReverse enables the component
    bool activatesReverse = false;     // PlayReverse activates the object
  };

  // Starts a run with the tween's style. Ignored if a run in the same direction is in progress.
  void PlayForward() { Play(false); }
  void PlayReverse() { Play(true); }
  // Sets the callback for the end of the next run with the style Once. It replaces the previous one, and is removed
  // when the tween is disabled.
  void AddOnFinished(Callback<> callback) { _callBack = std::move(callback); }

  // Starts a run at this fraction of its duration.
  void Sample(float factor);
  // Stops and shows the value at this fraction of the duration.
  void JumpTo(float factor);
  virtual void ResetToBeginning();
  // Stops and shows the final value of the run.
  virtual void Finished();
  // Starts a run with the style `state`, or stops it for Empty. Ignored if the tween is already in this state.
  void SetTweenerState(TweenerState state, bool reverse = false);
  TweenerState CurrentState() const { return _currentState; }

  float Duration() const { return _duration; }  // seconds
  void SetDuration(float seconds) { _duration = seconds; }
  float StartDuration() const { return _startDuration; }  // delay before each run, in seconds
  void SetStartDuration(float seconds) { _startDuration = seconds; }
  const Curve& GetCurve() const { return _curve; }
  void SetCurve(Curve curve) { _curve = std::move(curve); }
  void SetStyle(TweenerState style) { _style = style; }
  // Whether OnStart starts a run; enabling the tween again does not.
  void SetStartOnEnable(bool starts) { _startOnEnable = starts; }

  void OnStart() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Tween>& is);

 protected:
  explicit Tween(const Rules& rules) : _rules(rules) {}

  // Applies the value at the fraction `progress` between `from` and `to`.
  virtual void Apply(float progress) = 0;
  // Applies the value at the fraction `time` of the duration.
  virtual void Show(float time);
  // These show the end of a run: ShowEnd with the style Once, ShowLoopEnd after each repetition of a loop, and ShowTurn
  // each time PingPong reverses.
  virtual void ShowEnd() { Apply(Way(1)); }
  virtual void ShowLoopEnd() { Apply(0); }
  virtual void ShowTurn() {}
  virtual void OnRunEnded() {}  // called after the callback

  // Converts a fraction of the current run to a fraction between `from` and `to`.
  float Way(float share) const { return _runsBack ? 1 - share : share; }
  bool IsReversePlayed() const { return _isReversePlayed; }
  void Stop();
  void EndRun();  // stops and calls the callback
  void RewindRun() { _delta = 0; }

  float _curveValue = 0;  // the last value of the curve

 private:
  void Play(bool reverse);

  const Rules& _rules;
  TweenerState _style = TweenerState::Empty, _currentState = TweenerState::Empty;
  float _duration = 0.25f, _startDuration = 0;
  Curve _curve = Curve::Linear(0, 0, 1, 1);
  bool _startOnEnable = false;
  bool _replaysOnEnable = false;  // restarts whenever it is enabled, for screens that fade in
  Callback<> _callBack;
  float _delta = 0, _startTime = 0;  // elapsed seconds of the run and of its delay
  bool _runsBack = false, _isReversePlayed = false;
};

template <class T>
class ValueTween : public Tween {
 public:
  const T& From() const { return _from; }
  const T& To() const { return _to; }
  void SetFrom(const T& from) { _from = from; }
  void SetTo(const T& to) { _to = to; }

 protected:
  ValueTween(const Rules& rules, const T& from, const T& to) : Tween(rules), _from(from), _to(to) {}
  T At(float progress) const { return progress == 1 ? _to : Lerp(_from, _to, progress); }

  T _from, _to;
};

}  // namespace engine
