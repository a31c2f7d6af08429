/*
 * Controls one state of an animator through a running flag and a stored normalised time. While the
 * flag is false, `Update` puts the state back to the stored time in every frame, which holds it
 * still although the animator runs on. The splitter builds on this: its `OnUpdate` hook runs at
 * the start of `Update`, pauses at a given point and waits for `Continue`.
 */
#include "game/animation/states/AnimatorStatePlaybackController.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Format.h"

using namespace engine;

AnimatorStatePlaybackController::AnimatorStatePlaybackController(Ref<IAnimatorController> targetAnimator,
                                                                 int targetLayer, std::string targetStateName)
    : _animator(std::move(targetAnimator)),
      _layer(targetLayer),
      _stateName(std::move(targetStateName)),
      _state(_stateName),
      _isStateRunning(isTargetStateEntered()) {}

bool AnimatorStatePlaybackController::isTargetStateEntered() const {
  return _animator && _animator->GetCurrentAnimatorStateInfo(_layer).IsName(_state);
}

float AnimatorStatePlaybackController::stateNormalizedTime() const {
  // Drops the finished loops: 2.25 becomes 0.25.
  return _animator ? std::fmod(_animator->GetCurrentAnimatorStateInfo(_layer).normalizedTime, 1.0f) : 0;
}

void AnimatorStatePlaybackController::Update() {
  OnUpdate();
  if (isTargetStateEntered() && !_isStateRunning)
    return _animator->SetStateTime(_state, _layer, _desiredNormalizedTime);
  const float time = stateNormalizedTime();
  // A time below that of the last call means that the loop has wrapped, for example from 0.95 to
  // 0.05.
  if (time < std::exchange(_lastStateNormalizedTime, time)) OnStateLoopEnd();
}

void AnimatorStatePlaybackController::Play() {
  if (!isTargetStateEntered() || _isStateRunning) return;
  _animator->SetFireEvents(true);
  _isStateRunning = true;
  OnPlayState();
}

bool AnimatorStatePlaybackController::Halt() {
  if (!isTargetStateEntered() || !_isStateRunning) return false;
  _isStateRunning = false;
  // Sets both times, so that `Update` holds the state here and resuming does not look like the end
  // of a loop.
  _desiredNormalizedTime = _lastStateNormalizedTime = stateNormalizedTime();
  return true;
}

void AnimatorStatePlaybackController::Pause() {
  if (Halt()) OnPauseState();
}

void AnimatorStatePlaybackController::Stop() {
  if (!Halt()) return;
  _animator->SetFireEvents(false);
  OnStopState();
}

// Plays the state from `time`. Does not restart it if it is already playing, because its handlers would take a restart
// for the end of the state.
void AnimatorStatePlaybackController::PlayAt(float time) {
  // The last time is set too, so that a jump backwards does not raise `OnStateLoopEnd`.
  _desiredNormalizedTime = _lastStateNormalizedTime = time;
  isTargetStateEntered() ? _animator->SetStateTime(_state, _layer, time) : _animator->Play(_state, _layer, time);
}

void AnimatorStatePlaybackController::JumpToNormalizedTime(float time) {
  if (!isTargetStateEntered()) return;
  PlayAt(time);
  OnForceNormalizedTime();
}

void AnimatorStatePlaybackController::MoveAnimatorToState(float time) {
  if (!_animator || isTargetStateEntered()) return;
  PlayAt(time);
  OnForceState();
}

std::string AnimatorStatePlaybackController::ToString() const {
  const AnimatorController* const target = _animator ? _animator->runtimeAnimatorController() : nullptr;
  return Format(
      "[AnimatorStatePlaybackController] Info: Target={0}, Layer={1}, State={2}, IsRunning={3}, "
      "LastNormalizedTime={4}, NormalizedTime={5}",
      target ? target->Name() : "", _layer, _stateName, _isStateRunning, _lastStateNormalizedTime,
      stateNormalizedTime());
}

// --- AnimatorStateSplitter

AnimatorStateSplitter::AnimatorStateSplitter(Ref<IAnimatorController> targetAnimator, int targetLayer,
                                             std::string targetStateName, float splitterNormalizedTime)
    : AnimatorStatePlaybackController(std::move(targetAnimator), targetLayer, std::move(targetStateName)),
      _splitterNormalizedTime(splitterNormalizedTime) {}

void AnimatorStateSplitter::OnUpdate() {
  if (!isTargetStateEntered()) {
    _isRunningAfterSplitter = false;
    return;
  }
  // Compares the last call's time with the current one, which works only because `Update` stores
  // the new time after this hook. With a splitter at 0.5, a step from 0.45 to 0.52 arrives.
  const bool hasArrived =
      lastStateNormalizedTime() < _splitterNormalizedTime && stateNormalizedTime() >= _splitterNormalizedTime;
  if (!isStateRunning() || _isRunningAfterSplitter || !hasArrived) return;
  Pause();
  // Must follow `Pause`, which stores the overshot time, such as 0.52. The jump replaces it with
  // the exact splitter time.
  JumpToNormalizedTime(_splitterNormalizedTime);
}

void AnimatorStateSplitter::Continue() {
  if (isStateRunning() || _isRunningAfterSplitter) return;
  // Set before `Play`, whose listeners may read it. It prevents another pause, even in later
  // loops, until the state has been left.
  _isRunningAfterSplitter = true;
  Play();
}

std::string AnimatorStateSplitter::ToString() const {
  return AnimatorStatePlaybackController::ToString() +
         Format("\n [AnimatorStateSplitter] Info: IsRunningAfterSplitter={0}, SplitterTime:{1}",
                _isRunningAfterSplitter, _splitterNormalizedTime);
}
