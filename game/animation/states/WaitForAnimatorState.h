#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/scene/Routine.h"
#include "game/animation/states/AnimatorMixer.h"
#include "game/animation/states/IAnimatorController.h"

// Until the layer plays the state or has begun to go over to it, or the animator is gone.
inline engine::WaitUntil WaitForAnimatorStateBase(const std::string& stateName,
                                                  const engine::Ref<IAnimatorController>& animator, int layer) {
  return {[state = engine::AnimatorName(stateName), animator, layer] {
    return !animator || animator->GetNextAnimatorStateInfo(layer).IsName(state) ||
           animator->GetCurrentAnimatorStateInfo(layer).IsName(state);
  }};
}

// While the layer plays the state.
inline engine::WaitWhile WaitWhileBaseAnimatorState(engine::AnimatorName state,
                                                    const engine::Ref<IAnimatorController>& animator, int layer) {
  return {[=] { return animator && animator->GetCurrentAnimatorStateInfo(layer).IsName(state); }};
}

// --- the same for a mixer

inline engine::WaitUntil WaitForAnimatorMixerState(const std::string& stateName, AnimatorMixer* mixer, int layer) {
  return WaitForAnimatorStateBase(stateName, mixer, layer);
}

inline engine::WaitWhile WaitWhileAnimatorMixerState(engine::AnimatorName state, AnimatorMixer* mixer, int layer) {
  return WaitWhileBaseAnimatorState(state, mixer, layer);
}

// --- the same for a model's own animator

inline engine::WaitUntil WaitForAnimatorStates(const engine::Ref<engine::Animator>& animator, int layer,
                                               std::vector<engine::AnimatorName> states) {
  return {[=] {
    return !animator || std::ranges::any_of(states, [&](engine::AnimatorName state) {
      return animator->NextState(layer).IsName(state) || animator->CurrentState(layer).IsName(state);
    });
  }};
}

inline engine::WaitUntil WaitForAnimatorState(engine::AnimatorName state, const engine::Ref<engine::Animator>& animator,
                                              int layer) {
  return WaitForAnimatorStates(animator, layer, {state});
}

// Of its first layer: until it has arrived in the state, and until it goes over to it.
inline engine::WaitUntil WaitForCurrentAnimatorState(engine::AnimatorName state,
                                                     const engine::Ref<engine::Animator>& animator) {
  return {[=] { return !animator || animator->CurrentState(0).IsName(state); }};
}

inline engine::WaitUntil WaitForNextAnimatorState(engine::AnimatorName state,
                                                  const engine::Ref<engine::Animator>& animator) {
  return {[=] { return !animator || animator->NextState(0).IsName(state); }};
}
