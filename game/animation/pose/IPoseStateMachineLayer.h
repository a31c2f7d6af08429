#pragma once

#include "engine/animation/AnimatorInfo.h"
#include "engine/base/Event.h"

class PoseStateMachineController;

// What a fighter's drivers ask of the layer that plays his weapon's own poses: a component of the body's object. All of
// it concerns the machine's first layer; a name that the machine lacks changes nothing.
class IPoseStateMachineLayer {
 public:
  using Name = engine::AnimatorName;
  virtual ~IPoseStateMachineLayer() = default;

  virtual PoseStateMachineController* Controller() const = 0;
  virtual void SetController(PoseStateMachineController& controller) = 0;  // the same one goes on
  bool IsUpdateStateMachine = true;

  virtual void ActivateState(Name state, float seconds) = 0;
  virtual void ForceStateDuration(Name state, float seconds) = 0;  // for the next time that it runs
  virtual void SetTrigger(Name parameter) = 0;
  virtual void SetBool(Name parameter, bool value) = 0;
  virtual void SetFloat(Name parameter, float value) = 0;

  // In each frame: the state that plays, and how far it is, from 0 to 1.
  engine::Event<Name, float> OnStateUpdate;
};
