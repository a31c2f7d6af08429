#pragma once

#include <span>

#include "engine/animation/AnimatorInfo.h"
#include "engine/scene/SceneObject.h"

// Whatever plays the states of an animator: a model's own animator, or a layer of a fighter's animation.
class IAnimatorController {
 public:
  virtual ~IAnimatorController() = default;

  virtual const engine::Asset* runtimeAnimatorController() const = 0;  // what it plays; null: nothing

  virtual engine::AnimatorStateInfo GetCurrentAnimatorStateInfo(int layerIndex) const = 0;
  // The state that a running transition leads to.
  virtual engine::AnimatorStateInfo GetNextAnimatorStateInfo(int layerIndex) const = 0;
  // The clips of these states, as they are now.
  virtual std::span<const engine::AnimatorClipInfo> GetCurrentAnimatorClipInfo(int layerIndex) const = 0;
  virtual std::span<const engine::AnimatorClipInfo> GetNextAnimatorClipInfo(int layerIndex) const = 0;

  virtual bool ContainParam(engine::AnimatorName parameter, engine::AnimatorParameterType type) const = 0;
  virtual float GetFloat(engine::AnimatorName parameter) const = 0;
  virtual void SetFloat(engine::AnimatorName parameter, float value) = 0;
};

// One that stands in the scene, so that templates can refer to it.
class IAnimatorControllerMono : public engine::Component, public IAnimatorController {};
