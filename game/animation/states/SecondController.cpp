/*
 * Runs its own state machine on a pose and tells listeners, registered by state, what the active
 * layer does. Attach creates the machine and Begin starts the stored controller on it, as it does
 * when the controller is replaced. RaiseStateEvents compares the layer with what the previous call
 * saw and turns the differences into events.
 */
#include "game/animation/states/SecondController.h"

#include "engine/animation/AnimatorController.h"

using namespace engine;

void SecondController::Attach(Pose& pose, SceneObject& host) {
  _host = &host;
  _machine = std::make_shared<StateMachine>(pose);
  Begin();
}

// The controller stays stored, so a later Attach starts it again.
void SecondController::Detach() {
  _machine.reset();
}

void SecondController::SetRuntimeAnimatorController(AnimatorController* controller) {
  // Comes before the comparison below, so listeners of the current state are told even if the same
  // controller is set again.
  if (IsValid()) Raise(_currentInfo.shortNameHash, StateEventType::SourceChanged);
  // Setting the same controller again restarts it only from a state tagged "Last", or during a
  // transition to one; otherwise it plays on.
  if (controller == _animatorController.Get() && !IsInLastState()) return;
  _animatorController = controller;
  if (_machine) Begin();
}

bool SecondController::IsInLastState() const {
  static const int kLast = StringHash("Last");
  return GetCurrentAnimatorStateInfo(activeLayerIndex).tagHash == kLast ||
         GetNextAnimatorStateInfo(activeLayerIndex).tagHash == kLast;
}

void SecondController::Begin() {
  OnCut();
  _machine->SetController(_animatorController.Get());
  _machine->speed = 1;
  _isPaused = false;
  _beforeNormalizedTime = 0;
  _currentInfo = _machine->CurrentState(activeLayerIndex);
  _nextInfo = {};
}

// A pause only stops time: Apply does not test `_isPaused`.
void SecondController::Step(float deltaSeconds) {
  if (_machine && !_isPaused && deltaSeconds > 0) _machine->Advance(deltaSeconds);
}

void SecondController::Apply() {
  if (_machine) _machine->Apply();
}

void SecondController::RaiseClipEvents() {
  // The local copy keeps the machine alive if a clip event leads to Detach during the dispatch.
  if (const std::shared_ptr<StateMachine> machine = _machine; machine && _host) machine->DispatchEvents(*_host);
}

// --- listeners

void SecondController::AddStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) {
  RemoveStateEventListener(state, listener);
  _onStateEvent[state.Hash()].Add(listener);
}

void SecondController::RemoveStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) {
  const auto listeners = _onStateEvent.find(state.Hash());
  if (listeners != _onStateEvent.end()) listeners->second.RemoveHandler(listener);
}

void SecondController::Raise(int stateHash, StateEventType type) {
  const auto listeners = _onStateEvent.find(stateHash);
  if (listeners == _onStateEvent.end()) return;
  // Copies, because a listener may replace the controller.
  const AnimatorStateInfo current = _currentInfo, next = _nextInfo;
  listeners->second(type, current, next);
}

void SecondController::RaiseStateEvents() {
  if (!IsValid()) return;
  _currentInfo = _machine->CurrentState(activeLayerIndex);
  _nextInfo = _machine->NextState(activeLayerIndex);
  const int state = _currentInfo.shortNameHash, stateBefore = std::exchange(_currentStateHash, state);
  const float time = _currentInfo.normalizedTime, timeBefore = std::exchange(_beforeNormalizedTime, time);
  const bool isSelfTransition = _nextInfo.shortNameHash == state;

  if (state != stateBefore) {
    // `_currentInfo` is already refreshed, so End goes to the old state's listeners with the new
    // state's info.
    Raise(stateBefore, StateEventType::End);
    Raise(state, StateEventType::EnterState);
  }
  // The normalised time continues to increase after the end of the state, whether it loops or not.
  const bool hasEnded =
      state == stateBefore ? time < timeBefore || std::floor(time) > std::floor(timeBefore) : time >= 1;
  // In the same state, going from 0.95 to 1.02 passes a whole number and counts as an end, as does
  // a fall from 1.2 to 0.1. A newly entered state counts only if its time is already 1 or more.
  if (hasEnded) Raise(state, StateEventType::LoopEnd);
  if (isSelfTransition) Raise(state, StateEventType::SelfTransition);
  Raise(state, StateEventType::Update);
}
