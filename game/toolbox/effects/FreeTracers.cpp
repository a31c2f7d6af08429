/*
 * Moves projectile effects, either in physics steps or in frames. SetTarget fixes the direction
 * and the step once, and OnPhysicsStep repeats that step until it calls Arrive, which subclasses
 * can replace. The flat speed must therefore be set before SetTarget, as later changes do not
 * alter Speed. BulletTracer instead aims at its target anew in each frame and does not test for
 * arrival.
 */
#include "game/toolbox/effects/FreeTracers.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/render/LineRenderer.h"

using namespace engine;

// --- updated in physics steps

TrailRenderer* SteppedTracer::Trail() const {
  return GetComponent<TrailRenderer>();
}

void SteppedTracer::SetTarget(const Vec3& point) {
  if (!CanMove()) return;
  const Vec3 way = point - Owner().Position();
  target = point;
  direction = way.Normalized();
  Speed = direction * flatSpeed;
  lastDist = way.SqrLength();
  // The distance is squared: with a flatSpeed of 1, a target nearer than about 2.24 metres counts
  // as reached at once. A zero Speed must also end here, since the object would never move.
  if (lastDist < 5 * flatSpeed * flatSpeed || Speed == Vec3()) Arrive();
}

void SteppedTracer::OnPhysicsStep() {
  if (!target || !CanMove()) return;
  Owner().SetPosition(Owner().Position() + Speed * SpeedFactor());
  const float left = (*target - Owner().Position()).SqrLength();
  // The exchange stores the new distance whatever the outcome, so the next step is compared with
  // this one.
  if (left > std::exchange(lastDist, left) || left < flatSpeed * flatSpeed) Arrive();
}

ENGINE_DESCRIBE(SteppedTracer) {
  is.Base<ReturnToPoolAfterSeconds>();
}

float Tracer::SpeedFactor() const {
  return 0.02f / Time::PhysicsDelta();
}

void Tracer::ResetState() {
  // Without a target, OnPhysicsStep leaves the pooled object where it is. Clearing the trail
  // avoids a streak from the old place to the next start.
  target.reset();
  if (Trail()) Trail()->Clear();
  SteppedTracer::ResetState();
}

ENGINE_DESCRIBE(Tracer) {
  is.Base<SteppedTracer>();
  is.Fields<&Tracer::TracerAudio>();
}

// Until this is called, SetTarget ignores a stuck arrow. The flat speed returns to 1, so another
// speed must be set after this call and before SetTarget.
void ArrowTracer::Restore() {
  SteppedTracer::Restore();
  target.reset();
  flatSpeed = 1;
  _canMove = true;
}

void ArrowTracer::Arrive() {
  if (returnToPool) return ResetAndReturnToPool();
  // Measured back from the target, not from the current position, so an overshoot does not matter:
  // flying along x to 10 with a deepToTarget of 2 ends at 8.
  Owner().SetPosition(*target - direction * deepToTarget);
  _canMove = false;
}

ENGINE_DESCRIBE(ArrowTracer) {
  is.Base<SteppedTracer>();
  is.Fields<&ArrowTracer::deepToTarget, &ArrowTracer::returnToPool>();
}

// --- updated in frames

void BulletTracer::Play(const Vec3& startPos, const Vec3& target) {
  _target = target;
  _curFrameDelayCount = _frameDelayCount;
  Owner().SetPosition(startPos);
  Owner().SetActive(true);
  if (_pSystem) _pSystem->Play();
}

void BulletTracer::OnFrame() {
  if (!_target) return;
  // Zero still counts as waiting, so a _frameDelayCount of 2 skips three frames, at 2, 1 and 0.
  if (_curFrameDelayCount >= 0) {
    --_curFrameDelayCount;
    return;
  }
  Owner().SetPosition(MoveTowards(Owner().Position(), *_target, _movementSpeed * Time::Delta()));
  ReturnToPoolAfterSeconds::OnFrame();
}

void BulletTracer::ResetState() {
  _target.reset();
  if (_pSystem) _pSystem->StopAndClear();
  ReturnToPoolAfterSeconds::ResetState();
}

ENGINE_DESCRIBE(BulletTracer) {
  is.Base<ReturnToPoolAfterSeconds>();
  is.Fields<&BulletTracer::_pSystem, &BulletTracer::_movementSpeed, &BulletTracer::_frameDelayCount>();
}

// OnStart has multiplied Speed by flatSpeed once, so later changes to flatSpeed have no effect.
void SpeedTracer::OnFrame() {
  if (active) Owner().SetLocalPosition(Owner().LocalPosition() + Speed);
}

ENGINE_DESCRIBE(SpeedTracer) {
  is.Fields<&SpeedTracer::flatSpeed, &SpeedTracer::Speed, &SpeedTracer::active>();
}
