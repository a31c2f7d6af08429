#pragma once

#include "engine/animation/AnimatorInfo.h"

namespace engine {

class StateMachine;

// Base class of code that runs when an animator enters, plays or leaves a state. A controller attaches it to the state
// by its class name, and each animator has its own instances. It is called after the frame's pose was applied, in the
// order of time, together with the events of clips. So the StateMachine is already at the end of the step, while the
// AnimatorStateInfo describes the moment of the call.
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
