#pragma once

#include "engine/base/Math.h"

namespace engine {

class Collider;

// A component that derives from one of these handlers is notified about the colliders of its object. If the object has
// a rigid body, it is notified about all colliders of that body. The calls come in the physics step, and only while the
// component is enabled.

// A trigger detects a collider if one of the two belongs to a rigid body or is a CapsuleMover. Both sides are notified.
// OnTriggerExit is not called if either collider is disabled or destroyed while they overlap.
class TriggerHandler {
 public:
  virtual ~TriggerHandler() = default;
  virtual void OnTriggerEnter([[maybe_unused]] Collider& other) {}
  virtual void OnTriggerStay([[maybe_unused]] Collider& other) {}  // in every physics step between enter and exit
  virtual void OnTriggerExit([[maybe_unused]] Collider& other) {}
};

struct Collision {
  Collider& other;
  Vec3 point;
  Vec3 normal;  // points away from `other`
};

// Called when a freely moving rigid body has hit something. Both sides are notified.
class CollisionHandler {
 public:
  virtual ~CollisionHandler() = default;
  virtual void OnCollisionEnter(const Collision& collision) = 0;
};

}  // namespace engine
