/*
 * Moves an object between a base pose and a target pose, and chooses aiming settings for a weapon.
 * WeaponZoomTweener records the base pose in OnCreate; Setup supplies the target and direction,
 * and OnFrame advances _timeFactor, from which Place computes the pose.
 */
#include "game/toolbox/weapons/WeaponPoseHelpers.h"

#include <algorithm>

#include "engine/base/Time.h"

using namespace engine;

// Leaves _timeFactor alone, so a reversal starts from the current point. For the way back, pass
// the same target pose again, since the movement still runs between it and the base pose.
void WeaponZoomTweener::Setup(bool isForward, const Vec3& position, const Vec3& rotation, float speed) {
  _isForward = isForward;
  targetPosition = position;
  targetRotation = rotation;
  _tweenSpeed = speed;
}

Vec3 WeaponZoomTweener::LerpAngle(const Vec3& from, const Vec3& to, float t) {
  // From 350 to 10 degrees the difference is 20, not -340, so t = 0.5 gives 360.
  return from + Vec3{DeltaAngle(from.x, to.x), DeltaAngle(from.y, to.y), DeltaAngle(from.z, to.z)} * Clamp01(t);
}

void WeaponZoomTweener::OnCreate() {
  basePosition = Owner().LocalPosition();
  baseRotation = Owner().LocalEulerAngles();
}

void WeaponZoomTweener::OnEnable() {
  // With both ends equal, Place puts the object at its base pose whatever _timeFactor is.
  targetPosition = basePosition;
  targetRotation = baseRotation;
  Place();
}

void WeaponZoomTweener::OnFrame() {
  // The bool serves as the goal, 1 or 0. At speed 2, a frame of 0.1 s adds 0.2, so a full movement
  // takes 5 such frames.
  _timeFactor = MoveTowards(_timeFactor, _isForward, Time::Delta() * _tweenSpeed);
  Place();
}

void WeaponZoomTweener::Place() {
  Owner().SetLocalPosition(Lerp(basePosition, targetPosition, _timeFactor));
  Owner().SetLocalEulerAngles(LerpAngle(baseRotation, targetRotation, _timeFactor));
}

ENGINE_DESCRIBE(WeaponZoomTweener) {}

ENGINE_DESCRIBE(WeaponLook) {
  is.Fields<&WeaponLook::sensitivityX, &WeaponLook::sensitivityY, &WeaponLook::minimumX, &WeaponLook::maximumX,
            &WeaponLook::minimumY, &WeaponLook::maximumY>();
}

ENGINE_DESCRIBE(ZoomSettings) {
  is.Fields<&ZoomSettings::name, &ZoomSettings::type, &ZoomSettings::positonOffset, &ZoomSettings::rotationOffset>();
}

const ZoomSettings* TopDownLocalPlayerLookZoomSettings::GetSettings(const std::string& systemName,
                                                                    WeaponType weaponType) const {
  auto found = std::ranges::find(zoomSettings, systemName, &ZoomSettings::name);
  if (found == zoomSettings.end()) found = std::ranges::find(zoomSettings, weaponType, &ZoomSettings::type);
  if (found == zoomSettings.end()) found = zoomSettings.begin();
  // Points into `zoomSettings`, so it must not be kept across changes to that vector.
  return found != zoomSettings.end() ? &*found : nullptr;
}

ENGINE_DESCRIBE(TopDownLocalPlayerLookZoomSettings) {
  is.Fields<&TopDownLocalPlayerLookZoomSettings::zoomSettings>();
}
