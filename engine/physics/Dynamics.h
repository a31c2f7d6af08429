#pragma once

namespace engine {

class Collider;
class Joint;
class Rigidbody;

// Simulates the free rigid bodies. The solver only has them and the colliders close to them, so a map full of walls and
// ten fighters full of bones cost nothing until something falls.
class Dynamics {
 public:
  static void Add(Rigidbody& body);
  static void Remove(Rigidbody& body);
  static void Add(Joint& joint);
  static void Remove(Joint& joint);
  // The collider was added or removed, or its shape or its ignored colliders changed.
  static void NoteChange(Collider& collider);
  // The body became free, kinematic or awake, or has a new pose for the next step.
  static void NoteChange(Rigidbody& body);
  // The object of a free body's collider has moved.
  static void NoteMove(Collider& collider);

  static void Step();
  static void Interpolate();

 private:
  class Solver;
};

}  // namespace engine
