#include "game/battle/control/motor/CharacterMotor.h"

#include "engine/base/Time.h"
#include "engine/physics/CapsuleMover.h"
#include "game/battle/control/motor/LayerCollisions.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

constexpr float kGravity = 18;
constexpr float kStickToGroundSpeed = 10, kMaxFallSpeed = 30, kClimbSpeed = 5;
constexpr float kSteepAngle = 70;  // degrees

}  // namespace

ENGINE_DESCRIBE(CharacterMotor) {}

float CharacterMotor::CalculateJumpVerticalSpeed(float targetJumpHeight) {
  return std::sqrt(2 * targetJumpHeight * kGravity);
}

void CharacterMotor::OnCreate() {
  SetUpLayerCollisions();
  _capsuleController = GetComponent<CapsuleMover>();
  // Whoever stands on a fighter's head must not go along, least of all to where that one spawns next.
  _capsuleController->carrierLayers = LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM);
  // Nor does anybody who runs into him, or his own crawler, shove him about while he aims.
  _capsuleController->pushingLayers = _capsuleController->carrierLayers;
  _capsuleController->OnHit.Add(this, &CharacterMotor::OnControllerColliderHit);
}

bool CharacterMotor::IsGrounded() const {
  return _capsuleController->IsGrounded();
}

void CharacterMotor::Reset() {
  InputMoveDirection = _velocity = {};
  _jumpPressed = _jumping = _isClimb = false;
}

void CharacterMotor::UpdateFunction() {
  if (!_jumpPressed && !_jumping) _jumpPressed = InputJumpPressed;
  ChooseSpeed();
  Move();

  const bool isGrounded = IsGrounded();
  const bool hasLanded = isGrounded && !_previouslyGrounded;
  const bool hasWalkedOffEdge = !isGrounded && _previouslyGrounded && !_jumping;
  if (hasLanded || hasWalkedOffEdge) _velocity.y = 0;
  if (isGrounded) _jumping = false;
  _previouslyGrounded = isGrounded;
}

// Forward and backward count before sideways.
void CharacterMotor::ChooseSpeed() {
  const Vec3& input = InputMoveDirection;
  _speed = input.z > 0    ? movementSettings.maxForwardSpeed
           : input.z < 0  ? movementSettings.maxBackwardsSpeed
           : input.x != 0 ? movementSettings.maxSidewaysSpeed
                          : 0;
  InputMoveDirection = ClampLength(input, 1);
}

void CharacterMotor::Move() {
  const float delta = Time::Delta();
  const Vec3 groundNormal = GroundNormal();
  SetLevelVelocity(InputMoveDirection, groundNormal);
  if (_isClimb) {
    Climb(groundNormal);
  } else if (IsGrounded()) {
    _velocity.y = -kStickToGroundSpeed;
    if (_jumpPressed) TakeOff();
  }

  // In flight the way is that of the frame's mean speed, so that a jump is as high at every frame rate.
  Vec3 way = _velocity * delta;
  if (!_isClimb && (_jumping || !IsGrounded())) {
    _velocity.y = std::max(_velocity.y - kGravity * delta, -kMaxFallSpeed);
    way.y = (way.y + _velocity.y * delta) / 2;
  }
  _capsuleController->Move(way);

  const bool hasHitCeiling = _jumping && way.y > 0 && _capsuleController->Velocity().y <= 0;
  if (hasHitCeiling) _velocity.y = std::min(_velocity.y, 0.0f);
}

// Forward is up a ladder that he faces, and down one that is behind him.
void CharacterMotor::Climb(const Vec3& groundNormal) {
  const float ahead = !_ladder || Owner().InverseTransformPoint(_ladder->Position()).z >= 0 ? 1 : -1;
  _velocity.y = InputMoveDirection.z * ahead * kClimbSpeed;
  if (_jumpPressed) {
    SetLevelVelocity({InputMoveDirection.x, 0, -ahead}, groundNormal);
    _isClimb = false;
    TakeOff();
  } else if (IsGrounded() && _velocity.y < 0) {
    _isClimb = false;
    _velocity.y = -kStickToGroundSpeed;
  } else {
    SetLevelVelocity({InputMoveDirection.x, 0, 0}, groundNormal);
  }
}

void CharacterMotor::TakeOff() {
  _velocity.y = CalculateJumpVerticalSpeed(movementSettings.jumpBaseHeight);
  _jumpPressed = false;
  _jumping = true;
}

// A slope turns the way, and shortens its level part.
void CharacterMotor::SetLevelVelocity(const Vec3& wanted, const Vec3& groundNormal) {
  const Vec3 desired = Owner().TransformDirection(wanted);
  const Vec3 along = groundNormal == Vec3{} ? desired : ProjectOnPlane(desired, groundNormal);
  const Vec3 walk = along.Normalized() * (desired.Length() * _speed);
  _velocity.x = walk.x;
  _velocity.z = walk.z;
}

// Zero in the air. The edge of a step is no slope.
Vec3 CharacterMotor::GroundNormal() const {
  return IsGrounded() ? _groundNormal : Vec3{};
}

void CharacterMotor::OnControllerColliderHit(const MoverHit& hit) {
  _groundNormal = hit.normal;
  _isOnSteepSurface = Angle(hit.normal, Vec3::Up()) > kSteepAngle;
  if (_isOnSteepSurface) return _colliderTag.clear();
  _colliderTag = hit.collider.Owner().Tag();
}

void CharacterMotor::OnTriggerEnter(Collider& other) {
  if (_isClimb || other.Owner().Tag() != LadderTag) return;
  _isClimb = true;
  _ladder = &other.Owner();
  _jumping = false;
}

// A jump lets go of a ladder, and may end at its foot.
void CharacterMotor::OnTriggerStay(Collider& other) {
  if (IsGrounded() && other.Owner().Tag() == LadderTag) _isClimb = true;
}

void CharacterMotor::OnTriggerExit(Collider&) {
  _isClimb = false;
}
