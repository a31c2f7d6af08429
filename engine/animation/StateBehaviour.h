#pragma once

#include "engine/animation/AnimatorInfo.h"

namespace engine {

class StateMachine;

// Code that a controller attaches to a state by its class name. Each animator has its own instances. They are called
// after the frame's pose was applied, in the order of time, together with the events of clips. The machine then has its
// state at the end of the step, while the AnimatorStateInfo shows the moment of the call.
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
