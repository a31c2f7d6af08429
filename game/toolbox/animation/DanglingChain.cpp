/*
 * Simulates a hanging chain with simple steps instead of real forces. In each frame the canvas
 * lets its joints fall a little, pulls each back to its distance from its target, and then shifts
 * it by a swing that builds up with movement.
 */
#include "game/toolbox/animation/DanglingChain.h"

#include "engine/physics/Physics.h"

using namespace engine;

namespace {

// Returns the new swing along one axis. It increases in the direction of the last movement, and decreases without
// movement.
float Swing(float swing, float move, float step) {
  constexpr float kMinMove = 0.01f, kMaxSwing = 0.17f;
  // The limit is checked before the step: with steps of 0.025 the swing grows from 0.15 to 0.175
  // and then stops.
  if (move > kMinMove) return swing < kMaxSwing ? swing + step : swing;
  if (move < -kMinMove) return swing > -kMaxSwing ? swing - step : swing;
  // Within one step of zero the small movement itself is returned, so the swing settles instead of
  // jumping between signs.
  return swing > step ? swing - step : swing < -step ? swing + step : move;
}

}  // namespace

void SimulationJoint::OnStart() {
  if (_target) lenght = Distance(_target->Position(), Owner().Position());
}

void SimulationJoint::Simulate(float deltaTime) {
  if (!_target) return;
  Owner().SetPosition(Owner().Position() + Physics::kGravity * _mass * deltaTime);
  KeepDistance();
  DoInertia(deltaTime);
}

void SimulationJoint::KeepDistance() {
  const Vec3 up = (_target->Position() - Owner().Position()).Normalized();
  Owner().SetPosition(_target->Position() - up * lenght);
  Vec3 angles = (Quat::Look(up, _target->Right()) * Quat::Euler(_rotationOffset)).EulerAngles();
  // Keeps the link's present y angle, so only x and z follow the direction to the target.
  angles.y = Owner().EulerAngles().y;
  Owner().SetEulerAngles(angles);
}

void SimulationJoint::DoInertia(float deltaTime) {
  const Vec3 position = Owner().Position(), move = position - _lastPosition;
  _velocity = {Swing(_velocity.x, move.x, _deltaMax.x), Swing(_velocity.y, move.y, _deltaMax.y),
               Swing(_velocity.z, move.z, _deltaMax.z)};
  Owner().SetPosition(position - _velocity * deltaTime);
  _lastPosition = position;
}

ENGINE_DESCRIBE(SimulationJoint) {
  using Self = SimulationJoint;
  is.Fields<&Self::_target, &Self::_mass, &Self::_rotationOffset, &Self::_deltaMax>();
}

Vec3 SimulationCanvas::closestPointOnCanvas(const Vec3& currentPoint) const {
  const Vec3 min = _bounds.Min(), max = _bounds.Max();
  return {Clamp(currentPoint.x, min.x, max.x), Clamp(currentPoint.y, min.y, max.y),
          Clamp(currentPoint.z, min.z, max.z)};
}

void SimulationCanvas::OnFrame() {
  // A joint that hangs from another one should come after it in the list, or it follows the
  // target's position of the previous frame.
  for (const Ref<SimulationJoint>& joint : _joints) {
    if (joint) joint->Simulate(_smoothRate);
  }
}

ENGINE_DESCRIBE(SimulationCanvas) {
  is.Fields<&SimulationCanvas::_bounds, &SimulationCanvas::_joints, &SimulationCanvas::_smoothRate>();
}
