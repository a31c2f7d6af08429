/*
 * Reads an animated skeleton back into the pose format: targets for both arms from the rig's grips
 * and elbow hints, plus the rotations of collarbones, fingers and spine. Item transforms and
 * constraints keep their neutral defaults.
 */
#include "game/animation/flow/poses/PoseSnapshot.h"

#include "engine/base/Log.h"

using namespace engine;

namespace {

IKSettings StreamSnapshotIK(const Pose& pose, const FlowLimb& arm) {
  const Placement fist = pose.PlaceOf(arm.grip);
  return {.effectorPosition = fist.position,
          .hintPosition = arm.CurrentHintPosition(pose),
          .effectorRotation = fist.rotation};
}

}  // namespace

RuntimePoseData PoseDataUtil::StreamSnapshot(const Pose& pose, const FlowRigStreamData& rig) {
  using namespace FlowSceletonUtility;
  RuntimePoseData seen;
  if (!rig.HasArms()) {
    Log::Error("[PoseDataUtil.StreamSnapshot] The rig lacks an arm");
    return seen;
  }
  // A bone that the rig lacks has a negative index, which must not reach `pose[]`; the identity
  // rotation takes its place.
  const auto turnOf = [&](SceletonBoneID id) { return rig.Bone(id) >= 0 ? pose[rig.Bone(id)].rotation : Quat(); };
  seen.leftIKSettings = StreamSnapshotIK(pose, rig.leftArm);
  seen.rightIKSettings = StreamSnapshotIK(pose, rig.rightArm);
  seen.leftCollarboneRotation = turnOf(SceletonBoneID::LeftCollarbone);
  seen.rightCollarboneRotation = turnOf(SceletonBoneID::RightCollarbone);
  FingerRotations &left = seen.leftHandFingersData.emplace(), &right = seen.rightHandFingersData.emplace();
  // One index covers both hands' flat lists: with 3 phalanges per finger, i = 7 is finger 2,
  // phalanx 1.
  for (int i = 0; i < kFingerCount * kPhalanxCount; ++i) {
    left[i] = turnOf(GetLeftFingerIDByIndices(i / kPhalanxCount, i % kPhalanxCount));
    right[i] = turnOf(GetRightFingerIDByIndices(i / kPhalanxCount, i % kPhalanxCount));
  }
  SpineRotations& spine = seen.spineRotations.emplace();
  for (int i = 0; i < kSpineCount; ++i) spine[i] = turnOf(GetSpineIDByIndex(i));
  return seen;
}
