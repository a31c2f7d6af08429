#pragma once

#include "engine/base/Event.h"
#include "engine/physics/Collider.h"

namespace engine {

// What a capsule ran into.
struct MoverHit {
  Collider& collider;
  Vec3 point;
  Vec3 normal;  // on the edge of a step, that of its top
};

// A walker's body: an upright capsule that is moved by hand, slides along what is in its way, climbs steps, and rides
// on ground that moves. It does not fall by itself, and it pushes nothing. Keep its object upright.
class CapsuleMover : public CapsuleCollider {
 public:
  float stepHeight = 0.4f;
  float slopeLimit = 46;    // degrees; on what is steeper it finds no hold
  float skinWidth = 0.02f;  // the distance that it keeps from everything
  int carrierLayers = -1;   // ground on other layers moves away under its feet
  int pushingLayers = -1;   // what comes into it on other layers does not push it aside; it may walk out

  // Goes as much of this way as it can.
  void Move(const Vec3& way);
  bool IsGrounded() const { return static_cast<bool>(_ground); }  // the last move ended on something to stand on
  const Vec3& Velocity() const { return _velocity; }              // of the last move, without the ground's own

  // For each thing that a move touches, before Move returns; the ground comes last.
  Event<const MoverHit&> OnHit;

  static void Describe(ClassBuilder<CapsuleMover>& is);

 private:
  Vec3 RideOnGround() const;

  Vec3 _velocity;
  Vec3 _leftAt;  // where the last move put the object
  Ref<Collider> _ground;
  Vec3 _foothold, _footholdOnGround;  // in the world, and in the ground's own space
};

}  // namespace engine
