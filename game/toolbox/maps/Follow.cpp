/*
 * Moves objects along with a target, or copies a rotation on request. Follow recomputes the pose
 * in each frame from the target and two stored offsets; its derived class takes those offsets from
 * the scene instead of from SetTarget.
 */
#include "game/toolbox/maps/Follow.h"

using namespace engine;

ENGINE_DESCRIBE(Follow) {
  is.Fields<&Follow::_target, &Follow::_positionOffset>();
}

void Follow::SetTarget(SceneObject& target, const Vec3& positionOffset) {
  Owner().SetPositionAndRotation(target.Position(), target.Rotation());
  _target = &target;
  _positionOffset = positionOffset;
  // Drops an earlier rotation offset, so that OnFrame gives the object the target's own rotation.
  _rotationOffset = {};
}

void Follow::OnFrame() {
  if (!_target) return;
  Owner().SetPositionAndRotation(_target->TransformPoint(_positionOffset), _target->Rotation() * _rotationOffset);
}

ENGINE_DESCRIBE(SimpleCameraFollow) {
  is.Base<Follow>();
}

void SimpleCameraFollow::OnCreate() {
  if (!_target) return;
  _positionOffset = Owner().Position() - _target->Position();
  // This is the rotation as seen from the target. Multiplied by the target's rotation in OnFrame,
  // it gives back the initial rotation for as long as the target has not turned.
  _rotationOffset = _target->Rotation().Inverse() * Owner().Rotation();
  Owner().SetPosition(_target->Position());
}

ENGINE_DESCRIBE(DummyCameraConstraint) {
  is.Fields<&DummyCameraConstraint::dummyCameraTransform>();
}

void DummyCameraConstraint::RotateByDummy() {
  if (dummyCameraTransform) Owner().SetRotation(dummyCameraTransform->Rotation());
}
