#include "game/animation/rig/Damping.h"

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"

using namespace engine;

// A chain that has swung keeps the rest that it had first.
void Damping::OnEnable() {
  _keys.clear();
  for (const Ref<SceneObject>& joint : joints) {
    if (_links.size() == _keys.size()) _links.push_back({joint->LocalPosition(), {}, joint->LocalRotation()});
    _links[_keys.size()].velocity = {};
    _keys.push_back({joint->Position()});
  }
}

void Damping::OnLateFrame() {
  if (_keys.empty() || Time::Delta() <= 0) return;
  Trail(Time::Delta());
  TurnJoints();
}

void Damping::Trail(float deltaSeconds) {
  constexpr float kWeight = 0.6f;  // of a free fall
  _keys[0].position = Owner().TransformPoint(_links[0].localPosition);
  Quat parentRotation = Owner().Rotation() * _links[0].localRotation;
  for (size_t i = 1; i < _keys.size(); ++i) {
    Link& link = _links[i];
    const Vec3 parent = _keys[i - 1].position;
    if (UseGravity) link.velocity += Physics::kGravity * (kWeight * deltaSeconds);
    const Vec3 trailed = SmoothDamp(_keys[i].position, parent + parentRotation * link.localPosition, link.velocity,
                                    JointSmooth, Physics::kNoLimit, deltaSeconds);
    _keys[i].position = parent + (trailed - parent).Normalized() * link.localPosition.Length();
    parentRotation = parentRotation * link.localRotation;
  }
}

void Damping::TurnJoints() const {
  Quat rotation = Owner().Rotation();
  for (size_t i = 0; i + 1 < _keys.size(); ++i) {
    rotation = rotation * _links[i].localRotation;
    rotation =
        Quat::FromTo(rotation * _links[i + 1].localPosition, _keys[i + 1].position - _keys[i].position) * rotation;
    if (joints[i]) joints[i]->SetRotation(rotation);
  }
}

ENGINE_DESCRIBE(Damping) {
  is.Fields<&Damping::joints, &Damping::UseGravity, &Damping::JointSmooth>();
}
