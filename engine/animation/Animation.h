#pragma once

#include <memory>
#include <vector>

#include "engine/animation/AnimationEventQueue.h"
#include "engine/animation/PoseMixer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// One playback of a clip, from the request until its end.
class AnimationState : public Object {
 public:
  AnimationState(AnimationClip& clip, float fadeSeconds) : _clip(&clip), _fadeSeconds(fadeSeconds) {}

 private:
  friend class Animation;
  const Ref<AnimationClip> _clip;
  float _fadeSeconds;
  double _time = 0;  // seconds
  bool _isOver = false;
  std::optional<BoundClip> _bound;
};

// Plays clips on its object and the objects below, for simple things such as doors and coins. For state machines, see
// Animator. It moves the objects after the frame's coroutines and before OnLateFrame.
class Animation : public Component {
 public:
  std::vector<Ref<AnimationClip>> clips;
  AnimationClip* FindClip(std::string_view name) const;  // null if there is none

  enum class QueueMode { CompleteOthers, PlayNow };
  // Fades to the clip. CompleteOthers waits until the current and the queued clips end. Returns null if there is no
  // such clip.
  AnimationState* CrossFadeQueued(std::string_view name, float fadeSeconds = 0.3f,
                                  QueueMode mode = QueueMode::CompleteOthers);

  // Stops all current and queued clips. The objects stay as they are.
  void Stop();
  // Stops all clips, and shows this clip at the given time without playing it.
  void Hold(std::string_view name, float seconds);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Animation>& is);

 private:
  void Advance();
  void Begin(std::unique_ptr<AnimationState> state);
  void Move(AnimationState& state);

  // Sorted by start time; each clip is blended over the earlier ones.
  std::vector<std::unique_ptr<AnimationState>> _playing;
  std::vector<std::unique_ptr<AnimationState>> _queued;
  Pose _pose;
  AnimationEventQueue _eventQueue;
};

}  // namespace engine
