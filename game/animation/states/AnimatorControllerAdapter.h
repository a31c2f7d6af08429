#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/states/IAnimatorController.h"

// This folder has what helps animators: one way to drive them all, handlers of their states, and blending.

// A model's own animator, for those who may also be given a layer of a fighter's animation. Once the animator is gone,
// it plays nothing.
class AnimatorControllerAdapter : public engine::Object, public IAnimatorController {
 public:
  explicit AnimatorControllerAdapter(engine::Animator* target) : _target(target) {}

  const engine::Asset* runtimeAnimatorController() const override;

  engine::AnimatorStateInfo GetCurrentAnimatorStateInfo(int layerIndex) const override;
  engine::AnimatorStateInfo GetNextAnimatorStateInfo(int layerIndex) const override;
  std::span<const engine::AnimatorClipInfo> GetCurrentAnimatorClipInfo(int layerIndex) const override;
  std::span<const engine::AnimatorClipInfo> GetNextAnimatorClipInfo(int layerIndex) const override;

  bool ContainParam(engine::AnimatorName parameter, engine::AnimatorParameterType type) const override;
  float GetFloat(engine::AnimatorName parameter) const override;
  void SetFloat(engine::AnimatorName parameter, float value) override;

 private:
  engine::Ref<engine::Animator> _target;
};
