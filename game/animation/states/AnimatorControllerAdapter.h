#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/states/IAnimatorController.h"

// This folder has what helps animators: one way to drive them all, handlers of their states, and blending.

// A model's own animator, for those who may also be given a layer of a fighter's animation. Once the animator is gone,
// it plays nothing.
class AnimatorControllerAdapter : public engine::Object, public IAnimatorController {
 public:
  explicit AnimatorControllerAdapter(engine::Animator* target) : _target(target) {}

  // An error: whoever swaps controllers needs a fighter's layer or a mixer.
  void SetRuntimeAnimatorController(engine::AnimatorController* controller) override;
  bool IsObjectActive() const override { return _target && _target->Owner().IsActive(); }

  bool fireEvents() const override { return _target && _target->firesEvents; }
  void SetFireEvents(bool fires) override;
  void PlayAnimator() override { SetSpeed(1); }
  void PauseAnimator() override { SetSpeed(0); }
  void Evaluate(float deltaTime) override;

  // These are never called: a model's states have a BaseStateHandler for that.
  void AddStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  void RemoveStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}

 private:
  engine::StateMachine* Machine() const override { return _target.Get(); }

  engine::Ref<engine::Animator> _target;
};
