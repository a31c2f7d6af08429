/*
 * Translates weapon actions into animator parameters, and hands the first AnimatorEventBehavior of
 * the animator to derived classes.
 */
#include "game/toolbox/animation/BaseWeaponAnimator.h"

using namespace engine;

void BaseWeaponAnimator::Initialize() {
  const auto behaviours = _animator->Behaviours<AnimatorEventBehavior>();
  animatorEventBehavior = behaviours.empty() ? nullptr : behaviours.front();
  // Comes last, so that derived classes find animatorEventBehavior already set; it is null if the
  // animator has none.
  OnInitialize();
}

void BaseWeaponAnimator::Trigger(AnimatorName trigger, AnimatorName speedParameter, float speed) {
  if (!IsAnimatorActive()) return;
  _animator->SetFloat(speedParameter, speed);
  _animator->SetTrigger(trigger);
}

void BaseWeaponAnimator::Aim(bool isAiming) {
  if (IsAnimatorActive()) _animator->SetBool("Aiming", isAiming);
}

void BaseWeaponAnimator::HideWeapon(Callback<> onHide) {
  if (IsAnimatorActive()) _animator->SetTrigger("ChangeWeapon");
  // Replaces the previous callback, even while the animator is inactive.
  OnHideWeapon = std::move(onHide);
}

ENGINE_DESCRIBE(BaseWeaponAnimator) {
  is.Fields<&BaseWeaponAnimator::_animator>();
}
