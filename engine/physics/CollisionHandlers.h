#pragma once

#include "engine/base/Math.h"

namespace engine {

class Collider;

// A component that derives from one of these hears of what happens to the colliders of its object, and, where the
// object has a rigid body, to all colliders of that body. It hears in the physics step, while it is enabled.

// A trigger notices a collider where one of the two belongs to a rigid body or is a CapsuleMover. Both are told of the
// other. One that is switched off or destroyed inside is forgotten without a word.
class TriggerHandler {
 public:
  virtual ~TriggerHandler() = default;
  virtual void OnTriggerEnter([[maybe_unused]] Collider& other) {}
  virtual void OnTriggerStay([[maybe_unused]] Collider& other) {}  // in every later step
  virtual void OnTriggerExit([[maybe_unused]] Collider& other) {}
};

struct Collision {
  Collider& other;
  Vec3 point;
  Vec3 normal;  // away from the other
};

// A rigid body that moves freely has met something. Both are told.
class CollisionHandler {
 public:
  virtual ~CollisionHandler() = default;
  virtual void OnCollisionEnter(const Collision& collision) = 0;
};

}  // namespace engine
