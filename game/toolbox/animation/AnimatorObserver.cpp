/*
 * Turns the polling of an animator into events. Each Update of an active layer takes a new
 * snapshot, compares it with the one before, and notifies the listeners registered under the
 * hashes of the states concerned. Within one update, transition events come first, then state
 * switches, loop ends and the regular UpdateState.
 */
#include "game/toolbox/animation/AnimatorObserver.h"

using namespace engine;

AnimatorLayerObserver::AnimatorLayerObserver(const Ref<IAnimatorController>& animator, int layerIndex)
    : _animator(animator), _layerIndex(layerIndex), _seen(Look()) {
  // A transition that is already running is thus reported as starting by the first Update, which
  // also fills in the two transition hashes.
  _seen.isInTransition = false;
}

AnimatorLayerObserverInfo AnimatorLayerObserver::Look() const {
  const AnimatorStateInfo current = _animator->GetCurrentAnimatorStateInfo(_layerIndex),
                          next = _animator->GetNextAnimatorStateInfo(_layerIndex);
  return {std::fmod(current.normalizedTime, 1.0f),
          std::fmod(next.normalizedTime, 1.0f),
          _animator->GetAnimatorTransitionInfo(_layerIndex).normalizedTime,
          _animator->IsInTransition(_layerIndex),
          current.shortNameHash,
          next.shortNameHash};
}

void AnimatorLayerObserver::AddListener(Name state, const StateDelegate& listener) {
  RemoveListener(state, listener);
  _stateListeners[state.Hash()].Add(listener);
  // Compares with the last snapshot. A state entered after it is announced by a later Update
  // instead.
  if (state == _seen.currentStateHash) listener(StateAction::SwitchStateEnter, _seen);
}

void AnimatorLayerObserver::RemoveListener(Name state, const StateDelegate& listener) {
  _stateListeners[state.Hash()].RemoveHandler(listener);
}

// Empties the lists of listeners, but does not delete them, because one of them may be notifying its listeners at this
// moment.
void AnimatorLayerObserver::RemoveListeners(Name state) {
  _stateListeners[state.Hash()].RemoveAll();
}

void AnimatorLayerObserver::RemoveListeners() {
  for (auto& [hash, listeners] : _stateListeners) listeners.RemoveAll();
}

void AnimatorLayerObserver::Update() {
  using enum StateAction;
  if (!_animator || _animator->GetLayerWeight(_layerIndex) <= 0) return;
  // Replaces the snapshot before listeners run, so they receive the new one. A skipped layer keeps
  // its old snapshot, and is compared with it when its weight rises again.
  const AnimatorLayerObserverInfo before = std::exchange(_seen, Look());
  const int current = _seen.currentStateHash, next = _seen.nextStateHash;
  const auto fire = [this](int from, StateAction exit, int to, StateAction enter) {
    TryFireEvents(from, exit);
    TryFireEvents(to, enter);
  };
  if (_seen.isInTransition && !before.isInTransition) {
    fire(current, StartExit, next, StartEnter);
    // Kept for the end of the transition, when the new snapshot normally shows the target as the
    // current state and no longer names the source.
    _transitionFromStateHash = current;
    _transitionToStateHash = next;
  }
  if (_seen.isInTransition) fire(current, TransitionExitUpdate, next, TransitionEnterUpdate);
  if (before.isInTransition && !_seen.isInTransition) {
    fire(_transitionFromStateHash, EndExit, _transitionToStateHash, EndEnter);
  }
  if (before.currentStateHash != current) fire(before.currentStateHash, SwitchStateExit, current, SwitchStateEnter);
  // Times wrap at 1: a fall from 0.95 to 0.05 within a state means that a loop has ended.
  if (_seen.currentStateNormalizedTime < before.currentStateNormalizedTime) TryFireEvents(current, LoopEnd);
  fire(current, UpdateState, next, UpdateState);
}

void AnimatorLayerObserver::TryFireEvents(int hash, StateAction action) const {
  const auto listeners = _stateListeners.find(hash);
  // Hash 0 gets no events, even if listeners are registered under it.
  if (hash != 0 && listeners != _stateListeners.end()) listeners->second(action, _seen);
}

AnimatorObserver::AnimatorObserver(const Ref<IAnimatorController>& animator) {
  for (int layer = 0; layer < animator->GetLayerCount(); ++layer) _layerObservers.emplace_back(animator, layer);
}

AnimatorLayerObserver* AnimatorObserver::Layer(int layerIndex) {
  return layerIndex >= 0 && layerIndex < layersCount() ? &_layerObservers[layerIndex] : nullptr;
}

void AnimatorObserver::Update() {
  for (AnimatorLayerObserver& layer : _layerObservers) layer.Update();
}

void AnimatorObserver::Clear() {
  for (AnimatorLayerObserver& layer : _layerObservers) layer.RemoveListeners();
}
