/*
 * Drives a first-person body: the wishes of a frame turn the view, set the capsule's height, move
 * the body, and then fire or reload. Create builds the objects and fills in the references that
 * the frame code relies on. Heading turns the whole body while pitch tilts the eye alone, so
 * walking stays level wherever he looks. Velocity and ladder last from frame to frame: the trigger
 * callbacks choose the ladder, and Move acts on it.
 */
#include "samples/walk/Walker.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/assets/effects/CameraColorBlindFilterController.h"
#include "samples/walk/Effects.h"
#include "samples/walk/Hands.h"
#include "samples/walk/Shootable.h"
#include "samples/walk/Sounds.h"

using namespace engine;

namespace samples {

namespace {

constexpr float kRadius = 0.35f, kStanding = 1.8f, kCrouching = 1.2f, kEyeBelowTop = 0.15f;  // metres
constexpr float kRunSpeed = 5.5f, kSlowSpeed = 2.5f, kClimbSpeed = 3.5f;
constexpr float kGravity = 18, kJumpHeight = 1.2f;
constexpr float kGroundPull = 8;  // the speed downwards that keeps the feet on stairs
constexpr float kShotSeconds = 0.1f;
constexpr float kFieldOfView = 65, kAimedFieldOfView = 45;

}  // namespace

Walker& Walker::Create(const Vec3& feet, float heading) {
  SceneObject& object = SceneObject::Create("Walker");
  object.SetPosition(feet);
  object.SetLayer(Physics::kIgnoredLayer);
  SceneObject& eye = SceneObject::Create("Eye", &object);
  eye.SetTag("MainCamera");
  eye.SetLocalPosition(Vec3::Up() * (kStanding - kEyeBelowTop));
  eye.AddComponent<AudioListener>();
  object.AddComponent<AudioSource>();
  object.AddComponent<Effects>();

  Walker& walker = object.AddComponent<Walker>();
  walker._hands = &object.AddComponent<Hands>();
  walker._body = &object.AddComponent<CapsuleMover>();
  walker._body->SetCapsule(Vec3::Up() * (kStanding / 2), kRadius, kStanding);
  walker._eye = &eye.AddComponent<Camera>();
  eye.AddComponent<CameraColorBlindFilterController>();
  walker._eye->fieldOfView = kFieldOfView;
  walker._eye->nearPlane = 0.04f;
  walker._arms = FighterFigure::CreateArms("Ranger", &eye);
  walker._arms->Hold("MG_Badger");
  AddFootsteps(object, *walker._arms);
  // Has no parent, so the sound stays at the point that was hit while the walker moves on.
  walker._impact = &SceneObject::Create("Impact").AddComponent<AudioSource>();
  walker._impact->isInWorld = true;
  walker._impact->minDistance = 6;
  // Look also turns the eye, so this must come after _eye is set.
  walker.Look(heading, 0);

  SceneObject& dot = widgets::AddImage(widgets::AddCanvas("Sights").Owner(), "Dot", Shape::Round).Owner();
  UiRect::Of(dot).Place({0.5f, 0.5f}, {}, {6, 6});
  return walker;
}

void Walker::OnFrame() {
  const Wishes wishes = _hands->TakeWishes();
  // Fully zoomed in, this is 45 / 65, or about 0.69, so the same mouse movement turns him less.
  // The turn comes before Move, which takes its direction from the new heading.
  const float zoom = _eye->fieldOfView / kFieldOfView;
  Look(_heading + wishes.turn.x * zoom, _pitch + wishes.turn.y * zoom);
  _eye->fieldOfView =
      MoveTowards(_eye->fieldOfView, wishes.aims ? kAimedFieldOfView : kFieldOfView, 120 * Time::Delta());
  Crouch(wishes.crouches);
  Move(wishes);
  _arms->SetMotion({.velocity = _body->Velocity(),
                    .isCrouching = _isCrouching,
                    .isGrounded = _body->IsGrounded(),
                    .pitch = _pitch,
                    .isAiming = wishes.aims});
  // A reload asked for during this wait is dropped here, not kept for later.
  if (Time::Now() < _nextShotTime || _arms->IsBusy()) return;
  if (wishes.fires) {
    Shoot();
  } else if (wishes.reloads) {
    _arms->Reload();
    PlaySound(*GetComponent<AudioSource>(), "Weapons/MagazineOut");
  }
}

void Walker::Look(float heading, float pitch) {
  _heading = Repeat(heading, 360);
  _pitch = Clamp(pitch, -85.0f, 85.0f);
  Owner().SetEulerAngles({0, _heading, 0});
  _eye->Owner().SetLocalEulerAngles({_pitch, 0, 0});
}

// Crouching is possible anywhere, but standing up needs room. The sphere starts with its centre at
// 1.2 - 0.35 = 0.85 m and sweeps 0.6 m up, so its top ends at the standing height of 1.8 m. While
// something blocks it, he stays crouched and tries again in the next frame.
void Walker::Crouch(bool crouches) {
  const Ray upFromHead{Owner().Position() + Vec3::Up() * (kCrouching - kRadius), Vec3::Up()};
  if (crouches != _isCrouching &&
      (crouches || !Physics::SphereCast(upFromHead, kRadius, kStanding - kCrouching, -1, Triggers::Ignore))) {
    _isCrouching = crouches;
    const float height = crouches ? kCrouching : kStanding;
    _body->SetCapsule(Vec3::Up() * (height / 2), kRadius, height);
  }
  SceneObject& eye = _eye->Owner();
  // The capsule changes at once, but the eye glides: 0.6 m at 4 m/s takes 0.15 seconds.
  eye.SetLocalPosition(
      MoveTowards(eye.LocalPosition(), Vec3::Up() * (_body->Height() - kEyeBelowTop), 4 * Time::Delta()));
}

void Walker::Move(const Wishes& wishes) {
  const float delta = Time::Delta();
  const bool isGrounded = _body->IsGrounded();
  const Vec3 wanted = Owner().TransformDirection({wishes.move.x, 0, wishes.move.y}) *
                      (_isCrouching || wishes.aims || _ladder ? kSlowSpeed : kRunSpeed);
  // Kept here because the next statement flattens the velocity to steer only sideways.
  const float fall = _velocity.y;
  _velocity = MoveTowards({_velocity.x, 0, _velocity.z}, wanted, (isGrounded || _ladder ? 50 : 15) * delta);

  // Towards a ladder is up, and away from it down, until the feet are on the ground.
  const float climb = _ladder ? Dot(wanted, _ladder->Owner().Forward()) / kSlowSpeed : 0;
  if (wishes.jumps && (isGrounded || _ladder)) {
    // The speed that just reaches the jump height: the root of 2 * 18 * 1.2 is about 6.6 m/s.
    _velocity.y = std::sqrt(2 * kGravity * kJumpHeight);
    _ladder = nullptr;
  } else if (_ladder && (climb > 0 || !isGrounded)) {
    // Without this, stepping back would also carry him away from the ladder while he climbs down.
    if (climb < 0) _velocity = {};
    _velocity.y = climb * kClimbSpeed;
  } else {
    _velocity.y = isGrounded ? 0 : fall - kGravity * delta;
  }

  // The pull goes to the mover but not into _velocity, so a walk off an edge starts to fall from
  // zero, not from 8 m/s.
  const bool sticks = isGrounded && _velocity.y == 0;
  _body->Move((_velocity - Vec3::Up() * (sticks ? kGroundPull : 0)) * delta);
  // Compares the speed asked for with what the body reached, so it must follow the move. Otherwise
  // he would hang under the ceiling until gravity had used up the jump.
  const bool hasHitCeiling = _velocity.y > 0 && _body->Velocity().y <= 0;
  if (hasHitCeiling) _velocity.y = 0;
}

void Walker::OnTriggerEnter(Collider& other) {
  if (other.Owner().Tag() == "Ladder") _ladder = &other;
}

// A jump lets go of a ladder, and may end at its foot.
void Walker::OnTriggerStay(Collider& other) {
  // In the air he may still be inside the ladder's trigger after a jump, and must not grab it
  // again there.
  if (_body->IsGrounded()) OnTriggerEnter(other);
}

void Walker::OnTriggerExit(Collider& other) {
  // He may have entered another ladder already, and leaving the old one must not drop that.
  if (_ladder == &other) _ladder = nullptr;
}

void Walker::Shoot() {
  _nextShotTime = Time::Now() + kShotSeconds;
  _arms->Shoot();
  PlaySound(*GetComponent<AudioSource>(), "Weapons/MG_Badger");
  // The ray is taken before the recoil below, so the kick affects the next shot and not this one.
  const Ray ray{_eye->Owner().Position(), _eye->Owner().Forward()};
  const RaycastHit hit = Physics::Raycast(ray);
  Look(_heading + Random::Range(-0.15f, 0.15f), _pitch - 0.3f);
  GetComponent<Effects>()->ShowShot(*_arms, hit ? hit.point : ray.At(200));
  if (!hit) return;
  GetComponent<Effects>()->ShowHit(hit);
  _impact->Owner().SetPosition(hit.point);
  PlaySound(*_impact, "Hits/" + std::string(SurfaceOf(hit.Object()->Tag())));
  if (auto* const target = hit.Object()->GetComponentInParent<Shootable>()) target->OnShot(hit.point, ray.direction);
}

}  // namespace samples
