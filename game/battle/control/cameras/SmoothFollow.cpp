#include "game/battle/control/cameras/SmoothFollow.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "game/battle/control/cameras/MouseLook.h"
#include "game/battle/control/cameras/MouseOverLook.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ENGINE_DESCRIBE(MouseLook) {}

ENGINE_DESCRIBE(SmoothFollow) {
  using F = SmoothFollow;
  is.Fields<&F::_target, &F::_distance, &F::heightShift, &F::height, &F::heightDamping, &F::rotationDamping,
            &F::ObstacleOffset, &F::targetDestinationOffset>();
}

void SmoothFollow::OnStart() {
  if (auto* const rival = GetComponent<MouseOverLook>()) rival->SetEnabled(false);
  _lastPointerPosition = Devices::MousePosition();
}

void SmoothFollow::SetTarget(SceneObject& target, float distance) {
  _target = &target;
  _troughtTarget = nullptr;
  _distance = distance;
  _lookDrop = 0;
  _rotation = 0;
  // The camera moves behind the target immediately, but its height changes smoothly. If the target is on another floor,
  // change the height immediately, too. Otherwise the camera would see the target through the ground.
  constexpr float kFloorHeight = 2.5f;
  const Vec3 place = Owner().Position();
  const float level = target.Position().y + height;
  if (std::abs(place.y - level) > kFloorHeight) Owner().SetPosition({place.x, level, place.z});
}

void SmoothFollow::SetTroughTarget(SceneObject& target, float distance) {
  _troughtTarget = &target;
  _distance = distance;
  _rotation = 0;
  // Place the camera immediately, so that it does not swing to `target`. The yaw is the direction between the two
  // targets, so they must not be at the same position.
  if (!_target || _target->Position() == target.Position()) return;
  const float yaw = Quat::Look(_target->Position() - target.Position()).EulerAngles().y;
  Owner().SetPositionAndRotation(PositionBehind(target, yaw, target.Position().y + height), Quat::Euler(0, yaw, 0));
}

void SmoothFollow::SetTargetImmidiate(SceneObject& target, float distance) {
  SetTarget(target, distance);
  const float yaw = target.EulerAngles().y;
  Owner().SetPositionAndRotation(PositionBehind(target, yaw, target.Position().y + height), Quat::Euler(0, yaw, 0));
}

void SmoothFollow::SetFallenTarget(SceneObject& body, float distance) {
  constexpr float kLookDropMetres = 0.9f;
  SetTargetImmidiate(body, distance);
  _lookDrop = kLookDropMetres;
}

void SmoothFollow::Abort() {
  _target = _troughtTarget = nullptr;
}

void SmoothFollow::OnLateFrame() {
  if (!_target) return;
  ReadDrag();
  const SceneObject& pivot = _troughtTarget ? *_troughtTarget : *_target;
  const Vec3 pivotToTarget = _target->Position() - pivot.Position();
  const float wantedYaw =
      pivotToTarget != Vec3{} ? Quat::Look(pivotToTarget).EulerAngles().y : _target->EulerAngles().y + _rotation;
  const float yaw = LerpAngle(Owner().EulerAngles().y, wantedYaw, rotationDamping * Time::Delta());
  const float level = Lerp(Owner().Position().y, pivot.Position().y + height, heightDamping * Time::Delta());
  Owner().SetPosition(CalculateFollowBounding(pivot, PositionBehind(pivot, yaw, level)));
  Owner().LookAt(_target->Position() + Vec3::Up() * (heightShift - _lookDrop));
}

// Turns the camera while the player drags, by one degree for each pixel. This also works by touch, because the first
// finger moves the mouse.
void SmoothFollow::ReadDrag() {
  constexpr float kMaxStepPixels = 8;
  if (!Devices::IsMouseDown(MouseButton::Left)) return;
  const Vec2 pointer = Devices::MousePosition();
  if (Devices::WasMousePressed(MouseButton::Left)) _lastPointerPosition = pointer;
  const Vec2 step = pointer - std::exchange(_lastPointerPosition, pointer);
  _rotation += (step.Length() > kMaxStepPixels ? step.Normalized() * kMaxStepPixels : step).x;
}

Vec3 SmoothFollow::PositionBehind(const SceneObject& pivot, float yaw, float level) const {
  const Vec3 place = pivot.Position() + targetDestinationOffset - Quat::Euler(0, yaw, 0) * Vec3::Forward() * _distance;
  return {place.x, level, place.z};
}

Vec3 SmoothFollow::CalculateFollowBounding(const SceneObject& pivot, const Vec3& wanted) {
  const Vec3 origin = pivot.Position() + Vec3::Up() * heightShift;
  const RaycastHit wall = Physics::SphereCast({origin, wanted - origin}, ObstacleOffset, _distance,
                                              LayersHelper::Mask(LayersHelper::DEFAULT), Triggers::Ignore);
  _isCollided = static_cast<bool>(wall);
  if (!wall) return wanted;
  const Vec3 beforeWall = wall.point + wall.normal * ObstacleOffset;
  return {beforeWall.x, wanted.y, beforeWall.z};
}
