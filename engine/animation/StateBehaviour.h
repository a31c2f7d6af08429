#pragma once

#include "engine/animation/AnimatorInfo.h"

namespace engine {

class StateMachine;

// Code that a controller puts on a state by its class's name; each animator has instances of its own. It is called
// after the frame's pose has been written, in the order of time with the clips' events. So the machine
// answers as it stands at the end of the step; the state that is handed over is as it was at the moment.
class StateBehaviour : public Object {
 public:
  // When the transition to the state begins.
  virtual void OnStateEnter(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
  // Once in each frame between the other two.
  virtual void OnStateUpdate(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
  // When the transition from it is over or broken off, or the controller is replaced.
  virtual void OnStateExit(StateMachine&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
};

}  // namespace engine
