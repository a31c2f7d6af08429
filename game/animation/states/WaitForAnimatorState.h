#pragma once

#include <string>

#include "engine/scene/Routine.h"
#include "game/animation/states/IAnimatorController.h"

// Until the layer plays the state or has begun to go over to it, or the animator is gone.
inline engine::WaitUntil WaitForAnimatorStateBase(const std::string& stateName,
                                                  const engine::Ref<IAnimatorController>& animator, int layer) {
  return {[state = engine::AnimatorName(stateName), animator, layer] {
    return !animator || animator->GetNextAnimatorStateInfo(layer).IsName(state) ||
           animator->GetCurrentAnimatorStateInfo(layer).IsName(state);
  }};
}
