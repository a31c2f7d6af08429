/*
 * Moves a bound part between a stored rest pose and an offset from it. After BindTransform
 * changes, UpdateInitialTransform must run while the new part is at rest, or later offsets start
 * from the wrong pose.
 */
#include "game/animation/rig/WeaponAnimationBind.h"

using namespace engine;

void WeaponAnimationBind::SetActive(bool isActive) {
  // Stores the rest pose on the change from inactive, because a repeated call could find the part
  // already moved.
  if (isActive && !_isActive) UpdateInitialTransform();
  _isActive = isActive;
}

void WeaponAnimationBind::SetProgress(float progress) {
  _progress = progress;
  UpdateProgress();
}

void WeaponAnimationBind::UpdateInitialTransform() {
  if (BindTransform) _initialTransform = {BindTransform->LocalPosition(), BindTransform->LocalRotation()};
}

void WeaponAnimationBind::UpdateProgress() const {
  if (!_isActive || !BindTransform) return;
  const float share = Clamp01(_progress);
  const auto& [position, rotation] = _initialTransform;
  BindTransform->SetLocalPosition(position + TargetTransformOffset.position * share);
  BindTransform->SetLocalRotation(Slerp(rotation, rotation * TargetTransformOffset.rotation, share));
}

ENGINE_DESCRIBE(WeaponAnimationBind) {
  is.Fields<&WeaponAnimationBind::BindTransform, &WeaponAnimationBind::BindType,
            &WeaponAnimationBind::TargetTransformOffset>();
}

ENGINE_DESCRIBE(WeaponAnimationBindsController) {
  is.Fields<&WeaponAnimationBindsController::Binds>();
}
