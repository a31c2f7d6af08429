#pragma once

namespace engine {

class Collider;
class Joint;
class Rigidbody;

// Moves the free rigid bodies. The solver knows only them and the colliders right around them, so that a map full of
// walls and ten fighters full of bones cost nothing here until something falls.
class Dynamics {
 public:
  static void Add(Rigidbody& body);
  static void Remove(Rigidbody& body);
  static void Add(Joint& joint);
  static void Remove(Joint& joint);
  // The collider came, went, or has another form or other pairs to ignore.
  static void NoteChange(Collider& collider);
  // The body was set free or held, or the next step shall put it somewhere.
  static void NoteChange(Rigidbody& body);
  // The object of a free body's collider has moved.
  static void NoteMove(Collider& collider);

  static void Step();
  static void Interpolate();

 private:
  class Solver;
};

}  // namespace engine
