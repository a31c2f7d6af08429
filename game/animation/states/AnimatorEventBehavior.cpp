/*
 * Turns the enter, update and exit callbacks of a state into calls to the registered listeners,
 * all through one shared method. Listeners for all states get the hash of the full path, while
 * those for a single state are found by the hash of the short name.
 */
#include "game/animation/states/AnimatorEventBehavior.h"

#include "engine/base/Log.h"

using namespace engine;

void AnimatorEventBehavior::OnStateEnter(StateMachine&, const AnimatorStateInfo& state, int) {
  Raise(state, StateEventType::EnterState);
}
void AnimatorEventBehavior::OnStateUpdate(StateMachine&, const AnimatorStateInfo& state, int) {
  Raise(state, StateEventType::Update);
}
void AnimatorEventBehavior::OnStateExit(StateMachine&, const AnimatorStateInfo& state, int) {
  Raise(state, StateEventType::End);
}

// Iterates by index, because a listener may add, remove or clear listeners.
void AnimatorEventBehavior::Raise(const AnimatorStateInfo& state, StateEventType type) {
  for (size_t i = 0; i < anyStateEventsCollection.size(); ++i)
    anyStateEventsCollection[i].call(state.fullPathHash, type);
  // Looks the list up again on each pass, because a listener may call `Clear`, which would
  // invalidate a stored iterator.
  for (size_t i = 0;; ++i) {
    const auto listeners = OnStateEventsCollection.find(state.shortNameHash);
    if (listeners == OnStateEventsCollection.end() || i >= listeners->second.size()) return;
    listeners->second[i].call(type);
  }
}

void AnimatorEventBehavior::ReportDuplicate() {
  Log::Error("already in all listeners collection");
}

ENGINE_DESCRIBE(AnimatorEventBehavior) {}
