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
  // Only the map may carry the player. Otherwise a player who stands on another fighter's head would move along with
  // that fighter, even to the next spawn.
  _capsuleController->carrierLayers = LayersHelper::kMapLayers;
  // Only the map may push the player. Other fighters and the player's own battle units would spoil the aim.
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

// Sets the maximum speed for the direction of the input. The forward and backward speeds take precedence over the
// sideways speed.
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
  SetHorizontalVelocity(InputMoveDirection, groundNormal);
  if (_isClimb) {
    Climb(groundNormal);
  } else if (IsGrounded()) {
    _velocity.y = -kStickToGroundSpeed;
    if (_jumpPressed) StartJump();
  }

  // In the air, moves by the frame's mean velocity, so that a jump has the same height at every frame rate.
  Vec3 way = _velocity * delta;
  if (!_isClimb && (_jumping || !IsGrounded())) {
    _velocity.y = std::max(_velocity.y - kGravity * delta, -kMaxFallSpeed);
    way.y = (way.y + _velocity.y * delta) / 2;
  }
  _capsuleController->Move(way);

  const bool hasHitCeiling = _jumping && way.y > 0 && _capsuleController->Velocity().y <= 0;
  if (hasHitCeiling) _velocity.y = std::min(_velocity.y, 0.0f);
}

// Moves the fighter on a ladder. Forward input climbs up if he faces the ladder, and down if it is behind him.
void CharacterMotor::Climb(const Vec3& groundNormal) {
  const float ahead = !_ladder || Dot(Owner().Forward(), _ladder->Forward()) >= 0 ? 1 : -1;
  _velocity.y = InputMoveDirection.z * ahead * kClimbSpeed;
  if (_jumpPressed) {
    SetHorizontalVelocity({InputMoveDirection.x, 0, -ahead}, groundNormal);
    _isClimb = false;
    StartJump();
  } else if (IsGrounded() && _velocity.y < 0) {
    _isClimb = false;
    _ladder = nullptr;  // lets the fighter take hold again after stepping off the edge above the ladder
    _velocity.y = -kStickToGroundSpeed;
  } else {
    SetHorizontalVelocity({InputMoveDirection.x, 0, 0}, groundNormal);
  }
}

void CharacterMotor::StartJump() {
  _velocity.y = CalculateJumpVerticalSpeed(movementSettings.jumpBaseHeight);
  _jumpPressed = false;
  _jumping = true;
}

// Sets the horizontal velocity. On a slope it is lower, because the fighter also moves up or down.
void CharacterMotor::SetHorizontalVelocity(const Vec3& wanted, const Vec3& groundNormal) {
  const Vec3 desired = Owner().TransformDirection(wanted);
  const Vec3 along = groundNormal == Vec3{} ? desired : ProjectOnPlane(desired, groundNormal);
  const Vec3 walk = along.Normalized() * (desired.Length() * _speed);
  _velocity.x = walk.x;
  _velocity.z = walk.z;
}

// Returns the normal of the ground, or zero in the air. At the edge of a step it is the normal of the step's top, so an
// edge does not count as a slope.
Vec3 CharacterMotor::GroundNormal() const {
  return IsGrounded() ? _groundNormal : Vec3{};
}

void CharacterMotor::OnControllerColliderHit(const MoverHit& hit) {
  _groundNormal = hit.normal;
  _isOnSteepSurface = Angle(hit.normal, Vec3::Up()) > kSteepAngle;
  if (_isOnSteepSurface) return _colliderTag.clear();
  _colliderTag = hit.collider.Owner().Tag();
}

// Whether the fighter moves towards the ladder, away from it, or off the edge above it. A fighter who runs along the
// wall does not take hold of the ladder. The ladder's forward axis points to its wall.
bool CharacterMotor::IsHeadingFor(const SceneObject& ladder) const {
  constexpr float kMinCosine = 0.5f;  // 60 degrees to either side
  const bool isOnTop = ladder.InverseTransformPoint(Owner().Position()).z > 0;
  const float toWall = Dot(Owner().TransformDirection(InputMoveDirection).Normalized(), ladder.Forward());
  return toWall < -kMinCosine || (toWall > kMinCosine && !isOnTop);
}

void CharacterMotor::OnTriggerEnter(Collider& other) {
  if (!_isClimb) OnTriggerStay(other);
}

// Takes hold of a ladder if the fighter moves towards it. In the air, he can do this only once. Otherwise a jump could
// never leave the ladder.
void CharacterMotor::OnTriggerStay(Collider& other) {
  SceneObject& ladder = other.Owner();
  if (ladder.Tag() != LadderTag) return;
  if (!IsGrounded() && (_isClimb || _ladder == &ladder)) return;
  _isClimb = IsHeadingFor(ladder);
  _ladder = _isClimb ? &ladder : nullptr;
  if (_isClimb) _jumping = false;
}

void CharacterMotor::OnTriggerExit(Collider& other) {
  if (_ladder != &other.Owner()) return;
  _isClimb = false;
  _ladder = nullptr;
}
