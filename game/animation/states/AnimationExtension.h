#pragma once

#include <map>
#include <string>

#include "engine/animation/Animation.h"
#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// Raises events when a clip passes certain times. Events of the clip call `Broadcast` by name.
class Broadcaster : public engine::Component {
 public:
  static engine::Event<>& EventAt(engine::Animation& animation, std::string_view clipName, float time);
  void Broadcast(float time);
  static void Describe(engine::ClassBuilder<Broadcaster>& is);

 private:
  std::map<float, engine::Event<>> _timeEvents;
};

// Helper functions for the animators of weapons, grenades and fighters.
namespace AnimationExtension {

using Animator = engine::Ref<IAnimatorController>;

// --- coroutines that wait until a state is playing or in transition, and then do something once

// Sets a parameter, usually a speed, to the state's length divided by `duration`, so that the state takes that long.
engine::Routine SetParameterAfterAnimationEngageEnumerator(Animator animator, std::string stateName, int layer,
                                                           std::string paramName, float duration);
engine::Routine AfterAnimationEngage(
    Animator animator, std::string stateName, int layer,
    engine::Callback<const engine::AnimatorStateInfo&, const engine::AnimationClip&> handler);

// --- clips that are played without an animator

// Calls `onEnd` when the clip has ended, unless `routineHost` is inactive by then. For `fadeLength` and `qMode` see
// Animation::CrossFadeQueued.
void CrossFadeAnimation(engine::Animation& animation, engine::Component& routineHost, std::string_view name,
                        engine::Callback<> onEnd = {}, float fadeLength = 0.3f,
                        engine::Animation::QueueMode qMode = engine::Animation::QueueMode::CompleteOthers);

// Calls the handler whenever the clip passes `time` in seconds. Throws std::invalid_argument if the clip does not
// exist.
template <class T>
void AddAnimationFrameListener(engine::Animation& animation, T* receiver, void (T::*Handler)(),
                               std::string_view clipName, float time) {
  engine::Event<>& event = Broadcaster::EventAt(animation, clipName, time);
  event.Remove(receiver, Handler);
  event.Add(receiver, Handler);
}
template <class T>
void RemoveAnimationFrameListener(engine::Animation& animation, T* receiver, void (T::*Handler)(),
                                  std::string_view clipName, float time) {
  Broadcaster::EventAt(animation, clipName, time).Remove(receiver, Handler);
}

// --- parameters that move towards a target value over several frames

// Moves the parameter towards the target value, critically damped. The caller stores the velocity between the calls.
void SetFloatDamp(IAnimatorController& sourceAnimator, engine::AnimatorName parameter, float target, float damping,
                  float& _velo);
void SetFloatEqualize(IAnimatorController& sourceAnimator, engine::AnimatorName parameter, float target,
                      float smoothLerpSpeed);

// --- lengths of the clips in a layer, in seconds; 0.01 if there is no clip

float GetCurrentSingleClipLenght(const IAnimatorController& animator, int layer);
float GetNextSingleClipLenght(const IAnimatorController& animator, int layer);
// The length of this state, from the start of the transition to it. 0.01 during a transition to another state.
float GetCurrentStateClipLenght(const IAnimatorController& animator, int layer, engine::AnimatorName state);
// The length of this state, whether it is the current or the next one.
float GetCurrentOrNextStateClipLenght(const IAnimatorController& animator, int layer, engine::AnimatorName state);
// The length of the clip up to the first event that calls this method, or from there to the end. The whole length if
// there is no such event.
float GetAnimationClipLengthCroppedByEventTime(const engine::AnimationClip& clip, std::string_view eventMethodName,
                                               bool beforeEvent = true);
float GetCurrentSingleClipCroppedByEventLenght(const IAnimatorController& animator, int layer,
                                               std::string_view eventMethodName, bool beforeEvent = true);

// --- names of a weapon's states; empty for other hashes

std::string_view GetWeaponStateNameByHash(int hash);
std::string_view GetWeaponAnimatorCurrentStateNameRuntime(const IAnimatorController& animator, int layer);

}  // namespace AnimationExtension
