/*
 * Collects what gameplay code asks of a body and leaves it in fields for Dynamics, which reads
 * them as a friend class. Velocity setters overwrite, impulses add up until the next step, and
 * both skip the change on a kinematic body. Joints work in a similar way: they register when
 * enabled, and fix their anchor and rest rotation once, at the start.
 */
#include "engine/physics/Rigidbody.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Dynamics.h"

namespace engine {

void Rigidbody::SetKinematic(bool isKinematic) {
  // std::exchange returns the old value, so a call that changes nothing leaves a moving body's
  // velocity alone.
  if (std::exchange(_isKinematic, isKinematic) == isKinematic) return;
  // Pending impulses go too, in both directions of the switch, so a body that becomes free starts
  // from rest.
  _velocity = _angularVelocity = _impulse = _torque = _offCenterImpulse = {};
  WakeUp();
  // Needed besides WakeUp, which reports a change only if the body was asleep.
  Dynamics::NoteChange(*this);
}

void Rigidbody::WakeUp() {
  if (std::exchange(_isSleeping, false)) Dynamics::NoteChange(*this);
}

void Rigidbody::SetVelocity(const Vec3& velocity) {
  if (!_isKinematic) _velocity = velocity;
  WakeUp();
}

void Rigidbody::SetAngularVelocity(const Vec3& velocity) {
  if (!_isKinematic) _angularVelocity = velocity;
  WakeUp();
}

void Rigidbody::AddImpulse(const Vec3& impulse) {
  if (!_isKinematic) _impulse += impulse;
  WakeUp();
}

void Rigidbody::AddImpulseAt(const Vec3& impulse, const Vec3& point) {
  // Counted here in addition to _impulse, which AddImpulse raises by the same amount.
  if (!_isKinematic) _offCenterImpulse += impulse;
  AddImpulse(impulse);
  // An impulse of 3 at right angles to an arm of 2 metres gives a torque impulse of 6. One that
  // points through the object's origin gives none.
  AddTorqueImpulse(Cross(point - Owner().Position(), impulse));
}

void Rigidbody::AddTorqueImpulse(const Vec3& impulse) {
  if (!_isKinematic) _torque += impulse;
  WakeUp();
}

void Rigidbody::AddRelativeImpulse(const Vec3& impulse, const Vec3& torque) {
  AddImpulse(Owner().TransformDirection(impulse));
  AddTorqueImpulse(Owner().TransformDirection(torque));
}

void Rigidbody::Explode(float power, const Vec3& center, float radius, float upwards) {
  const Collider* const collider = Owner().GetComponentInChildren<Collider>();
  const Vec3 middle = collider && collider->IsActiveAndEnabled() ? collider->WorldBounds().center : Owner().Position();
  // With radius 10 and distance 4 the share is 0.6, so a power of 50 gives an impulse of 30.
  // Beyond the radius the share is negative and nothing happens.
  const float share = radius > 0 ? 1 - Distance(middle, center) / radius : 1;
  if (share <= 0) return;
  // `upwards` is added before normalising, so it changes the direction but not the strength.
  const Vec3 away = (middle - center + Vec3::Up() * upwards).Normalized();
  AddImpulse((away == Vec3{} ? Vec3::Up() : away) * (power * share));
}

void Rigidbody::MovePosition(const Vec3& position) {
  _nextPosition = position;
  Dynamics::NoteChange(*this);
}

void Rigidbody::MoveRotation(const Quat& rotation) {
  _nextRotation = rotation;
  Dynamics::NoteChange(*this);
}

void Rigidbody::OnEnable() {
  WakeUp();
  Dynamics::Add(*this);
}
void Rigidbody::OnDisable() {
  Dynamics::Remove(*this);
}

ENGINE_DESCRIBE(Rigidbody) {
  is.Base<Component>();
  is.Fields<&Rigidbody::mass, &Rigidbody::drag, &Rigidbody::angularDrag, &Rigidbody::friction, &Rigidbody::bounciness,
            &Rigidbody::maxDepenetrationVelocity, &Rigidbody::usesGravity, &Rigidbody::detectsCollisions,
            &Rigidbody::freezesRotation, &Rigidbody::interpolates, &Rigidbody::_isKinematic>();
}

// --- joints

void Joint::OnEnable() {
  Dynamics::Add(*this);
}
void Joint::OnDisable() {
  Dynamics::Remove(*this);
}

void Joint::OnStart() {
  // _isToWorld remembers that there was no other body at the start. A connectedBody that becomes
  // null later can thus be told from a joint to the world.
  const SceneObject* const other = connectedBody ? &connectedBody->Owner() : nullptr;
  _isToWorld = !other;
  const Vec3 point = Owner().TransformPoint(anchor);
  if (!_connectedAnchor) _connectedAnchor = other ? other->InverseTransformPoint(point) : point;
  // If the other body is turned by 30 degrees about y and this object by 50, the rest rotation is
  // 20 about y.
  _rest = other ? other->Rotation().Inverse() * Owner().Rotation() : Owner().Rotation();
  if (restAngles) _rest = Quat::Euler(*restAngles);
}

ENGINE_DESCRIBE(Joint) {
  is.Base<Component>();
  is.Fields<&Joint::connectedBody, &Joint::anchor, &Joint::lowLimits, &Joint::highLimits, &Joint::restAngles>();
}

}  // namespace engine
