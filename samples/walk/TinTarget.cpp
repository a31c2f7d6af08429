/*
 * Builds a tin target that a shot pushes over and a routine stands up again. The body is
 * kinematic, and so stays put, until OnShot frees it for the physics.
 */
#include "samples/walk/TinTarget.h"

#include "engine/base/Time.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace samples {

TinTarget& TinTarget::Create(const Vec3& foot, const Quat& turn) {
  SceneObject& object = SceneObject::Create("Target");
  object.SetPositionAndRotation(foot + Vec3::Up() * 0.03f, turn);
  Templates::Instantiate("Models/Props/Target", &object);
  Rigidbody& body = object.AddComponent<Rigidbody>();
  body.SetKinematic(true);
  body.mass = 4;
  body.bounciness = 0.3f;
  body.interpolates = true;
  Joint& hinge = object.AddComponent<Joint>();
  // Lets it tip up to 95 degrees either way about one axis and locks the other two.
  hinge.lowLimits = {-95, 0, 0};
  hinge.highLimits = {95, 0, 0};
  return object.AddComponent<TinTarget>();
}

void TinTarget::OnShot(const Vec3& point, const Vec3& direction) {
  Rigidbody& body = *GetComponent<Rigidbody>();
  if (body.IsKinematic()) StartRoutine(RiseAgain(Owner().Position(), Owner().Rotation()));
  body.SetKinematic(false);
  body.AddImpulseAt(direction * 9, point);
}

// Takes the pose by value, since the routine outlives the call that starts it.
Routine TinTarget::RiseAgain(Vec3 foot, Quat upright) {
  co_await WaitSeconds(5);
  while (Angle(Owner().Rotation(), upright) > 0) {
    GetComponent<Rigidbody>()->SetKinematic(true);
    // At 180 degrees a second, a target lying at 90 is up in half a second.
    Owner().SetPositionAndRotation(foot, RotateTowards(Owner().Rotation(), upright, 180 * Time::Delta()));
    co_await NextFrame();
  }
  GetComponent<Rigidbody>()->SetKinematic(true);
}

}  // namespace samples
