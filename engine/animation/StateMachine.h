#pragma once

#include <memory>
#include <span>

#include "engine/animation/AnimationEventQueue.h"
#include "engine/animation/PoseMixer.h"

namespace engine {

class AnimatorController;
class LayerPlayer;

// Plays a controller on a pose. An Animator is a state machine; a procedural layer may run another one on the same
// pose.
//
// Without a controller, or for an unknown layer, state or parameter, commands have no effect, and getters return 0,
// false or an empty result.
class StateMachine {
 public:
  explicit StateMachine(Pose& pose);
  StateMachine(const StateMachine&) = delete;
  ~StateMachine();

  // Resets all layers to their first state and all parameters to their defaults, even if the controller is the same as
  // before.
  void SetController(AnimatorController* controller);
  AnimatorController* Controller() const { return _controller.Get(); }

  // Restarts without calling OnStateExit. Pending events are dropped, and the behaviours are kept.
  void Restart();

  float speed = 1;
  bool firesEvents = true;  // whether clips send events

  // --- parameters. The functions for floats, ints, bools and triggers all access the same value of a name.
  bool HasParameter(AnimatorName name, AnimatorParameterType type) const;
  float GetFloat(AnimatorName name) const;
  void SetFloat(AnimatorName name, float value);
  // Approaches the value smoothly: after dampSeconds, two thirds of the way are covered.
  void SetFloat(AnimatorName name, float value, float dampSeconds, float deltaSeconds);
  int GetInteger(AnimatorName name) const;
  void SetInteger(AnimatorName name, int value);
  bool GetBool(AnimatorName name) const { return GetFloat(name) != 0; }
  void SetBool(AnimatorName name, bool value) { SetInteger(name, value); }
  // Sets the trigger until the end of the step in which a transition uses it.
  void SetTrigger(AnimatorName name) { SetBool(name, true); }
  void ResetTrigger(AnimatorName name) { SetBool(name, false); }
  void ResetTriggers();
  void ResetParameters();

  // --- layers
  int LayerCount() const;
  std::string_view LayerName(int layer) const;
  float LayerWeight(int layer) const;
  void SetLayerWeight(int layer, float weight);

  // --- states. Changes take effect immediately. With layer -1, the first layer that has the state is used. The
  // functions return false if no layer has it. If no time is given, a state that is already playing does not restart.
  bool Play(AnimatorName state, int layer = -1, std::optional<float> normalizedTime = {});
  // Fades to another state. The duration is relative to the length of the current state, the offset to that of the
  // next.
  bool CrossFade(AnimatorName state, float normalizedDuration, int layer = -1, float normalizedOffset = 0);
  bool CrossFadeInFixedTime(AnimatorName state, float seconds, int layer = -1, float offsetSeconds = 0);
  // Moves a state to another time. It must be the current state, or the next one during a transition. A transition in
  // progress continues. Events between the two times are skipped.
  bool SetStateTime(AnimatorName state, int layer, float normalizedTime);

  bool IsInTransition(int layer) const { return CurrentTransition(layer).nameHash != 0; }
  AnimatorTransitionInfo CurrentTransition(int layer) const;
  AnimatorStateInfo CurrentState(int layer) const;
  AnimatorStateInfo NextState(int layer) const;  // the target of the current transition
  // The clips with a weight, heaviest first. Valid until the next step.
  std::span<const AnimatorClipInfo> CurrentClips(int layer) const;
  std::span<const AnimatorClipInfo> NextClips(int layer) const;

  template <std::derived_from<StateBehaviour> T>
  std::vector<T*> Behaviours() const {
    std::vector<T*> found;
    for (StateBehaviour* behaviour : AllBehaviours()) {
      if (T* const fitting = dynamic_cast<T*>(behaviour)) found.push_back(fitting);
    }
    return found;
  }

  // --- a step consists of these three calls, in this order
  void Advance(float deltaSeconds);
  void Apply(float weight = 1);
  // Sends the step's events to the object's components, and calls the state behaviours.
  void DispatchEvents(SceneObject& object) { _eventQueue.Dispatch(object, this); }

 private:
  friend class LayerPlayer;
  struct Value {
    double number = 0;     // a double can store every int and every float exactly
    int usedByLayer = -1;  // the last layer that used the trigger in this step
  };

  LayerPlayer* At(int layer) const;
  std::pair<LayerPlayer*, int> Locate(AnimatorName state, int layer) const;
  int IndexOf(AnimatorName parameter) const;
  std::vector<StateBehaviour*> AllBehaviours() const;

  Pose& _pose;
  Ref<AnimatorController> _controller;
  std::vector<Value> _values;  // in the order of the controller's parameters
  std::vector<std::unique_ptr<LayerPlayer>> _layers;
  AnimationEventQueue _eventQueue;
};

}  // namespace engine
