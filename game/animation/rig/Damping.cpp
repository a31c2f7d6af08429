#include "game/animation/rig/Damping.h"

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"

using namespace engine;

// Stores the rest pose only the first time, because the joints may have moved since then.
void Damping::OnEnable() {
  _keys.clear();
  for (size_t i = 0; i < joints.size(); ++i) {
    if (i == _links.size()) _links.push_back(JobsCalculator::DumpingTransformJobInfo::FromTransform(*joints[i]));
    _links[i].position = joints[i]->Position();
    _links[i].velocity = {};
    _keys.push_back({_links[i].position});
  }
}

void Damping::OnLateFrame() {
  constexpr float kGravityFactor = 0.6f;  // fraction of the acceleration in free fall
  if (_keys.empty() || Time::Delta() <= 0) return;
  const Vec3 pull = UseGravity ? Physics::kGravity * (kGravityFactor * Time::Delta()) : Vec3();
  JobsCalculator::ComputeDampedPositions(Owner().Position(), Owner().Rotation(), _links, JointSmooth, pull,
                                         Time::Delta());
  JobsCalculator::ComputeJointRotations(Owner().Rotation(), joints, _links);
  for (size_t i = 0; i < _keys.size(); ++i) _keys[i].position = _links[i].position;
}

ENGINE_DESCRIBE(Damping) {
  is.Fields<&Damping::joints, &Damping::UseGravity, &Damping::JointSmooth>();
}
