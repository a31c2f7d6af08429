/*
 * Describes the fields of the rig's component types to the engine; RotationGroup lists none
 * because it only marks an object.
 */
#include "game/animation/rig/RigParts.h"

ENGINE_DESCRIBE(PoseConstraintController) {
  using Self = PoseConstraintController;
  is.Fields<&Self::leftEffectorConstraint, &Self::rightEffectorConstraint>();
}

ENGINE_DESCRIBE(RotationGroup) {}

ENGINE_DESCRIBE(RotationChild) {
  using Self = RotationChild;
  is.Fields<&Self::LockX, &Self::LockY, &Self::LockZ, &Self::Weight, &Self::childTranform, &Self::initialRotation>();
}
