/*
 * Waits for animator states, smooths animator parameters, measures clips and ties callbacks to
 * times in a clip. The routines wait for a state, which may be the current one or the next one of
 * a transition, and read the clip from the matching side. Where a state has several clips, the
 * first one counts. Broadcaster writes an event into a clip, and the call to Broadcast then runs
 * the callbacks stored for that time.
 */
#include "game/animation/states/AnimationExtension.h"

#include <array>

#include "engine/animation/AnimatorController.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/animation/states/WaitForAnimatorState.h"

using namespace engine;

namespace {

// Stands in for the length where there is no clip. It is above zero, so a caller can divide by it.
constexpr float kNoClipLength = 0.01f;

const AnimationClip* FirstOf(std::span<const AnimatorClipInfo> clips) {
  return clips.empty() ? nullptr : clips.front().clip.Get();
}
float LengthOf(const AnimationClip* clip) {
  return clip ? clip->length : kNoClipLength;
}

}  // namespace

// The names are passed by value because the routine goes on after its caller has returned, when
// references to the caller's strings could dangle.
Routine AnimationExtension::SetParameterAfterAnimationEngageEnumerator(Animator animator, std::string stateName,
                                                                       int layer, std::string paramName,
                                                                       float duration) {
  co_await WaitForAnimatorStateBase(stateName, animator, layer);
  if (!animator) co_return;
  const bool isCurrent = animator->GetCurrentAnimatorStateInfo(layer).IsName(stateName);
  const float length =
      isCurrent ? GetCurrentSingleClipLenght(*animator, layer) : GetNextSingleClipLenght(*animator, layer);
  // A clip of 2 seconds and a duration of 0.5 give 4, the speed at which the clip fits the
  // duration. `duration` must not be 0.
  animator->SetFloat(paramName, length / duration);
}

Routine AnimationExtension::AfterAnimationEngage(Animator animator, std::string stateName, int layer,
                                                 Callback<const AnimatorStateInfo&, const AnimationClip&> handler) {
  co_await WaitForAnimatorStateBase(stateName, animator, layer);
  if (!animator) co_return;
  AnimatorStateInfo info = animator->GetCurrentAnimatorStateInfo(layer);
  const bool isCurrent = info.IsName(stateName);
  // State info and clip must come from the same side of the transition, or the handler would get
  // the clip of another state.
  if (!isCurrent) info = animator->GetNextAnimatorStateInfo(layer);
  const AnimationClip* const clip =
      FirstOf(isCurrent ? animator->GetCurrentAnimatorClipInfo(layer) : animator->GetNextAnimatorClipInfo(layer));
  if (clip) {
    handler(info, *clip);
  } else {
    const Asset* const controller = animator->runtimeAnimatorController();
    Log::Error(
        "Engage action after clip start play error!! its most obviously state {0} in controller {1} contain "
        "missing AnimationClip ref",
        stateName, controller ? controller->Name() : "");
  }
}

void AnimationExtension::CrossFadeAnimation(Animation& animation, Component& routineHost, std::string_view name,
                                            Callback<> onEnd, float fadeLength, Animation::QueueMode qMode) {
  // `onEnd` runs once the reference to the queued state is empty; the playback time is not
  // checked.
  routineHost.StartRoutine([state = Ref(animation.CrossFadeQueued(name, fadeLength, qMode)), onEnd]() -> Routine {
    co_await WaitWhile{[&] { return static_cast<bool>(state); }};
    onEnd();
  });
}

Event<>& Broadcaster::EventAt(Animation& animation, std::string_view clipName, float time) {
  AnimationClip* const clip = animation.FindClip(clipName);
  if (!clip) throw std::invalid_argument(Format("Animation component does not contain clip with name {0}", clipName));
  Broadcaster* broadcaster = animation.GetComponent<Broadcaster>();
  if (!broadcaster) broadcaster = &animation.Owner().AddComponent<Broadcaster>();
  const auto callsBroadcast = [&](const AnimationEvent& event) {
    return event.time == time && event.functionName == "Broadcast";
  };
  // Adds the event once, however many callers ask for this time. A second one would run the
  // callbacks twice.
  if (std::ranges::none_of(clip->events, callsBroadcast)) {
    // The same float is the event's time, its parameter and the key in `_timeEvents`, so the exact
    // lookup in Broadcast finds it.
    clip->events.push_back({.time = time, .functionName = "Broadcast", .floatParameter = time});
  }
  return broadcaster->_timeEvents[time];
}

void Broadcaster::Broadcast(float time) {
  // Uses find, because the index operator would add an entry for an unknown time.
  const auto event = _timeEvents.find(time);
  if (event != _timeEvents.end()) event->second();
}

