/*
 * Blends the held pose's hand and elbow targets, fingers and spine over the incoming pose by one
 * common share. The steps in Process build on each other: the spine is turned first because
 * targets can hang on the chest, and the right hand is placed before the left because the left can
 * hang on the weapon. The right hand's target stands for the weapon throughout.
 */
#include "game/animation/flow/poses/PosePlayerLayer.h"

using namespace engine;

namespace {

// Offsets apply in the axes of the followed part. Without the constraint, `free` is taken as it
// is, and the followed part has no effect.
Placement Constrained(const PoseConstraintSettings& constraint, const Placement& followed, const Placement& free) {
  return constraint.UseConstrainSettings ? followed * Placement{constraint.positionOffset, constraint.rotationOffset}
                                         : free;
}

void PlaceTargets(Pose& pose, const FlowLimb& arm, const IKSettings& settings, const Placement& handFollows,
                  const Placement& chest, float share) {
  const Placement hand = Constrained(settings.effectorConstraintSettings, handFollows,
                                     {settings.effectorPosition, settings.effectorRotation});
  const Vec3 hint = Constrained(settings.hintConstraintSettings, chest, {settings.hintPosition}).position;
  pose.SetPlace(arm.effector, Lerp(pose.PlaceOf(arm.effector), hand, share));
  pose.SetPosition(arm.hint, Lerp(pose.PlaceOf(arm.hint).position, hint, share));
}

}  // namespace

void PosePlayerLayer::OnInitialize(Pose& pose, const FlowRigStreamData&) {
  _gestureValue = pose.FindValue("Gesture");
  _atGripValue = pose.FindValue("AtGrip");
}

void PosePlayerLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  if (!IsPlayed || !_currentPose || !rig.HasArms()) return;
  // A gesture of 0.25 leaves 0.75 for the held pose; at 1 or more the clip's arms stay as they
  // are.
  const float share = Clamp01(1 - pose.Value(_gestureValue));
  TurnBones(pose, rig, share);

  const RuntimePoseData& held = _currentPose->pose;
  const Placement chest = rig.GetBoneOrientation(pose, SceletonBoneID::Ribcage);
  const Placement ownWeapon = pose.PlaceOf(rig.rightArm.effector), ownLeft = pose.PlaceOf(rig.leftArm.effector);
  PlaceTargets(pose, rig.rightArm, held.rightIKSettings, chest, chest, share);
  const Placement weapon = pose.PlaceOf(rig.rightArm.effector);
  // Carries the left target along with the weapon before it is blended, so that a partial share
  // starts from the clip's grip and not from where the weapon was.
  pose.SetPlace(rig.leftArm.effector, weapon * ownWeapon.Inverse() * ownLeft);
  PlaceTargets(pose, rig.leftArm, held.leftIKSettings, weapon, chest, share);

  const bool isLeftHandOnWeapon = held.leftIKSettings.effectorConstraintSettings.UseConstrainSettings;
  // Uses the same share as the arms: going from 0 towards 1 at 0.75 gives 0.75.
  pose.SetValue(_atGripValue, Lerp(pose.Value(_atGripValue), isLeftHandOnWeapon ? 1.0f : 0.0f, share));
}

void PosePlayerLayer::TurnBones(Pose& pose, const FlowRigStreamData& rig, float share) const {
  using namespace FlowSceletonUtility;
  const auto turn = [&](SceletonBoneID id, const Quat& rotation) {
    if (const int bone = rig.Bone(id); bone >= 0) pose[bone].rotation = Lerp(pose[bone].rotation, rotation, share);
  };
  const PoseData& source = *_currentPose;
  const RuntimePoseData& held = source.pose;
  // The finger arrays are flat: an entry's index is finger * kPhalanxCount + phalanx. A hand
  // without data keeps its fingers.
  for (int i = 0; i < kFingerCount * kPhalanxCount; ++i) {
    const int finger = i / kPhalanxCount, phalanx = i % kPhalanxCount;
    if (source.useLeftHandFingers && held.leftHandFingersData) {
      turn(GetLeftFingerIDByIndices(finger, phalanx), (*held.leftHandFingersData)[i]);
    }
    if (source.useRightHandFingers && held.rightHandFingersData) {
      turn(GetRightFingerIDByIndices(finger, phalanx), (*held.rightHandFingersData)[i]);
    }
  }
  if (!IsUsingSpineRotations || !source.useSpineRotations || !held.spineRotations) return;
  for (int i = 0; i < kSpineCount; ++i) turn(GetSpineIDByIndex(i), (*held.spineRotations)[i]);
}

ENGINE_DESCRIBE(PosePlayerLayer) {
  using Self = PosePlayerLayer;
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&Self::IsPlayed, &Self::IsUsingSpineRotations, &Self::_currentPose>();
}
