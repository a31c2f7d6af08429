/*
 * Holds three independent animation helpers: a random restart, a snapshot of a controller's layers
 * and a lookup of state masks. The snapshot copies its data in the constructor, so it does not
 * change while the animator plays on.
 */
#include "game/toolbox/animation/AnimatorStateHelpers.h"

#include "engine/animation/StateMachine.h"

using namespace engine;

void TapeIdleController::OnStateExit(StateMachine& animator, const AnimatorStateInfo&, int) {
  // Of the ten results 0 to 9, the three from 0 to 2 restart the state.
  if (Random::Range(0, 10) <= 2) animator.Play("IDLE_0", 0, 0);
}

ENGINE_DESCRIBE(TapeIdleController) {}

AnimatorLayerInfo::AnimatorLayerInfo(const IAnimatorController* controller) : _isValid(controller) {
  const auto kept = [](std::span<const AnimatorClipInfo> clips) { return Clips(clips.begin(), clips.end()); };
  for (int layer = 0; controller && layer < controller->GetLayerCount(); ++layer) {
    _layers.push_back({controller->GetCurrentAnimatorStateInfo(layer), controller->GetNextAnimatorStateInfo(layer),
                       controller->GetAnimatorTransitionInfo(layer),
                       kept(controller->GetCurrentAnimatorClipInfo(layer)),
                       kept(controller->GetNextAnimatorClipInfo(layer))});
  }
}

const AnimatorLayerInfo::Layer& AnimatorLayerInfo::At(int layer) const {
  // Static, so that the returned reference stays valid after the call.
  static const Layer kNone{};
  return layer >= 0 && layer < layersCount() ? _layers[layer] : kNone;
}

bool AnimatorStateMaskData::GetActiveState(AnimatorName state) const {
  for (const AnimatorStateMask& mask : stateMasks) {
    // The first entry with this name decides; later duplicates have no effect.
    if (state == AnimatorName(mask.StateName)) return mask.IsActive;
  }
  return true;
}

ENGINE_DESCRIBE(AnimatorStateMaskData::AnimatorStateMask) {
  is.Fields<&AnimatorStateMask::StateName, &AnimatorStateMask::IsActive>();
}

ENGINE_DESCRIBE(AnimatorStateMaskData) {
  is.Fields<&AnimatorStateMaskData::stateMasks>();
}
