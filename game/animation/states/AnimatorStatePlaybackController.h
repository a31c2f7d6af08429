#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// Pauses and resumes one state of an animator, and jumps within it. While another state is playing, these calls are
// ignored.
class AnimatorStatePlaybackController {
 public:
  AnimatorStatePlaybackController(engine::Ref<IAnimatorController> targetAnimator, int targetLayer,
                                  std::string targetStateName);
  virtual ~AnimatorStatePlaybackController() = default;

  // Must be called in every frame. Keeps a paused state at its current time.
  void Update();

  void Play();
  void Pause();
  void Stop();  // also disables the clips' events
  void SetPlayState(bool state) { _isStateRunning = state; }
  void JumpToNormalizedTime(float time);
  // Starts the state at the normalised time `time`. Ignored if the state is already playing.
  void MoveAnimatorToState(float time);

  bool isStateRunning() const { return _isStateRunning; }
  bool isTargetStateEntered() const;
  // The normalised time of the current state within its loop, now and at the last `Update`. The current state may be
  // another one than the controlled state.
  float stateNormalizedTime() const;
  float lastStateNormalizedTime() const { return _lastStateNormalizedTime; }

  engine::Event<> OnPauseState, OnPlayState, OnStopState, OnForceNormalizedTime, OnForceState, OnStateLoopEnd;
  virtual std::string ToString() const;

 protected:
  virtual void OnUpdate() {}

 private:
  bool Halt();
  void PlayAt(float time);

  engine::Ref<IAnimatorController> _animator;
  int _layer;
  std::string _stateName;
  engine::AnimatorName _state;
  bool _isStateRunning;
  float _desiredNormalizedTime = 0, _lastStateNormalizedTime = 0;
};

// Pauses the state at one point each time it is played. A grenade throw waits at this point for the server.
class AnimatorStateSplitter : public AnimatorStatePlaybackController {
 public:
  AnimatorStateSplitter(engine::Ref<IAnimatorController> targetAnimator, int targetLayer, std::string targetStateName,
                        float splitterNormalizedTime);

  void Continue();
  bool isRunningAfterSplitter() const { return _isRunningAfterSplitter; }
  std::string ToString() const override;

 private:
  void OnUpdate() override;

  float _splitterNormalizedTime;
  bool _isRunningAfterSplitter = false;
};
