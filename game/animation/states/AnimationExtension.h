#pragma once

#include <map>
#include <string>

#include "engine/animation/Animation.h"
#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// Tells listeners when a clip passes a certain time. The clip's own event calls it by name.
class Broadcaster : public engine::Component {
 public:
  static engine::Event<>& EventAt(engine::Animation& animation, std::string_view clipName, float time);
  void Broadcast(float time);
  static void Describe(engine::ClassBuilder<Broadcaster>& is);

 private:
  std::map<float, engine::Event<>> _timeEvents;
};

// What weapons, grenades and fighters ask of their animators.
namespace AnimationExtension {

using Animator = engine::Ref<IAnimatorController>;

// --- routines that wait until a state plays or is gone over to, and then act once

// Sets a parameter, usually a speed, to the state's length divided by the duration: so that it lasts that long.
engine::Routine SetParameterAfterAnimationEngageEnumerator(Animator animator, std::string stateName, int layer,
                                                           std::string paramName, float duration);
engine::Routine AfterAnimationEngage(
    Animator animator, std::string stateName, int layer,
    engine::Callback<const engine::AnimatorStateInfo&, const engine::AnimationClip&> handler);

// --- clips without an animator

// Calls onEnd when the clip is over, if the host still runs. For fadeLength and qMode see Animation::CrossFadeQueued.
void CrossFadeAnimation(engine::Animation& animation, engine::Component& routineHost, std::string_view name,
                        engine::Callback<> onEnd = {}, float fadeLength = 0.3f,
                        engine::Animation::QueueMode qMode = engine::Animation::QueueMode::CompleteOthers);

// Calls the handler whenever the animation's clip passes this time, in seconds. Without such a clip it is an error.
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

// --- parameters that follow a target from frame to frame

// Critically damped; the caller keeps the velocity.
void SetFloatDamp(IAnimatorController& sourceAnimator, engine::AnimatorName parameter, float target, float damping,
                  float& _velo);
void SetFloatEqualize(IAnimatorController& sourceAnimator, engine::AnimatorName parameter, float target,
                      float smoothLerpSpeed);

// --- lengths in seconds of what a layer plays. Where there is no clip, they are 0.01.

float GetCurrentSingleClipLenght(const IAnimatorController& animator, int layer);
float GetNextSingleClipLenght(const IAnimatorController& animator, int layer);
// Of this state, from the moment when the layer goes over to it; nothing while it goes over to another one.
float GetCurrentStateClipLenght(const IAnimatorController& animator, int layer, engine::AnimatorName state);
// Of this state, whether it plays or comes.
float GetCurrentOrNextStateClipLenght(const IAnimatorController& animator, int layer, engine::AnimatorName state);
// Up to the first event that calls this method, or from there on. The whole clip where nothing calls it.
float GetAnimationClipLengthCroppedByEventTime(const engine::AnimationClip& clip, std::string_view eventMethodName,
                                               bool beforeEvent = true);
float GetCurrentSingleClipCroppedByEventLenght(const IAnimatorController& animator, int layer,
                                               std::string_view eventMethodName, bool beforeEvent = true);

// --- names of a weapon's states; empty for others

std::string_view GetWeaponStateNameByHash(int hash);
std::string_view GetWeaponAnimatorCurrentStateNameRuntime(const IAnimatorController& animator, int layer);

}  // namespace AnimationExtension
