#pragma once

namespace engine {

class Collider;
class Joint;
class Rigidbody;

// Simulates the free rigid bodies: those that are not kinematic. The solver only contains these bodies and the
// colliders close to them. So the map's walls and the bones of fighters cost nothing until something falls.
class Dynamics {
 public:
  static void Add(Rigidbody& body);
  static void Remove(Rigidbody& body);
  static void Add(Joint& joint);
  static void Remove(Joint& joint);
  // Call it after the collider was added or removed, or after its shape or its ignored colliders have changed.
  static void NoteChange(Collider& collider);
  // Call it after the body has become free, kinematic or awake, or has received a new pose for the next step.
  static void NoteChange(Rigidbody& body);
  // Call it after the object of a free body's collider has moved.
  static void NoteMove(Collider& collider);

  static void Step();
  static void Interpolate();

 private:
  class Solver;
};

}  // namespace engine
