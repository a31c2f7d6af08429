/*
 * Reads a model's present state back into pose data, the reverse of what PoseEvaluator does with a
 * pose. Snapshot measures the bones themselves, while CreatePose starts from a snapshot and
 * replaces the arm settings with the places of the targets. Missing fingers, spine or items give
 * empty or default values in a snapshot, but without two complete arms no pose is read.
 */
#include "game/toolbox/animation/PoseRig.h"

#include <algorithm>

#include "game/animation/pose/PoseDataUtil.h"

using namespace engine;

namespace {

PositionAndRotationData SnapshotTransform(const SceneObject* object) {
  return object ? PositionAndRotationData{object->LocalPosition(), object->LocalRotation()} : PositionAndRotationData();
}

// The forearm's position serves as the elbow hint, since the forearm begins at that joint. The
// values are relative to MainIKRoot, or in world space if it is null.
IKSettings SnapshotIK(const InverseKinematicsController& root, const InverseKinematics& arm) {
  return {root.GetLocalPositionForHandler(arm.hand->Position()),
          root.GetLocalPositionForHandler(arm.forearm->Position()),
          root.GetLocalRotationForHandler(arm.hand->Rotation()),
          {Quat::Euler(arm.uppperArm_OffsetRotation), Quat::Euler(arm.forearm_OffsetRotation),
           Quat::Euler(arm.hand_OffsetRotation)}};
}

std::optional<FingerRotations> SnapshotFingers(const PalmController* palm) {
  // All or nothing: one finger too many, or one finger with a different number of joints, gives no
  // rotations. PoseEvaluator then leaves that hand's fingers as they are.
  if (!palm || palm->digits.size() != kFingerCount) return {};
  FingerRotations rotations;
  auto next = rotations.begin();
  for (const PhalanxChain& digit : palm->digits) {
    if (digit.phalanaxTransforms.size() != kPhalanxCount) return {};
    for (const auto& joint : digit.phalanaxTransforms) *next++ = SnapshotTransform(joint.Get()).rotation;
  }
  return rotations;
}

}  // namespace

// Once this holds, the callers use both solvers and their objects without further null checks.
bool PoseRig::HasArms() const {
  const auto isWhole = [](const Ref<InverseKinematics>& arm) { return arm && arm->IsCanBeCalculated(); };
  return IKController && isWhole(IKController->leftIK) && isWhole(IKController->rightIK);
}

RuntimePoseData PoseRig::Snapshot() const {
  if (!HasArms()) return {};
  const InverseKinematics &left = *IKController->leftIK, &right = *IKController->rightIK;
  RuntimePoseData pose{{SnapshotTransform(rightItem.Get()),
                        SnapshotTransform(leftItem.Get()),
                        {},
                        SnapshotIK(*IKController, left),
                        SnapshotIK(*IKController, right),
                        left.Owner().LocalRotation(),
                        right.Owner().LocalRotation()},
                       SnapshotFingers(LeftPalmController.Get()),
                       SnapshotFingers(RightPalmController.Get())};
  // With a different number of bones, spineRotations stays empty, and PoseEvaluator does not turn
  // the spine for such a pose.
  if (spineController && spineController->spines.size() == kSpineCount) {
    std::ranges::transform(spineController->spines, pose.spineRotations.emplace().begin(),
                           [](const Ref<SceneObject>& bone) { return SnapshotTransform(bone.Get()).rotation; });
  }
  return pose;
}

std::unique_ptr<PoseData> PoseRig::CreatePose() const {
  if (!HasArms() || !LeftPalmController || !RightPalmController) return nullptr;
  auto made = std::make_unique<PoseData>();
  made->pose = Snapshot();
  // Stores local values, because PoseEvaluator's SetTargets writes these settings back as local
  // positions and rotations.
  for (const auto& [settings, arm] : {std::pair{&made->pose.leftIKSettings, IKController->leftIK.Get()},
                                      {&made->pose.rightIKSettings, IKController->rightIK.Get()}}) {
    settings->effectorPosition = arm->target->LocalPosition();
    settings->effectorRotation = arm->target->LocalRotation();
    settings->hintPosition = arm->elbow->LocalPosition();
  }
  return made;
}

PositionAndRotationData PoseRig::GetPositionAndRotationByModificatorID(ModificationItemID id) const {
  if (!HasArms()) return {};
  const InverseKinematics &left = *IKController->leftIK, &right = *IKController->rightIK;
  // The order must match the first six values of ModificationItemID, which the spine bones follow.
  // Id 7, for example, gives an inSpine of 1, the second bone in the list.
  const SceneObject* const ofArms[] = {&left.Owner(),      &right.Owner(),   left.target.Get(),
                                       right.target.Get(), left.elbow.Get(), right.elbow.Get()};
  // For ids below 6, inSpine wraps around to a huge number, but those ids return before it is
  // used.
  const auto index = static_cast<size_t>(id), inSpine = index - std::size(ofArms);
  if (index < std::size(ofArms)) return SnapshotTransform(ofArms[index]);
  // The rig may have fewer bones than kSpineCount, so both limits are checked. An id beyond them
  // gives the default transform.
  const bool isThere = inSpine < kSpineCount && spineController && inSpine < spineController->spines.size();
  return SnapshotTransform(isThere ? spineController->spines[inSpine].Get() : nullptr);
}

PositionAndRotationData PoseRig::GetControlOffsetHandleByID(ModificationItemID id, const RuntimePoseData& pose) const {
  return PoseDataUtil::CalculateTransformOffset(GetPositionAndRotationByModificatorID(id),
                                                PoseDataUtil::GetPositionAndRotationByModificatorID(id, pose));
}

ENGINE_DESCRIBE(PoseRig) {
  is.Fields<&PoseRig::IKController, &PoseRig::LeftPalmController, &PoseRig::RightPalmController,
            &PoseRig::spineController, &PoseRig::rightItem, &PoseRig::leftItem>();
}
