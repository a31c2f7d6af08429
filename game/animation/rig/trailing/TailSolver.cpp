/*
 * Bends a chain of joints so that it lags behind its object. OnEnable records the links, and
 * OnLateFrame first moves them in world space, by damping or by Swing, and then turns the joints
 * to point along them.
 */
#include "game/animation/rig/trailing/TailSolver.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"

using namespace engine;

void TailSolver::OnEnable() {
  if (joints.empty()) return Log::Error("[TailSolver] Need to attach joints");
  if (joints.size() == 1) Log::Error("[TailSolver] Need atleast 2 points, no error here but not working");
  for (size_t i = 0; i < joints.size(); ++i) {
    // Records a rest pose when the joint has no link yet. A later enable may find the chain bent,
    // so it resets positions and velocities but keeps the rest pose.
    if (i == _links.size()) _links.push_back(JobsCalculator::DumpingTransformJobInfo::FromTransform(*joints[i]));
    _links[i].position = joints[i]->Position();
    _links[i].velocity = {};
  }
}

void TailSolver::OnLateFrame() {
  if (_links.size() < 2 || Time::Delta() <= 0) return;
  const Quat root = Owner().Rotation() * baseRotationOffset;
  if (isSpringStyle) {
    Swing(root, Time::Delta());
  } else {
    JobsCalculator::ComputeDampedPositions(Owner().Position(), root, _links, smoothing, {}, Time::Delta());
  }
  JobsCalculator::ComputeJointRotations(root, joints, _links);
}

// Moves each link towards its rest position, like a spring. The distances between the links may change, because only
// the directions between them are used.
void TailSolver::Swing(Quat rotation, float deltaSeconds) {
  Vec3 parent = Owner().Position();
  for (JobsCalculator::DumpingTransformJobInfo& link : _links) {
    const Vec3 goal = parent + rotation * link.localPosition, way = goal - link.position;
    if (&link == _links.data()) {
      link.position = goal;
    } else if (way.Length() > 0.001f) {
      // Changes the velocity before the position. From standstill, a gap of 0.1 with a frequency
      // of 30 and a step of 0.02 gives a speed of 0.06, so the link moves by 0.0012.
      link.velocity += (way * springFrequency - link.velocity * springDamping) * deltaSeconds;
      link.position += link.velocity * deltaSeconds;
    } else {
      link.velocity = {};
    }
    parent = link.position;
    rotation = rotation * link.localRotation;
  }
}

ENGINE_DESCRIBE(TailSolver) {
  using Self = TailSolver;
  is.Fields<&Self::joints, &Self::baseRotationOffset, &Self::smoothing, &Self::isSpringStyle, &Self::springFrequency,
            &Self::springDamping>();
}
