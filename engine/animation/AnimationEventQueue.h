#pragma once

#include <memory>

#include "engine/animation/StateBehaviour.h"

namespace engine {

// Collects the events of one animation step while the clips advance, and then sends them in the order of time.
class AnimationEventQueue {
 public:
  // A part of the animation step, in seconds since the step began.
  struct Stretch {
    float start, end;
  };
  // Adds the events that a clip passes while it plays from the time `from` to the time `to`. Both are in clip lengths:
  // 1 is the end of the first cycle. `stretch` is the part of the animation step during which the clip plays them.
  void AddEvents(AnimationClip& clip, double from, double to, Stretch stretch);

  using Call = void (StateBehaviour::*)(StateMachine&, const AnimatorStateInfo&, int);
  void AddCall(float when, std::shared_ptr<StateBehaviour> behaviour, Call call, const AnimatorStateInfo& state,
               int layer);

  // Calls the methods of the object's components, until the object is destroyed. Events that these methods add are sent
  // by the next call.
  void Dispatch(SceneObject& object, StateMachine* machine = nullptr);
  void Forget() { _entries.clear(); }

 private:
  struct Entry {
    float when;
    Ref<AnimationClip> clip;
    size_t event = 0;
    std::shared_ptr<StateBehaviour> behaviour;  // kept alive after its controller was replaced, to receive OnStateExit
    Call call = nullptr;
    AnimatorStateInfo state;
    int layer = 0;
  };
  void Insert(Entry entry);

  std::vector<Entry> _entries;  // sorted by time; equal ones in the order in which they were added
};

}  // namespace engine
