#include "game/animation/states/AnimatorControllerAdapter.h"

#include "engine/animation/AnimatorController.h"

using namespace engine;

const Asset* AnimatorControllerAdapter::runtimeAnimatorController() const {
  return _target ? _target->Controller() : nullptr;
}

AnimatorStateInfo AnimatorControllerAdapter::GetCurrentAnimatorStateInfo(int layerIndex) const {
  return _target ? _target->CurrentState(layerIndex) : AnimatorStateInfo();
}
AnimatorStateInfo AnimatorControllerAdapter::GetNextAnimatorStateInfo(int layerIndex) const {
  return _target ? _target->NextState(layerIndex) : AnimatorStateInfo();
}
std::span<const AnimatorClipInfo> AnimatorControllerAdapter::GetCurrentAnimatorClipInfo(int layerIndex) const {
  return _target ? _target->CurrentClips(layerIndex) : std::span<const AnimatorClipInfo>();
}
std::span<const AnimatorClipInfo> AnimatorControllerAdapter::GetNextAnimatorClipInfo(int layerIndex) const {
  return _target ? _target->NextClips(layerIndex) : std::span<const AnimatorClipInfo>();
}

bool AnimatorControllerAdapter::ContainParam(AnimatorName parameter, AnimatorParameterType type) const {
  return _target && _target->HasParameter(parameter, type);
}
float AnimatorControllerAdapter::GetFloat(AnimatorName parameter) const {
  return _target ? _target->GetFloat(parameter) : 0;
}
void AnimatorControllerAdapter::SetFloat(AnimatorName parameter, float value) {
  if (_target) _target->SetFloat(parameter, value);
}
