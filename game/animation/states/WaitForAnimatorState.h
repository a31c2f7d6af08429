#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/scene/Routine.h"
#include "game/animation/states/AnimatorMixer.h"
#include "game/animation/states/IAnimatorController.h"

// Waits until the layer plays the state or a transition to it, or until the animator is destroyed.
inline engine::WaitUntil WaitForAnimatorStateBase(const std::string& stateName,
                                                  const engine::Ref<IAnimatorController>& animator, int layer) {
  return {[state = engine::AnimatorName(stateName), animator, layer] {
    return !animator || animator->GetNextAnimatorStateInfo(layer).IsName(state) ||
           animator->GetCurrentAnimatorStateInfo(layer).IsName(state);
  }};
}

// Waits while the layer plays the state.
inline engine::WaitWhile WaitWhileBaseAnimatorState(engine::AnimatorName state,
                                                    const engine::Ref<IAnimatorController>& animator, int layer) {
  return {[=] { return animator && animator->GetCurrentAnimatorStateInfo(layer).IsName(state); }};
}

// --- waiting for states of an AnimatorMixer

inline engine::WaitUntil WaitForAnimatorMixerState(const std::string& stateName, AnimatorMixer* mixer, int layer) {
  return WaitForAnimatorStateBase(stateName, mixer, layer);
}

inline engine::WaitWhile WaitWhileAnimatorMixerState(engine::AnimatorName state, AnimatorMixer* mixer, int layer) {
  return WaitWhileBaseAnimatorState(state, mixer, layer);
}

// --- waiting for states of a model's own animator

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

// Wait until the first layer plays the state, or until it starts a transition to the state.
inline engine::WaitUntil WaitForCurrentAnimatorState(engine::AnimatorName state,
                                                     const engine::Ref<engine::Animator>& animator) {
  return {[=] { return !animator || animator->CurrentState(0).IsName(state); }};
}

inline engine::WaitUntil WaitForNextAnimatorState(engine::AnimatorName state,
                                                  const engine::Ref<engine::Animator>& animator) {
  return {[=] { return !animator || animator->NextState(0).IsName(state); }};
}
