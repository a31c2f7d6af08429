#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {

ENGINE_ENUM(TweenerState, uint8_t, Empty, Once, Loop, PingPong);

// Moves one property of its object from one value to another, in game time: once, in a loop, or back and forth. A
// derived class knows the property, and says by its Rules how it behaves at the edges.
//
//   _fade->AddOnFinished({this, &Popup::Close});
//   _fade->PlayReverse();
class Tween : public Component {
 public:
  struct Rules {
    bool turnsRound = false;        // a request for the other direction ends the run; else it is ignored
    bool reversesOnce = false;      // a run in reverse needs a forward one before it
    bool showsStart = false;        // at once when a run or a round of a loop begins; else with its first frame
    bool samplesSeconds = false;    // Sample takes seconds, not a share
    bool samplesAtOnce = false;     // else with the next frame
    bool samplesForward = false;    // else in the direction of the last run
    bool rewindsAsleep = false;     // shows `from` when it is disabled
    bool enablesForward = true;     // PlayForward enables the component
    bool enablesReverse = true;     // and so does PlayReverse
    bool activatesReverse = false;  // PlayReverse wakes the object
  };

  // A run of its style. One that is under way in the same direction goes on.
  void PlayForward() { Play(false); }
  void PlayReverse() { Play(true); }
  // Called when the next run of Once ends by itself. There is one; disabling the tween drops it.
  void AddOnFinished(Callback<> callback) { _callBack = std::move(callback); }

  // Sets up a run and takes it to this share of its time.
  void Sample(float factor);
  // Shows this share of the way and stands still there.
  void JumpTo(float factor);
  virtual void ResetToBeginning();
  // Ends the run where it would have ended.
  virtual void Finished();
  // Nothing where it is in this state already.
  void SetTweenerState(TweenerState state, bool reverse = false);
  TweenerState CurrentState() const { return _currentState; }

  float Duration() const { return _duration; }  // seconds
  void SetDuration(float seconds) { _duration = seconds; }
  float StartDuration() const { return _startDuration; }  // seconds before each run
  void SetStartDuration(float seconds) { _startDuration = seconds; }
  const Curve& GetCurve() const { return _curve; }
  void SetCurve(Curve curve) { _curve = std::move(curve); }
  void SetStyle(TweenerState style) { _style = style; }
  void SetStartOnEnable(bool starts) { _startOnEnable = starts; }  // when it first starts, not each time it wakes

  void OnStart() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Tween>& is);

 protected:
  explicit Tween(const Rules& rules) : _rules(rules) {}

  // Shows the value at this share of the way from `from` to `to`.
  virtual void Apply(float way) = 0;
  // Shows the run at this share of its time.
  virtual void Show(float time);
  // The frame that ends a run of Once, a round of a loop, and a swing.
  virtual void ShowEnd() { Apply(Way(1)); }
  virtual void ShowLoopEnd() { Apply(0); }
  virtual void ShowTurn() {}
  virtual void OnRunEnded() {}  // after the callback

  // The way from `from` to `to` for a share of the running direction's.
  float Way(float share) const { return _runsBack ? 1 - share : share; }
  bool IsReversePlayed() const { return _isReversePlayed; }
  void Stop();
  void EndRun();  // stops and calls back
  void RewindRun() { _delta = 0; }

  float _shaped = 0;  // the curve's last answer

 private:
  void Play(bool reverse);

  const Rules& _rules;
  TweenerState _style = TweenerState::Empty, _currentState = TweenerState::Empty;
  float _duration = 0.25f, _startDuration = 0;
  Curve _curve = Curve::Linear(0, 0, 1, 1);
  bool _startOnEnable = false;
  bool _replaysOnEnable = false;  // from its start, each time it wakes: how screens come in
  Callback<> _callBack;
  float _delta = 0, _startTime = 0;  // seconds of the run, and of the wait before it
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
  T At(float way) const { return way == 1 ? _to : Lerp(_from, _to, way); }

  T _from, _to;
};

}  // namespace engine
