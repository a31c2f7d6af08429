#pragma once

#include <string_view>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/states/PoseUpdateMask.h"

// The arithmetic of poses. A weight scales a pose towards the neutral one. What a mask leaves out is neutral;
// collarbones and constraints are never left out. No mask lets everything through.
namespace PoseDataUtil {

// --- weights and blends

engine::Quat WeightQuaternion(const engine::Quat& rotation, float weight);
RuntimePoseData CreateRuntimeData(const RuntimePoseData& data, const PoseUpdateMask* mask, float weight);
IKSettings CreateWeightIKSettings(const IKSettings& settings, float weight);
IKSettings MaskIKSettings(IKSettings settings, const IKUpdateMask& mask);

// The factor counts within 0..1. Fingers and spine are there only where both have them.
RuntimePoseData ProcessRuntimeBlend(const RuntimePoseData& from, const RuntimePoseData& to, float factor,
                                    const PoseUpdateMask* mask, float weight);
StreamPoseData Blend(const StreamPoseData& from, const StreamPoseData& to, float factor);
IKSettings BlendIKSettings(const IKSettings& from, const IKSettings& to, float factor);
// One that is not used has no say.
PoseConstraintSettings BlendConstraintSettings(const PoseConstraintSettings& from, const PoseConstraintSettings& to,
                                               float factor);

// --- modifiers

RuntimePoseData ModificationToPoseDataKey(const PoseModifierData& modifier, float time);
RuntimePoseData AddModification(const RuntimePoseData& origin, const PoseModifierData& modifier, float time);
ModificationItemID GetCurrentModificationID(std::string_view transformName);  // Head for an unknown one
// The held item reads as neutral.
PositionAndRotationData GetPositionAndRotationByModificatorID(ModificationItemID id, const RuntimePoseData& pose);

// --- offsets: how what a rig shows, the target, lies to a reference. Positions are the target's less the reference's;
// turns lead from the target to the reference.

engine::Quat GetRotationOffset(const engine::Quat& target, const engine::Quat& reference, float weight = 1);
PositionAndRotationData CalculateTransformOffset(const PositionAndRotationData& target,
                                                 const PositionAndRotationData& reference, float weight = 1);
// The solver's turns and the constraints are the target's.
IKSettings CalculateIKOffset(const IKSettings& target, const IKSettings& reference, float weight = 1);
StreamPoseData CalculateInitialOffsetStreamData(const StreamPoseData& target, const StreamPoseData& reference,
                                                float weight = 1);
RuntimePoseData CalculateInitialOffsetData(const RuntimePoseData& target, const RuntimePoseData& reference,
                                           const PoseUpdateMask* mask = nullptr, float weight = 1);

// Both arms and the spine, in three lines.
std::string LogPose(const RuntimePoseData& pose);

}  // namespace PoseDataUtil
