#pragma once

#include <optional>
#include <string>

#include "engine/physics/CollisionHandlers.h"
#include "engine/scene/SceneObject.h"

// This folder moves the local fighter. The input moves an invisible capsule, whose position is sent to the server and
// shown as the fighter's body.

namespace engine {
class CapsuleMover;
struct MoverHit;
}  // namespace engine

// Metres, and metres per second.
struct CharacterMotorSettings {
  float maxForwardSpeed = 10, maxSidewaysSpeed = 10, maxBackwardsSpeed = 10;
  float jumpBaseHeight = 2;
};

// Walks, falls, jumps and climbs with its object's CapsuleMover. There is no inertia: the velocity follows the input at
// once. The owner sets the inputs and calls UpdateFunction once a frame.
class CharacterMotor : public engine::Component, public engine::TriggerHandler {
 public:
  static constexpr std::string_view LadderTag = "Ladder";
  static float CalculateJumpVerticalSpeed(float targetJumpHeight);

  CharacterMotorSettings movementSettings;
  engine::Vec3 InputMoveDirection;  // x to the right, z forward
  bool InputJumpPressed = false;

  void UpdateFunction();
  void Reset();

  bool IsGrounded() const;
  bool IsClimb() const { return _isClimb; }
  const engine::Vec3& Velocity() const { return _velocity; }
  float Speed() const { return _speed; }  // maximum speed in the current input direction
  // Tag of the last collider touched. Empty if the collider has no tag or is too steep to stand on.
  const std::string& ColliderTag() const { return _colliderTag; }
  bool IsOnSteepSurface() const { return _isOnSteepSurface; }

  void OnCreate() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  static void Describe(engine::ClassBuilder<CharacterMotor>& is);

 private:
  void ChooseSpeed();
  void Move();
  void Climb(const engine::Vec3& groundNormal);
  void StartJump();
  bool IsHeadingFor(const engine::SceneObject& ladder) const;
  void SetHorizontalVelocity(const engine::Vec3& wanted, const engine::Vec3& groundNormal);
  engine::Vec3 GroundNormal() const;
  void OnControllerColliderHit(const engine::MoverHit& hit);

  engine::Ref<engine::CapsuleMover> _capsuleController;
  engine::Ref<engine::SceneObject> _ladder;
  engine::Vec3 _velocity, _groundNormal;
  float _speed = 0;
  std::string _colliderTag;
  bool _isOnSteepSurface = false;
  bool _isClimb = false;
  // the player has requested a jump, which starts as soon as the fighter is on the ground or a ladder
  bool _jumpPressed = false;
  bool _jumping = false;
  bool _previouslyGrounded = false;
};
