#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/states/IAnimatorController.h"

// This folder has helpers for animators: a common interface for everything that plays states, handlers of state events,
// and blending.

// Adapts a model's own animator to the interface that layers of a fighter's animation share. After the animator has
// been destroyed, it behaves like one that plays nothing.
class AnimatorControllerAdapter : public engine::Object, public IAnimatorController {
 public:
  explicit AnimatorControllerAdapter(engine::Animator* target) : _target(target) {}

  // Throws std::logic_error. Only the layers of a fighter's animation and mixers can replace their controllers.
  void SetRuntimeAnimatorController(engine::AnimatorController* controller) override;
  bool IsObjectActive() const override { return _target && _target->Owner().IsActive(); }

  bool fireEvents() const override { return _target && _target->firesEvents; }
  void SetFireEvents(bool fires) override;
  void PlayAnimator() override { SetSpeed(1); }
  void PauseAnimator() override { SetSpeed(0); }
  void Evaluate(float deltaTime) override;

  // Listeners are never called. A model's states use a BaseStateHandler instead.
  void AddStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  void RemoveStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}

 private:
  engine::StateMachine* Machine() const override { return _target.Get(); }

  engine::Ref<engine::Animator> _target;
};
