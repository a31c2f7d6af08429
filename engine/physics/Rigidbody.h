#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

// Combines the colliders on its object and on the objects below it into one body. Colliders below another Rigidbody
// belong to that one. A free body falls, bounces and moves its object. A kinematic one follows its object and pushes
// free bodies aside. Setting the object's transform moves either kind at once. Bodies that start overlapping separate
// without gaining speed.
class Rigidbody : public Component {
 public:
  float mass = 1;                       // kilograms
  float drag = 0, angularDrag = 0.05f;  // the fraction of the speed lost each second
  float friction = 0.6f, bounciness = 0;
  float maxDepenetrationVelocity = 10;  // metres a second, the maximum speed at which overlapping bodies are separated
  bool usesGravity = true;
  bool detectsCollisions = true;
  bool freezesRotation = false;
  // Moves the object smoothly in every frame, up to one physics step late, instead of only in physics steps.
  bool interpolates = false;

  bool IsKinematic() const { return _isKinematic; }
  void SetKinematic(bool isKinematic);             // becoming kinematic resets the velocity
  bool IsSleeping() const { return _isSleeping; }  // the body is at rest, and costs nothing until it is touched
  void WakeUp();

  // The setters and impulses have no effect on a kinematic body, and wake a free one.
  const Vec3& Velocity() const { return _velocity; }
  const Vec3& AngularVelocity() const { return _angularVelocity; }  // radians a second
  void SetVelocity(const Vec3& velocity);
  void SetAngularVelocity(const Vec3& velocity);
  // Impulses are newton seconds, and show from the next physics step on.
  void AddImpulse(const Vec3& impulse);
  void AddImpulseAt(const Vec3& impulse, const Vec3& point);
  void AddTorqueImpulse(const Vec3& impulse);
  void AddRelativeImpulse(const Vec3& impulse, const Vec3& torque);  // along the object's own axes
  // An impulse that pushes the body away from `center`. It is `power` at the centre, and decreases linearly to 0 at
  // `radius`. If `radius` is 0, it is the same at any distance. `upwards` makes the body fly higher: the direction is
  // calculated as if the centre were lower by this many metres.
  void Explode(float power, const Vec3& center, float radius, float upwards = 0);

  // MovePosition and MoveRotation take effect in the next physics step. Until then the object stays where it is.
  void MovePosition(const Vec3& position);
  void MoveRotation(const Quat& rotation);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Rigidbody>& is);

 private:
  friend class Dynamics;

  bool _isKinematic = false, _isSleeping = false;
  Vec3 _velocity, _angularVelocity;
  Vec3 _impulse, _torque;  // applied in the next step; the torque is about the object's origin
  Vec3 _offCenterImpulse;  // the part of _impulse that was applied at a point and so also turns the body
  std::optional<Vec3> _nextPosition;
  std::optional<Quat> _nextRotation;
};

// Connects the rigid body of its object at one point to another body or the world, and limits their relative rotation,
// for example as a knee, neck or hinge. The two do not collide. The joint releases when the other body is destroyed.
// While both bodies are free, changes to its fields have no effect.
class Joint : public Component {
 public:
  Ref<Rigidbody> connectedBody;  // null: the world
  Vec3 anchor;                   // in the object's own space
  // The range of the rotation in degrees about each of the object's own axes, relative to the rotation when the joint
  // starts. About y, the limit is at most 85.
  Vec3 lowLimits{-45, -45, -45}, highLimits{45, 45, 45};
  // Euler angles of the object within the connected body. The limits are relative to them. Unset: the angles when the
  // joint starts.
  std::optional<Vec3> restAngles;

  // The anchor in the connected body's space. Unless set, it is computed from `anchor` when the joint starts.
  Vec3 ConnectedAnchor() const { return _connectedAnchor.value_or(Vec3{}); }
  void SetConnectedAnchor(const Vec3& point) { _connectedAnchor = point; }

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Joint>& is);

 private:
  friend class Dynamics;

  Ref<Rigidbody> _body;  // the body of the joint's own object
  std::optional<Vec3> _connectedAnchor;
  std::optional<Quat> _rest;  // the object's rotation in the connected body's space
  bool _isToWorld = false;
};

}  // namespace engine
