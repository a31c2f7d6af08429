/*
 * Shows the movement of ground units and carries it out on the controlling client. The effects
 * work out movement from the change of pose between frames, so they do not depend on a driver. The
 * driver enables the navigation agent when constructed and disables it when destroyed; in between
 * it turns the body and reports the pose.
 */
#include "game/battle/units/ground/Driving.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/navigation/NavAgent.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/units/placing/GroundFit.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

// --- Effects

ENGINE_DESCRIBE(DrivingEffects) {
  using Self = DrivingEffects;
  is.Fields<&Self::_wheels, &Self::_wheelRadius, &Self::_movementParticles, &Self::_movementAudioSource,
            &Self::_delayBeforeDisableMovementEffectsAfterStop>();
}

void DrivingEffects::OnEnable() {
  // Starts from the present pose. Otherwise a vehicle enabled at a new place would count the whole
  // way there as movement in its first frame.
  _lastPosition = Owner().Position();
  _lastRotY = Owner().EulerAngles().y;
  _isMoving = false;
}

void DrivingEffects::OnFrame() {
  constexpr float kMinSpeed = 0.3f;           // metres per second
  constexpr float kMetresPerDegree = 0.006f;  // how far a wheel rolls, in metres, while the vehicle turns by one degree
  const Vec3 way = Owner().Position() - _lastPosition;
  const float turn = std::abs(DeltaAngle(_lastRotY, Owner().EulerAngles().y));
  // Turning on the spot also rolls the wheels: 90 degrees add 0.54 metres.
  const float rolled = way.Length() + turn * kMetresPerDegree;
  _lastPosition = Owner().Position();
  _lastRotY = Owner().EulerAngles().y;
  // The limit scales with the frame time: for a frame of 0.02 s it is 0.006 metres.
  if (rolled > kMinSpeed * Time::Delta()) {
    _sleepTime = 0;
    SetMoving(true);
    for (const Ref<SceneObject>& wheel : _wheels) {
      // Distance divided by radius is an angle in radians: 0.14 metres on a wheel of radius 0.14
      // gives 1 radian, about 57 degrees.
      wheel->SetLocalRotation(wheel->LocalRotation() * Quat::Euler({rolled / _wheelRadius * kRadToDeg, 0, 0}));
    }
  } else {
    _sleepTime += Time::Delta();
    // Dust and sound continue through pauses shorter than the delay, so they do not flicker.
    if (_sleepTime >= _delayBeforeDisableMovementEffectsAfterStop) SetMoving(false);
  }
}

void DrivingEffects::OnDisable() {
  SetMoving(false);
}

void DrivingEffects::SetMoving(bool isMoving) {
  // Stores the new state and compares it with the old one, so the effects are started or stopped
  // only on a change, not in each frame.
  if (std::exchange(_isMoving, isMoving) == isMoving) return;
  isMoving ? PlayAll(_movementParticles) : StopAll(_movementParticles);
  if (_movementAudioSource) isMoving ? _movementAudioSource->Play() : _movementAudioSource->Stop();
}

// --- Driver

BattleUnitDriver::BattleUnitDriver(const BattleUnitBase& unit, float speed)
    : _unit(unit),
      _body(&unit.BattleUnitView()->Owner()),
      _agent(_body->GetComponent<NavAgent>()),
      _aligner(_body->GetComponent<BattleUnitToNavMeshInclineAligner>()) {
  // The body keeps only its heading. With an aligner, the tilt belongs to the aligned part, where
  // ReportPose() reads it.
  _body->SetEulerAngles({0, _body->EulerAngles().y, 0});
  if (_aligner) _aligner->UpdatePlacementInstantly();
  _agent->speed = speed;
  _agent->autoRepath = false;
  _agent->SetEnabled(true);
  _agent->Warp(_body->Position());
}

// Levels the view, because only this client's control tilts it separately. The next vehicle that gets the view from the
// pool may be another player's, and is tilted as a whole.
BattleUnitDriver::~BattleUnitDriver() {
  if (_aligner) _aligner->Reset();
  if (!_agent) return;
  _agent->ResetPath();
  _agent->SetEnabled(false);
}

void BattleUnitDriver::RotateToNavMeshDestination(float turnShare) {
  constexpr float kMinCosineToDrive = 0.99f;  // cosine of the angle between the vehicle's direction and the path
  const Vec3 way = (_agent->SteeringTarget() - _body->Position()) * Vec3{1, 0, 1};
  // A cosine of 0.99 is about 8 degrees. Beyond that the agent stands still while RotateTo() turns
  // the body.
  _agent->isStopped = !_agent->HasPath() || Dot(way.Normalized(), _body->Forward()) < kMinCosineToDrive;
  if (_agent->HasPath()) RotateTo(_agent->SteeringTarget(), turnShare);
}

void BattleUnitDriver::RotateTo(const Vec3& point, float turnShare) {
  const Vec3 way = (point - _body->Position()) * Vec3{1, 0, 1};
  // Closer than 1 cm on the ground plane there is no useful direction to look in.
  if (way.SqrLength() < 1e-4f) return;
  _body->SetRotation(Slerp(_body->Rotation(), Quat::Look(way), std::min(turnShare, 1.0f)));
}

void BattleUnitDriver::ReportPose() {
  constexpr float kMinMoveMetres = 0.01f, kMinTurnDegrees = 0.5f;
  Vec3 rotation = _body->EulerAngles();
  if (_aligner) {
    _aligner->UpdatePlacement();
    const Vec3 tilt = _aligner->AlignedPart().EulerAngles();
    rotation = {tilt.x, rotation.y, tilt.z};
  }
  // Compares with the last reported pose, not with the last frame, so slow movement adds up: steps
  // of 4 mm are reported at the third, at 12 mm.
  if (Distance(_body->Position(), _reportedPosition) < kMinMoveMetres &&
      Angle(Quat::Euler(rotation), Quat::Euler(_reportedRotation)) < kMinTurnDegrees) {
    return;
  }
  _reportedPosition = _body->Position();
  _reportedRotation = rotation;
  _unit.Report(battle::BattleUnitMoveRequest{
      .Timestamp = BattleTimeMSec(), .Position = _reportedPosition, .Rotation = _reportedRotation});
}
