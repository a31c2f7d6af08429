/*
 * Chooses a random follow-up state when an animator state ends. The map object's controller
 * subscribes to the exit events in OnStart; an exit halts the animator in a newly chosen state,
 * and OnFrame counts the delay and sets it running again. The menu controller plays its choice at
 * once, without a delay.
 */
#include "game/animation/states/IdleStates.h"

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"

using namespace engine;

ENGINE_DESCRIBE(StateAnimationListener) {}

ENGINE_DESCRIBE(MapAnimatedObjectSimpleController) {
  using M = MapAnimatedObjectSimpleController;
  is.Fields<&M::animator, &M::states, &M::delayBetweenActionFrom, &M::delayBetweenActionTo>();
}

void MapAnimatedObjectSimpleController::OnStart() {
  for (StateAnimationListener* const listener : animator->Behaviours<StateAnimationListener>()) {
    listener->OnExit.Add(this, &MapAnimatedObjectSimpleController::OnStateExit);
  }
}

void MapAnimatedObjectSimpleController::OnStateExit() {
  // `Play` below ends the current state, which calls this function again while the speed is 0. Ignore that call.
  if (states.empty() || animator->speed == 0) return;
  animator->speed = 0;
  animator->Play(states[Random::Range(0, static_cast<int>(states.size()))]);
  _timeSinceLastAnimation = 0;
  _currentDelay = Random::Range(delayBetweenActionFrom, delayBetweenActionTo);
}

void MapAnimatedObjectSimpleController::OnFrame() {
  // The animator's speed doubles as the waiting flag, so time is counted only while it is below 1.
  if (animator->speed >= 1) return;
  _timeSinceLastAnimation += Time::Delta();
  if (_timeSinceLastAnimation < _currentDelay) return;
  animator->speed = 1;
  _timeSinceLastAnimation = 0;
}

ENGINE_DESCRIBE(MenuIdleController) {
  is.Fields<&MenuIdleController::Enabled>();
}

void MenuIdleController::OnStateExit(StateMachine& animator, const AnimatorStateInfo&, int) {
  // The upper bound is exclusive, so 0, 1 and 2 out of 0 to 9 pass: a 30% chance.
  if (!Enabled || Allowed.empty() || Random::Range(0, 10) >= 3) return;
  animator.Play(Format("IDLE_{0}", Allowed[Random::Range(0, static_cast<int>(Allowed.size()))]), 0, 0.0f);
}
