/*
 * Runs a training target that loses a life per hit, drops at zero and can be raised again. Init
 * has to come first, because it finds the tween that dropping and raising use and fills the lives.
 * Both movements end in SetDropped, which keeps pointer, flag and lives in step.
 */
#include "game/toolbox/maps/TargetView.h"

#include <algorithm>

#include "game/assets/pools/PoolWrapper.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(TargetPoint) {
  is.Fields<&TargetPoint::position, &TargetPoint::scale, &TargetPoint::collider>();
}

ENGINE_DESCRIBE(TargetView) {
  is.Fields<&TargetView::ShootPoints>();
}

void TargetView::Init() {
  constexpr float kPointerHeight = 8.6f;
  _tween = GetComponent<TweenRotationV2>();
  _pointer = PoolWrapper::Instance().GetObjectInstance(GroupKey::Tutorials, "tutorial_target_pointer");
  if (_pointer) _pointer->SetPosition(Owner().Position() + Vec3::Up() * kPointerHeight);
  _lifes = kLifes;
}

void TargetView::DamageTarget() {
  // The test is for exactly 0, so further hits on a dropped target count below zero without
  // dropping it again. RiseUpTarget restores the five lives.
  if (--_lifes == 0) DropDownTarget();
}

void TargetView::DropDownTarget() {
  _tween->PlayForward();
  SetDropped(true);
}

void TargetView::RiseUpTarget() {
  _tween->PlayReverse();
  SetDropped(false);
}

void TargetView::SetDropped(bool isDropped) {
  if (_pointer) _pointer->SetActive(!isDropped);
  _isDropped = isDropped;
  _lifes = isDropped ? 0 : kLifes;
}

const TargetPoint& TargetView::GetNearTargetPoint(const Vec3& hitPoint) {
  // This reorders ShootPoints itself, so the returned reference may denote another point after the
  // next call. Distances are measured to the collider's object, not to TargetPoint::position.
  std::ranges::sort(ShootPoints, {},
                    [&](const TargetPoint& point) { return Distance(point.collider->Owner().Position(), hitPoint); });
  return ShootPoints.at(0);
}

std::vector<SceneObject*> TargetView::GetTargetPoints() const {
  std::vector<SceneObject*> objects;
  for (const TargetPoint& point : ShootPoints) objects.push_back(&point.collider->Owner());
  return objects;
}

bool TargetView::isReachOneOfPart(const Collider& collider) const {
  return std::ranges::any_of(ShootPoints, [&](const TargetPoint& point) { return point.collider == &collider; });
}
