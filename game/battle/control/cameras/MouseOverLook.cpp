#include "game/battle/control/cameras/MouseOverLook.h"

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/input/hud/EnhancedTouchController.h"

using namespace engine;

ENGINE_DESCRIBE(MouseOverLook) {
  using L = MouseOverLook;
  is.Fields<&L::sensitivityX, &L::sensitivityY, &L::minimumX, &L::maximumX, &L::minimumY, &L::maximumY, &L::minZ,
            &L::maxZ, &L::minY, &L::RotationEnabled>();
}

float MouseOverLook::ClampAngle(float angle, float min, float max) {
  return Clamp(angle < -360 ? angle + 360 : angle > 360 ? angle - 360 : angle, min, max);
}

void MouseOverLook::Reset() {
  _originalRotation = Owner().LocalRotation();
  _originalPosition = Owner().LocalPosition();
  _rotation = {};
}

void MouseOverLook::OnFrame() {
  if (RotationEnabled) {
    Zoom(Devices::MouseWheel().y * 0.1f);
    Turn();
  }
  if (!Owner().Parent()) return;
  const Vec3 middle = Owner().Parent()->Position();
  const Vec3 wanted = middle + Owner().TransformDirection(_originalPosition);
  if (RotationEnabled) Owner().SetPosition(wanted);

  using L = LayersHelper;
  const Vec3 head = middle + Vec3::Up() * 1.5f;
  const RaycastHit wall =
      Physics::Linecast(head, wanted, ~L::Mask(L::IGNORE_RAYCAST, L::IGNORE_MY_PHYSICS, L::IGNORE_PHYSICS));
  if (wall) Owner().SetPosition(wall.point + (head - wall.point).Normalized());
}

void MouseOverLook::Zoom(float scroll) {
  const float z = _originalPosition.z + 10 * scroll;
  if (z <= minZ - maxZ || z >= minZ + maxZ) return;
  _originalPosition.z = z;
  _originalPosition.y = z >= minZ ? minY : _originalPosition.y - 3 * scroll;
}

void MouseOverLook::Turn() {
  const Vec2 sensitivity{sensitivityX, OptionsManager::InvertY() ? -sensitivityY : sensitivityY};
  for (const Touch& touch : EnhancedTouchController::Instance().ActiveTouchesArray()) {
    _rotation += touch.delta * sensitivity * (Time::Delta() * 0.1f);
  }
  _rotation = {ClampAngle(_rotation.x, minimumX, maximumX), ClampAngle(_rotation.y, 2 * minimumY, 2 * maximumY)};
  Owner().SetLocalRotation(_originalRotation * Quat::AngleAxis(_rotation.x, Vec3::Up()) *
                           Quat::AngleAxis(_rotation.y, -Vec3::Right()));
}
