/*
 * Turns mouse movement into camera rotation, either on the spot or around a target. OnFrame scales
 * the movement and passes it to the Turn of the derived class, with 0 for a locked axis. One class
 * averages recent angles; the other derives a wanted position from its angles and lets a
 * SmoothFollower approach it.
 */
#include "game/toolbox/maps/CameraLookController.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace {

constexpr float kAxisPerCount = 0.1f;  // scales the movement of the mouse and of its wheel

}  // namespace

Vec3 SmoothFollower::Update(const Vec3& targetPosition, float deltaTime) {
  // Without elapsed time there is no speed to compute, and the next line would divide by zero.
  if (deltaTime <= 0) return _position;
  const Vec3 targetVelocity = (targetPosition - std::exchange(_targetPosition, targetPosition)) / deltaTime;
  // Example: the target moves from x = 0 to 1 in 0.1 s, so its velocity is 10. A follower at rest
  // at 0 with a smoothing time of 0.5 s aims for 1 + 10 - 0 = 11 and takes a fifth of that, 2.2,
  // as its velocity.
  _velocity = Lerp(_velocity, targetPosition + targetVelocity - _position, deltaTime / _smoothingTime);
  return _position += _velocity * Time::Delta();
}

ENGINE_DESCRIBE(CameraLookController) {
  using C = CameraLookController;
  is.Fields<&C::axes, &C::sensitivityX, &C::sensitivityY, &C::minimumX, &C::maximumX, &C::minimumY, &C::maximumY>();
}

float CameraLookController::ClampAngle(float angle, float min, float max) {
  // fmod keeps the sign: 370 becomes 10 and -370 becomes -10 before the limits apply.
  return Clamp(std::fmod(angle, 360.0f), min, max);
}

void CameraLookController::OnFrame() {
  Turn(Devices::MouseDelta() * kAxisPerCount * Vec2{TurnsX() ? sensitivityX : 0, TurnsY() ? sensitivityY : 0});
}

ENGINE_DESCRIBE(SmoothMouseLook) {
  is.Base<CameraLookController>();
  is.Fields<&SmoothMouseLook::frameCounter>();
}

void SmoothMouseLook::Turn(Vec2 by) {
  _lastRotations.push_back(_rotation += by);
  // The new entry is counted before the oldest goes, so a frameCounter of 20 settles at 19
  // entries. The minimum of 2 keeps one entry in the list, so the mean has something to divide by.
  if (std::ssize(_lastRotations) >= std::max(frameCounter, 2)) _lastRotations.erase(_lastRotations.begin());
  Vec2 mean;
  for (const Vec2 rotation : _lastRotations) mean += rotation / static_cast<float>(_lastRotations.size());
  Owner().SetLocalRotation(_originalRotation * Quat::AngleAxis(ClampAngle(mean.x, minimumX, maximumX), Vec3::Up()) *
                           Quat::AngleAxis(ClampAngle(mean.y, minimumY, maximumY), -Vec3::Right()));
}

ENGINE_DESCRIBE(SmoothRotateAround) {
  using R = SmoothRotateAround;
  is.Base<CameraLookController>();
  is.Fields<&R::target, &R::distance, &R::distanceMin, &R::distanceMax, &R::smoothingTime>();
}

void SmoothRotateAround::FollowImmidiate() {
  if (target) Owner().SetPosition(target->Position());
}

void SmoothRotateAround::Turn(Vec2 by) {
  constexpr float kRotationFactor = 0.02f;
  if (!target) return;
  _x += by.x * distance * kRotationFactor;
  if (TurnsY()) _y = ClampAngle(_y - by.y * kRotationFactor, minimumY, maximumY);
  Vec3 wanted = UpdateRotation();
  if (!TurnsX()) wanted.x = Owner().Position().x;
  if (!TurnsY()) wanted.y = Owner().Position().y;
  Owner().SetPosition(_follower.Update(wanted, Time::UnscaledDelta()));
}

Vec3 SmoothRotateAround::UpdateRotation() {
  distance = Clamp(distance - Devices::MouseWheel().y * kAxisPerCount * 5, distanceMin, distanceMax);
  if (const RaycastHit hit = Physics::Linecast(target->Position(), Owner().Position())) distance -= hit.distance;
  // The rotation is set first because Forward() below must already follow the new angles.
  Owner().SetRotation(Quat::Euler(_y, _x, 0));
  return target->Position() - Owner().Forward() * distance;
}
