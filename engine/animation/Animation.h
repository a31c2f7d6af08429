#pragma once

#include <memory>
#include <vector>

#include "engine/animation/AnimationEventQueue.h"
#include "engine/animation/PoseMixer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// One playing of a clip, from when it is asked for until it is over.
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

// Plays clips on its object and what is below, for doors, coins and other things that need no more. Between the frame's
// routines and the late frame it moves what the clips move.
class Animation : public Component {
 public:
  std::vector<Ref<AnimationClip>> clips;
  AnimationClip* FindClip(std::string_view name) const;  // by the clip's name; null where there is none

  enum class QueueMode { CompleteOthers, PlayNow };
  // Goes over to the clip, so that it plays alone after the fade. CompleteOthers waits for the end of what plays, and
  // of what was queued before. Null without such a clip.
  AnimationState* CrossFadeQueued(std::string_view name, float fadeSeconds = 0.3f,
                                  QueueMode mode = QueueMode::CompleteOthers);

  // Ends all that plays or waits. What it has moved stays where it is.
  void Stop();
  // Ends all that plays, and shows the clip as it is after so many seconds.
  void Hold(std::string_view name, float seconds);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Animation>& is);

 private:
  void Advance();
  void Begin(std::unique_ptr<AnimationState> state);
  void Move(AnimationState& state);

  std::vector<std::unique_ptr<AnimationState>> _playing;  // later ones lie over earlier ones
  std::vector<std::unique_ptr<AnimationState>> _queued;
  Pose _pose;
  AnimationEventQueue _eventQueue;
};

}  // namespace engine
