/*
 * Forwards the event switch and manual time steps to the wrapped animator, and ignores them once
 * it is gone; replacing the controller always throws.
 */
#include "game/animation/states/AnimatorControllerAdapter.h"

#include <stdexcept>

using namespace engine;

void AnimatorControllerAdapter::SetRuntimeAnimatorController(AnimatorController*) {
  throw std::logic_error("An animator's adapter does not swap controllers");
}

void AnimatorControllerAdapter::SetFireEvents(bool fires) {
  if (_target) _target->firesEvents = fires;
}

void AnimatorControllerAdapter::Evaluate(float deltaTime) {
  if (_target) _target->Update(deltaTime);
}
