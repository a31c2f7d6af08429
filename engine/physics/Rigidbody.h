#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

// Makes one body of the colliders on its object and below it, as far as they have no nearer one. A free body falls,
// bounces and moves its object; a kinematic one goes where its object is put, and pushes the free ones aside. Putting
// the object somewhere moves either kind at once. Bodies that begin inside each other part without gaining speed.
class Rigidbody : public Component {
 public:
  float mass = 1;                       // kilograms
  float drag = 0, angularDrag = 0.05f;  // the part of the speed that is lost in a second
  float friction = 0.6f, bounciness = 0;
  float maxDepenetrationVelocity = 10;  // metres a second, at which it is pushed out of what it is in
  bool usesGravity = true;
  bool detectsCollisions = true;
  bool freezesRotation = false;
  // The object moves in every frame, up to one physics step behind, and not only with the steps.
  bool interpolates = false;

  bool IsKinematic() const { return _isKinematic; }
  void SetKinematic(bool isKinematic);             // a body that becomes kinematic forgets its speed
  bool IsSleeping() const { return _isSleeping; }  // the body has come to rest, and costs nothing until it is touched
  void WakeUp();

  // All of these leave a kinematic body alone, and wake a free one.
  const Vec3& Velocity() const { return _velocity; }
  const Vec3& AngularVelocity() const { return _angularVelocity; }  // radians a second
  void SetVelocity(const Vec3& velocity);
  void SetAngularVelocity(const Vec3& velocity);
  // Impulses are newton seconds, and show from the next physics step on.
  void AddImpulse(const Vec3& impulse);
  void AddImpulseAt(const Vec3& impulse, const Vec3& point);
  void AddTorqueImpulse(const Vec3& impulse);
  void AddRelativeImpulse(const Vec3& impulse, const Vec3& torque);  // along the object's own axes
  // An impulse that fades from `power` at the centre to nothing at the radius; a radius of 0 has no end. It pushes as
  // if the centre lay `upwards` metres lower.
  void Explode(float power, const Vec3& center, float radius, float upwards = 0);

  // At the next physics step; until then the object stays where it is.
  void MovePosition(const Vec3& position);
  void MoveRotation(const Quat& rotation);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Rigidbody>& is);

 private:
  friend class Dynamics;

  bool _isKinematic = false, _isSleeping = false;
  Vec3 _velocity, _angularVelocity;
  Vec3 _impulse, _torque;  // still to come; the torque is about the object's place
  Vec3 _offCenterImpulse;  // the part of the impulse that turns the body too
  std::optional<Vec3> _nextPosition;
  std::optional<Quat> _nextRotation;
};

// Holds the rigid body of its object to another one, or to the world, at one point, and limits how they turn against
// each other: a knee, a neck, a hinge. The two do not collide. It lets go when the other one is destroyed. Between two
// free bodies, its values are those that it had when the second of them was set free.
class Joint : public Component {
 public:
  Ref<Rigidbody> connectedBody;  // none: the world
  Vec3 anchor;                   // in the object's own space
  // Degrees about the object's own axes, from how the two stand when the joint starts. About y, at most 85.
  Vec3 lowLimits{-45, -45, -45}, highLimits{45, 45, 45};
  // With these they count from where the object is turned so within the other, however the two stand at the start.
  std::optional<Vec3> restAngles;

  // The same point in the connected body's space: unless it was set, where the anchor lies when the joint starts.
  Vec3 ConnectedAnchor() const { return _connectedAnchor.value_or(Vec3{}); }
  void SetConnectedAnchor(const Vec3& point) { _connectedAnchor = point; }

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Joint>& is);

 private:
  friend class Dynamics;

  Ref<Rigidbody> _body;  // its object's
  std::optional<Vec3> _connectedAnchor;
  std::optional<Quat> _rest;  // the object's rotation in the connected body's space
  bool _isToWorld = false;
};

}  // namespace engine
