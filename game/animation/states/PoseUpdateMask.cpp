/*
 * Works out whether a pose mask excludes anything, and registers the fields of the mask types for
 * their class descriptions.
 */
#include "game/animation/states/PoseUpdateMask.h"

// All 13 flags must be true for the result to be false: 3 here, 3 for each arm and 2 for each
// item. A mask with default values therefore returns true at the first test.
bool PoseUpdateMask::IsNeedToCalculateMask() const {
  return !UpdateRightHandFingersData || !UpdateLeftHandFingersData || !UpdateSpineRotations ||
         leftUpdateMask.IsNeedToCalculateMask() || rightUpdateMask.IsNeedToCalculateMask() ||
         rightItemTransformUpdateMask.IsNeedToCalculateMask() || leftItemTransformUpdateMask.IsNeedToCalculateMask();
}

ENGINE_DESCRIBE(IKUpdateMask) {
  is.Fields<&IKUpdateMask::UpdateEffectorPosition, &IKUpdateMask::UpdateEffectorRotation,
            &IKUpdateMask::UpdateHintPosition>();
}

ENGINE_DESCRIBE(PositionAndRotationUpdateMask) {
  is.Fields<&PositionAndRotationUpdateMask::UpdatePosition, &PositionAndRotationUpdateMask::UpdateRotation>();
}

ENGINE_DESCRIBE(PoseUpdateMask) {
  is.Fields<&PoseUpdateMask::leftUpdateMask, &PoseUpdateMask::rightUpdateMask,
            &PoseUpdateMask::rightItemTransformUpdateMask, &PoseUpdateMask::leftItemTransformUpdateMask,
            &PoseUpdateMask::UpdateRightHandFingersData, &PoseUpdateMask::UpdateLeftHandFingersData,
            &PoseUpdateMask::UpdateSpineRotations>();
}
