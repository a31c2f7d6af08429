#pragma once

#include "engine/animation/AnimatorInfo.h"

namespace engine {

class StateMachine;

// Base class of code that runs when an animator enters, plays or leaves a state. A controller attaches it to the state
// by its class name, and each animator has its own instances. All calls of a frame are made after its pose was applied,
// in the order of time, together with the events of clips. The AnimatorStateInfo describes the moment at which the
// state was entered, played or left. The StateMachine is already at the end of the frame.
class StateBehaviour : public Object {
 public:
  // Called when the transition to the state begins.
  virtual void OnStateEnter(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
  // Called in each frame between OnStateEnter and OnStateExit.
  virtual void OnStateUpdate(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
  // Called when the transition from the state ends or is interrupted, or when the controller is replaced.
  virtual void OnStateExit(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
};

}  // namespace engine
