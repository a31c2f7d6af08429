/*
 * Turns the owner towards the target bit by bit, carrying `_velocity` over from one frame to the
 * next so that the motion stays smooth.
 */
#include "game/toolbox/animation/LookAtDamped.h"

#include "engine/base/Time.h"
#include "game/animation/rig/trailing/JobsCalculator.h"

using namespace engine;

void LookAtDamped::OnFrame() {
  if (!target) return;
  const Quat look = Quat::Look(target->Position() - Owner().Position());
  JobsCalculator::RotateJointDamping(Owner(), {}, _velocity, look, smooth, Time::Delta());
}

ENGINE_DESCRIBE(LookAtDamped) {
  is.Fields<&LookAtDamped::target, &LookAtDamped::smooth>();
}
ENGINE_DESCRIBE(RotationDamping) {
  is.Base<LookAtDamped>();
}
