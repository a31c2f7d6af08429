#pragma once

#include "game/animation/flow/FlowRig.h"
#include "game/animation/pose/PoseData.h"

namespace PoseDataUtil {

// What a skeleton shows, as a pose: the targets that would hold its arms as they are, within its root. Neutral, with an
// error, for a rig that lacks an arm.
RuntimePoseData StreamSnapshot(const engine::Pose& pose, const FlowRigStreamData& rig);

}  // namespace PoseDataUtil
