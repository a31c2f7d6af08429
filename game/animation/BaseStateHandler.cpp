/*
 * Passes an animator state's enter, update and exit callbacks on as one event, `_onState`, as long
 * as the state's layer has nearly full weight.
 */
#include "game/animation/BaseStateHandler.h"

#include "engine/animation/StateMachine.h"

using namespace engine;

ENGINE_DESCRIBE(BaseStateHandler) {}

void BaseStateHandler::OnStateEnter(StateMachine& animator, const AnimatorStateInfo&, int layer) {
  Raise(animator, layer, StateEventType::EnterState);
}

void BaseStateHandler::OnStateUpdate(StateMachine& animator, const AnimatorStateInfo&, int layer) {
  Raise(animator, layer, StateEventType::Update);
}

void BaseStateHandler::OnStateExit(StateMachine& animator, const AnimatorStateInfo&, int layer) {
  Raise(animator, layer, StateEventType::End);
}

void BaseStateHandler::Raise(const StateMachine& animator, int layer, StateEventType type) {
  // A layer that is still fading in loses its EnterState for good: nothing is kept for later.
  if (animator.LayerWeight(layer) > 0.99f) _onState(type);
}