ENGINE_DESCRIBE(Broadcaster) {
  // The method's name must match the text that EventAt writes into the clip.
  is.Methods<&Broadcaster::Broadcast>();
}

void AnimationExtension::SetFloatDamp(IAnimatorController& sourceAnimator, AnimatorName parameter, float target,
                                      float damping, float& _velo) {
  constexpr float kNoLimit = std::numeric_limits<float>::infinity();
  // `_velo` must keep its value between calls, with a separate variable for each parameter.
  sourceAnimator.SetFloat(
      parameter, SmoothDamp(sourceAnimator.GetFloat(parameter), target, _velo, damping, kNoLimit, Time::Delta()));
}

void AnimationExtension::SetFloatEqualize(IAnimatorController& sourceAnimator, AnimatorName parameter, float target,
                                          float smoothLerpSpeed) {
  // Covers a share of the remaining distance per call: from 0 to 1 with a speed of 5 and steps of
  // 0.02, the values are 0.1, 0.19 and so on.
  sourceAnimator.SetFloat(parameter, Lerp(sourceAnimator.GetFloat(parameter), target, Time::Delta() * smoothLerpSpeed));
}

float AnimationExtension::GetCurrentSingleClipLenght(const IAnimatorController& animator, int layer) {
  return LengthOf(FirstOf(animator.GetCurrentAnimatorClipInfo(layer)));
}
float AnimationExtension::GetNextSingleClipLenght(const IAnimatorController& animator, int layer) {
  return LengthOf(FirstOf(animator.GetNextAnimatorClipInfo(layer)));
}

float AnimationExtension::GetCurrentStateClipLenght(const IAnimatorController& animator, int layer,
                                                    AnimatorName state) {
  const AnimatorStateInfo next = animator.GetNextAnimatorStateInfo(layer);
  // A next state that has progressed counts as a running transition. The current state is then
  // ignored, unless the next one matches but has no clip.
  if (next.normalizedTime > 0) {
    if (!next.IsName(state)) return kNoClipLength;
    if (const AnimationClip* const clip = FirstOf(animator.GetNextAnimatorClipInfo(layer))) return clip->length;
  }
  const bool isCurrent = animator.GetCurrentAnimatorStateInfo(layer).IsName(state);
  return isCurrent ? GetCurrentSingleClipLenght(animator, layer) : kNoClipLength;
}

float AnimationExtension::GetCurrentOrNextStateClipLenght(const IAnimatorController& animator, int layer,
                                                          AnimatorName state) {
  // If the state blends into itself, the current clip is the one measured.
  if (animator.GetCurrentAnimatorStateInfo(layer).IsName(state)) return GetCurrentSingleClipLenght(animator, layer);
  if (animator.GetNextAnimatorStateInfo(layer).IsName(state)) return GetNextSingleClipLenght(animator, layer);
  return kNoClipLength;
}

float AnimationExtension::GetAnimationClipLengthCroppedByEventTime(const AnimationClip& clip,
                                                                   std::string_view eventMethodName, bool beforeEvent) {
  const auto event = std::ranges::find(clip.events, eventMethodName, &AnimationEvent::functionName);
  if (event == clip.events.end()) return clip.length;
  // A clip of 2 seconds with its first such event at 0.5 gives 0.5 before the event and 1.5 after
  // it.
  return beforeEvent ? event->time : clip.length - event->time;
}

float AnimationExtension::GetCurrentSingleClipCroppedByEventLenght(const IAnimatorController& animator, int layer,
                                                                   std::string_view eventMethodName, bool beforeEvent) {
  const AnimationClip* const clip = FirstOf(animator.GetCurrentAnimatorClipInfo(layer));
  return clip ? GetAnimationClipLengthCroppedByEventTime(*clip, eventMethodName, beforeEvent) : kNoClipLength;
}

std::string_view AnimationExtension::GetWeaponStateNameByHash(int hash) {
  constexpr std::string_view kStates[] = {"Get", "Away", "Shot", "HipShot", "AimShot", "Idle", "Reload", "Bolt"};
  // Hashes the names one by one until one matches; an unknown hash gives an empty view. The views
  // point to literals, so they outlive this call.
  const auto state = std::ranges::find(kStates, hash, &StringHash);
  return state == std::end(kStates) ? std::string_view() : *state;
}
std::string_view AnimationExtension::GetWeaponAnimatorCurrentStateNameRuntime(const IAnimatorController& animator,
                                                                              int layer) {
  return GetWeaponStateNameByHash(animator.GetCurrentAnimatorStateInfo(layer).shortNameHash);
}
