#pragma once

#include "game/animation/flow/FlowRig.h"
#include "game/animation/pose/PoseData.h"

namespace PoseDataUtil {

// Converts a skeleton's current pose to pose data. Its arm targets are the current positions of the hands and elbows,
// relative to the root. If the rig lacks an arm, logs an error and returns the neutral pose.
RuntimePoseData StreamSnapshot(const engine::Pose& pose, const FlowRigStreamData& rig);

}  // namespace PoseDataUtil
