#pragma once

#include <string_view>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/states/PoseUpdateMask.h"

// Functions that combine poses. A weight blends a pose towards the neutral pose. Parts that are excluded by a mask are
// neutral; collarbones and constraints are never excluded. Without a mask, all parts are included.
namespace PoseDataUtil {

// --- weights and blends

engine::Quat WeightQuaternion(const engine::Quat& rotation, float weight);
RuntimePoseData CreateRuntimeData(const RuntimePoseData& data, const PoseUpdateMask* mask, float weight);
IKSettings CreateWeightIKSettings(const IKSettings& settings, float weight);
IKSettings MaskIKSettings(IKSettings settings, const IKUpdateMask& mask);

// `factor` is clamped to 0 to 1. The result has fingers and a spine only if both poses have them.
RuntimePoseData ProcessRuntimeBlend(const RuntimePoseData& from, const RuntimePoseData& to, float factor,
                                    const PoseUpdateMask* mask, float weight);
StreamPoseData Blend(const StreamPoseData& from, const StreamPoseData& to, float factor);
IKSettings BlendIKSettings(const IKSettings& from, const IKSettings& to, float factor);
// Blends two constraints. If only one of them is active, returns that one unchanged.
PoseConstraintSettings BlendConstraintSettings(const PoseConstraintSettings& from, const PoseConstraintSettings& to,
                                               float factor);

// --- modifiers

RuntimePoseData ModificationToPoseDataKey(const PoseModifierData& modifier, float time);
RuntimePoseData AddModification(const RuntimePoseData& origin, const PoseModifierData& modifier, float time);
ModificationItemID GetCurrentModificationID(std::string_view transformName);  // Head if the name is unknown
// Returns the position and rotation of the modified part in `pose`. Always neutral for the held item.
PositionAndRotationData GetPositionAndRotationByModificatorID(ModificationItemID id, const RuntimePoseData& pose);

// --- offsets of a rig's pose (the target) from a reference. Positions are target minus reference; rotations lead from
// the target to the reference.

engine::Quat GetRotationOffset(const engine::Quat& target, const engine::Quat& reference, float weight = 1);
PositionAndRotationData CalculateTransformOffset(const PositionAndRotationData& target,
                                                 const PositionAndRotationData& reference, float weight = 1);
// The result has the target's solver rotations and constraints.
IKSettings CalculateIKOffset(const IKSettings& target, const IKSettings& reference, float weight = 1);
StreamPoseData CalculateInitialOffsetStreamData(const StreamPoseData& target, const StreamPoseData& reference,
                                                float weight = 1);
RuntimePoseData CalculateInitialOffsetData(const RuntimePoseData& target, const RuntimePoseData& reference,
                                           const PoseUpdateMask* mask = nullptr, float weight = 1);

// Describes both arms and the spine in three lines.
std::string LogPose(const RuntimePoseData& pose);

}  // namespace PoseDataUtil
