#pragma once

#include "engine/base/Event.h"
#include "engine/physics/Collider.h"

namespace engine {

// One contact of a move with a collider.
struct MoverHit {
  Collider& collider;
  Vec3 point;
  Vec3 normal;  // of the contact; at the edge of a step, that of the step's top
};

// The body of a walking character: an upright capsule that game code moves. It slides along obstacles, climbs steps,
// and rides on moving ground. It does not fall by itself and pushes nothing. Keep its object upright.
class CapsuleMover : public CapsuleCollider {
 public:
  float stepHeight = 0.4f;
  float slopeLimit = 46;    // degrees; the capsule cannot stand on steeper ground
  float skinWidth = 0.02f;  // the distance that it keeps from other colliders
  int carrierLayers = -1;   // the capsule only moves along with ground on these layers
  // Colliders on these layers push the capsule away when they move into it. Other colliders may overlap it, and it can
  // walk out of them.
  int pushingLayers = -1;

  // Moves the object along `way` as far as obstacles allow.
  void Move(const Vec3& way);
  bool IsGrounded() const { return static_cast<bool>(_ground); }  // whether the last move ended on walkable ground
  const Vec3& Velocity() const { return _velocity; }  // velocity during the last move, without that of moving ground

  // Raised for each collider that a move touches, before Move returns; the ground comes last.
  Event<const MoverHit&> OnHit;

  static void Describe(ClassBuilder<CapsuleMover>& is);

 private:
  Vec3 RideOnGround() const;

  Vec3 _velocity;
  Vec3 _leftAt;  // the object's position after the last move
  Ref<Collider> _ground;
  Vec3 _foothold, _footholdOnGround;  // the contact point in world space, and in the ground's own space
};

}  // namespace engine
