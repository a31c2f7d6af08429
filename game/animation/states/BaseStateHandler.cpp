/*
 * Translates a state's enter, update and exit callbacks into event types for `_onState`. Entering
 * and leaving raise an extra type first unless the state transitions to itself, so a handler can
 * tell a restart from a real change.
 */
#include "game/animation/states/BaseStateHandler.h"

#include "engine/animation/StateMachine.h"

using namespace engine;

ENGINE_DESCRIBE(BaseStateHandler) {
  is.Fields<&BaseStateHandler::StateName, &BaseStateHandler::isEnabled>();
}

void BaseStateHandler::OnStateEnter(StateMachine& animator, const AnimatorStateInfo& state, int layer) {
  if (!state.isSelfTransition) Raise(animator, layer, StateEventType::NoSelfTransitionStart);
  Raise(animator, layer, StateEventType::EnterState);
}

void BaseStateHandler::OnStateUpdate(StateMachine& animator, const AnimatorStateInfo&, int layer) {
  Raise(animator, layer, StateEventType::Update);
}

void BaseStateHandler::OnStateExit(StateMachine& animator, const AnimatorStateInfo& state, int layer) {
  if (!state.isSelfTransition) Raise(animator, layer, StateEventType::NoSelfTransitionExit);
  Raise(animator, layer, StateEventType::End);
}

void BaseStateHandler::Raise(const StateMachine& animator, int layer, StateEventType type) {
  // Below almost full layer weight nothing is raised, not even `End`: a layer at 0.5 stays silent.
  if (isEnabled && animator.LayerWeight(layer) > 0.99f) _onState(type);
}
