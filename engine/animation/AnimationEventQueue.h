#pragma once

#include <memory>

#include "engine/animation/StateBehaviour.h"

namespace engine {

// What happens within one step of an animation: gathered while its clips move on, told afterwards in the order of time.
class AnimationEventQueue {
 public:
  // A part of the step, in seconds from its start.
  struct Stretch {
    float start, end;
  };
  // Notes the events that a clip passes between two times, which count in its lengths.
  void AddEvents(AnimationClip& clip, double from, double to, Stretch stretch);

  using Call = void (StateBehaviour::*)(StateMachine&, const AnimatorStateInfo&, int);
  void AddCall(float when, std::shared_ptr<StateBehaviour> behaviour, Call call, const AnimatorStateInfo& state,
               int layer);

  // Events go to the object's components, as long as it lives. What their handlers add is told the next time.
  void Dispatch(SceneObject& object, StateMachine* machine = nullptr);
  void Forget() { _entries.clear(); }

 private:
  struct Entry {
    float when;
    Ref<AnimationClip> clip;
    size_t event = 0;
    std::shared_ptr<StateBehaviour> behaviour;  // outlives its controller, to hear of the exit
    Call call = nullptr;
    AnimatorStateInfo state;
    int layer = 0;
  };
  void Insert(Entry entry);

  std::vector<Entry> _entries;  // by time, equal ones as they came
};

}  // namespace engine
