/*
 * Blends vectors and rotations with a separate weight for each axis, and describes the fields of
 * the posture records to the engine. The records are nested: AnimationData holds AimingData, which
 * holds an AimState for looking up and one for looking down, each with its SpineSettings.
 */
#include "game/animation/flow/data/AnimationData.h"

using namespace engine;

Vec3 AxisWeight::Blend(const Vec3& from, const Vec3& to) const {
  // With the weights {1, 0, 0.5}, blending from (0, 0, 0) to (10, 10, 10) gives (10, 0, 5).
  return {Lerp(from.x, to.x, X), Lerp(from.y, to.y, Y), Lerp(from.z, to.z, Z)};
}

Quat AxisWeight::Blend(const Quat& from, const Quat& to) const {
  // The two plain cases return the rotation unchanged. The way through Euler angles could alter it
  // slightly, and near gimbal lock the angles are ambiguous.
  if (*this == zero()) return from;
  if (*this == one()) return to;
  const Vec3 a = from.EulerAngles(), b = to.EulerAngles();
  // LerpAngle takes the shorter way around the circle: halfway from 350 to 10 degrees is 0, not
  // 180.
  return Quat::Euler(LerpAngle(a.x, b.x, X), LerpAngle(a.y, b.y, Y), LerpAngle(a.z, b.z, Z));
}

ENGINE_DESCRIBE(AxisWeight) {
  is.Fields<&AxisWeight::X, &AxisWeight::Y, &AxisWeight::Z>();
}

ENGINE_DESCRIBE(ConstraintSetting) {
  // LockAxis is a sum of bits, so LockXZ stores 1 + 4 = 5.
  is.Fields<&ConstraintSetting::Weight, &ConstraintSetting::LockAxis>();
}

ENGINE_DESCRIBE(SpineSetting) {
  is.Fields<&SpineSetting::useWeightMultiplier, &SpineSetting::weightMultiplier, &SpineSetting::rotationOffset>();
}

ENGINE_DESCRIBE(AimState) {
  using Self = AimState;
  is.Fields<&Self::rightArmEffectorOffset, &Self::rightArmHintOffset, &Self::leftArmHintOffset,
            &Self::leftUpperArmCrunchAngle, &Self::leftLowerArmCrunchAngle, &Self::leftCollarboneRotationOffset,
            &Self::rightCollarboneRotationOffset, &Self::leftHandRotationOffset, &Self::leftHandPositionOffset>();
  is.Fields<&Self::spine1Settings, &Self::spine2Settings, &Self::ribcageSettings, &Self::neckSettings,
            &Self::headSettings>();
}

ENGINE_DESCRIBE(AimingData) {
  is.Fields<&AimingData::enableLeftEffectorConstraint, &AimingData::upState, &AimingData::downState>();
}

ENGINE_DESCRIBE(ProportionState) {
  using Self = ProportionState;
  is.Fields<&Self::playerSkinSystemName, &Self::rightArmEffectorPositionOffset, &Self::rightArmHintOffset,
            &Self::rightArmEffectorRotationOffset, &Self::leftArmEffectorPositionOffset, &Self::leftArmHintOffset,
            &Self::leftArmEffectorRotationOffset>();
  is.Fields<&Self::leftUpperArmCrunchAngle, &Self::leftLowerArmCrunchAngle, &Self::rightUpperArmCrunchAngle,
            &Self::rightLowerArmCrunchAngle, &Self::leftCollarboneRotationOffset,
            &Self::rightCollarboneRotationOffset>();
}

ENGINE_DESCRIBE(AnimationData) {
  using Self = AnimationData;
  is.Fields<&Self::aimDataSettings, &Self::idleDataSettings, &Self::isForceAimState, &Self::proportionModificators>();
}
