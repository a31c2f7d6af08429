#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/states/AnimatorEventBehavior.h"
#include "game/animation/states/OptionalAction.h"

// Sets the parameters that all weapon controllers have in common. Meant for models whose own animator has the states of
// all weapons. Ignored while the animator is inactive.
class BaseWeaponAnimator : public engine::Component {
 public:
  engine::Animator* animator() const { return _animator.Get(); }
  OptionalAction OnWeaponRaiseUp, OnWeaponHide;

  void Initialize();
  void Reload(float speed) { Trigger("Reload", "ReloadSpeed", speed); }
  void Shot(float speed) { Trigger("Shot", "ShotSpeed", speed); }
  void Aim(bool isAiming);
  void HideWeapon(engine::Callback<> onHide);
  virtual void LaunchGrenade() = 0;

  static void Describe(engine::ClassBuilder<BaseWeaponAnimator>& is);

 protected:
  virtual void OnInitialize() = 0;

  engine::Ref<engine::Animator> _animator;
  engine::Callback<> OnHideWeapon;
  engine::Ref<AnimatorEventBehavior> animatorEventBehavior;

 private:
  bool IsAnimatorActive() const { return _animator && _animator->Owner().IsActive(); }
  void Trigger(engine::AnimatorName trigger, engine::AnimatorName speedParameter, float speed);
};
