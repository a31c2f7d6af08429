// Components that animate a map's background. Templates refer to them by name.

#include "engine/audio/AudioSource.h"
#include "engine/base/Curve.h"
#include "engine/base/Time.h"

using namespace engine;

// Base class of map effects that run once, or repeat from the start of the scene.
class RepeatedMapEffect : public Component {
 public:
  static void Describe(ClassBuilder<RepeatedMapEffect>& is);

 protected:
  virtual void RunOnce() = 0;
  Routine Loop() {
    for (;;) {
      co_await WaitSeconds(_delaySec);
      RunOnce();
      if (_delayBeforeLoopSec > 0) co_await WaitSeconds(_delayBeforeLoopSec);
    }
  }

  float _delaySec = 0, _delayBeforeLoopSec = 0;  // waiting times before and after each run
  bool _loop = false;
};

ENGINE_DESCRIBE(RepeatedMapEffect) {
  is.Fields<&RepeatedMapEffect::_delaySec, &RepeatedMapEffect::_delayBeforeLoopSec, &RepeatedMapEffect::_loop>();
}

// Moves and rotates an object from one pose to another. If `_loop` is false, it does so once at the start of the scene,
// and ignores the waiting times.
class MapEffectMoverAlongLine : public RepeatedMapEffect {
 public:
  void OnStart() override { _loop ? static_cast<void>(StartRoutine(Loop())) : RunOnce(); }
  static void Describe(ClassBuilder<MapEffectMoverAlongLine>& is);

 private:
  void RunOnce() override {
    _move.Stop();
    _move = StartRoutine(Move());
  }
  Routine Move() {
    const Ref<SceneObject> moved = _trToMove ? _trToMove.Get() : &Owner();
    for (const float startTime = Time::Now(); moved;) {
      const float t = _durationSec > 0 ? (Time::Now() - startTime) / _durationSec : 1;
      moved->SetPosition(Lerp(_fromPosition, _toPosition, _positionCurve.Evaluate(t)));
      moved->SetEulerAngles(Lerp(_fromRotation, _toRotation, _rotationCurve.Evaluate(t)));
      co_await NextFrame();
    }
  }

  Ref<SceneObject> _trToMove;  // null: the component's own object
  Vec3 _fromPosition, _toPosition, _fromRotation, _toRotation;
  Curve _positionCurve = Curve::Linear(0, 0, 1, 1), _rotationCurve = Curve::Linear(0, 0, 1, 1);
  float _durationSec = 5;
  RoutineHandle _move;
};

ENGINE_DESCRIBE(MapEffectMoverAlongLine) {
  using Self = MapEffectMoverAlongLine;
  is.Base<RepeatedMapEffect>();
  is.Fields<&Self::_trToMove, &Self::_fromPosition, &Self::_toPosition, &Self::_positionCurve, &Self::_fromRotation,
            &Self::_toRotation, &Self::_rotationCurve, &Self::_durationSec>();
}

// Plays a sound with pauses in between. Without `_loop`, it starts the sound once after the delay, and the sound itself
// loops.
class PlayAudioSourceWithDelay : public RepeatedMapEffect {
 public:
  void OnStart() override {
    if (!_audioSource) return;
    _audioSource->playsOnWake = false;
    _audioSource->isLooping = !_loop;
    _loop ? static_cast<void>(StartRoutine(Loop())) : _audioSource->Play(_delaySec);
  }
  static void Describe(ClassBuilder<PlayAudioSourceWithDelay>& is);

 private:
  void RunOnce() override {
    if (_audioSource) _audioSource->Play();
  }

  Ref<AudioSource> _audioSource;
};

ENGINE_DESCRIBE(PlayAudioSourceWithDelay) {
  is.Base<RepeatedMapEffect>();
  is.Fields<&PlayAudioSourceWithDelay::_audioSource>();
}
