/*
 * Describes three types of update masks, so that code working with type descriptions can reach
 * their fields by name. Each string equals its member's name, including the mixed case of the
 * first letter. The strings are separate from the members, so renaming a member leaves the
 * described name as it was.
 */
#include "game/animation/PoseUpdateMask.h"

ENGINE_DESCRIBE(IKUpdateMask) {
  is.Field("UpdateEffectorPosition", &IKUpdateMask::UpdateEffectorPosition);
  is.Field("UpdateEffectorRotation", &IKUpdateMask::UpdateEffectorRotation);
  is.Field("UpdateHintPosition", &IKUpdateMask::UpdateHintPosition);
}

ENGINE_DESCRIBE(PositionAndRotationUpdateMask) {
  is.Field("UpdatePosition", &PositionAndRotationUpdateMask::UpdatePosition);
  is.Field("UpdateRotation", &PositionAndRotationUpdateMask::UpdateRotation);
}

ENGINE_DESCRIBE(PoseUpdateMask) {
  is.Field("leftUpdateMask", &PoseUpdateMask::leftUpdateMask);
  is.Field("rightUpdateMask", &PoseUpdateMask::rightUpdateMask);
  is.Field("rightItemTransformUpdateMask", &PoseUpdateMask::rightItemTransformUpdateMask);
  is.Field("leftItemTransformUpdateMask", &PoseUpdateMask::leftItemTransformUpdateMask);
  is.Field("UpdateRightHandFingersData", &PoseUpdateMask::UpdateRightHandFingersData);
  is.Field("UpdateLeftHandFingersData", &PoseUpdateMask::UpdateLeftHandFingersData);
  is.Field("UpdateSpineRotations", &PoseUpdateMask::UpdateSpineRotations);
}
