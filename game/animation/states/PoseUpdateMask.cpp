#include "game/animation/states/PoseUpdateMask.h"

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
