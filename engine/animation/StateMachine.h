#pragma once

#include <memory>
#include <span>

#include "engine/animation/AnimationEventQueue.h"
#include "engine/animation/PoseMixer.h"

namespace engine {

class AnimatorController;
class LayerPlayer;

// Plays a controller on a pose. An Animator is one; a procedural layer may run another on the animator's pose.
//
// Without a controller, and for a layer, state or parameter that it lacks, commands do nothing and questions answer 0,
// false or nothing.
class StateMachine {
 public:
  explicit StateMachine(Pose& pose);
  StateMachine(const StateMachine&) = delete;
  ~StateMachine();

  // Every layer begins in its first state and every parameter at its default, also when it is the same one again.
  void SetController(AnimatorController* controller);
  AnimatorController* Controller() const { return _controller.Get(); }

  // Begins anew without a word: no state's exit is told, what was still to be told is dropped, and the behaviours stay.
  void Restart();

  float speed = 1;
  bool firesEvents = true;  // the events of clips

  // --- parameters. A name has one value, whichever way it is set.
  bool HasParameter(AnimatorName name, AnimatorParameterType type) const;
  float GetFloat(AnimatorName name) const;
  void SetFloat(AnimatorName name, float value);
  // Goes towards the value: two thirds of the way in dampSeconds.
  void SetFloat(AnimatorName name, float value, float dampSeconds, float deltaSeconds);
  int GetInteger(AnimatorName name) const;
  void SetInteger(AnimatorName name, int value);
  bool GetBool(AnimatorName name) const { return GetFloat(name) != 0; }
  void SetBool(AnimatorName name, bool value) { SetInteger(name, value); }
  // Stays set until the end of a step in which a transition has taken it.
  void SetTrigger(AnimatorName name) { SetBool(name, true); }
  void ResetTrigger(AnimatorName name) { SetBool(name, false); }
  void ResetTriggers();
  void ResetParameters();

  // --- layers
  int LayerCount() const;
  std::string_view LayerName(int layer) const;
  float LayerWeight(int layer) const;
  void SetLayerWeight(int layer, float weight);

  // --- states. These take effect at once; the layer -1 is the first that has the state. False where there is none.
  // Without a time, a state that plays already goes on.
  bool Play(AnimatorName state, int layer = -1, std::optional<float> normalizedTime = {});
  // The duration counts in lengths of the present state, the offset in those of the next.
  bool CrossFade(AnimatorName state, float normalizedDuration, int layer = -1, float normalizedOffset = 0);
  bool CrossFadeInFixedTime(AnimatorName state, float seconds, int layer = -1, float offsetSeconds = 0);
  // Only of a state that plays or is being gone over to. A fade goes on, and the events that lie between are left out.
  bool SetStateTime(AnimatorName state, int layer, float normalizedTime);

  bool IsInTransition(int layer) const { return CurrentTransition(layer).nameHash != 0; }
  AnimatorTransitionInfo CurrentTransition(int layer) const;
  AnimatorStateInfo CurrentState(int layer) const;
  AnimatorStateInfo NextState(int layer) const;  // the one that a running transition leads to
  // The clips with a weight, the heaviest first; good until the next step.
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

  // --- a step is these three, in this order
  void Advance(float deltaSeconds);
  void Apply(float weight = 1);
  // The step's events go to the object's components, and the behaviours hear of their states.
  void DispatchEvents(SceneObject& object) { _eventQueue.Dispatch(object, this); }

 private:
  friend class LayerPlayer;
  struct Value {
    double number = 0;  // holds every int and every float
    int takenBy = -1;   // the last layer that has used the trigger in this step
  };

  LayerPlayer* At(int layer) const;
  std::pair<LayerPlayer*, int> Locate(AnimatorName state, int layer) const;
  int IndexOf(AnimatorName parameter) const;
  std::vector<StateBehaviour*> AllBehaviours() const;

  Pose& _pose;
  Ref<AnimatorController> _controller;
  std::vector<Value> _values;  // as the controller lists its parameters
  std::vector<std::unique_ptr<LayerPlayer>> _layers;
  AnimationEventQueue _eventQueue;
};

}  // namespace engine
