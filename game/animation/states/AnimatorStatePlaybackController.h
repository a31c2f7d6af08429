#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// Lets its owner halt one state of an animator, go on with it, and jump within it. While another state plays, these
// calls do nothing.
class AnimatorStatePlaybackController {
 public:
  AnimatorStatePlaybackController(engine::Ref<IAnimatorController> targetAnimator, int targetLayer,
                                  std::string targetStateName);
  virtual ~AnimatorStatePlaybackController() = default;

  // Once in each frame: it holds a halted state where it is.
  void Update();

  void Play();
  void Pause();
  void Stop();  // also silences the clips' events
  void SetPlayState(bool state) { _isStateRunning = state; }
  void JumpToNormalizedTime(float time);
  // Only while another state plays.
  void MoveAnimatorToState(float time);

  bool isStateRunning() const { return _isStateRunning; }
  bool isTargetStateEntered() const;
  // Of whichever state plays, within its round: now, and at the last Update.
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

// Halts the state by itself at one point, once each time that it is played: a throw waits there for the server.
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
