/*
 * Moves the limb targets by optional offsets and then bends each limb to its target. Process must
 * apply the arms' offsets first, because Solve reads the targets from the pose. For each limb,
 * Solve may shift the upper joint, lets the limb reach, adds twists to both long bones, and
 * finally decides which rotation the hand or foot keeps.
 */
#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/rig/WeaponAnchors.h"

using namespace engine;

namespace {

void ApplyOffsets(Pose& pose, const FlowRigStreamData& rig, const FlowLimb& arm, SceletonBoneID collarbone) {
  // Look and effector are read before the collarbone turns, so that its rotation can't influence
  // them.
  const Quat look = rig.Look(pose).rotation;
  const Placement effector = pose.PlaceOf(arm.effector);
  rig.AddBoneLocalRotation(pose, collarbone, arm.offsets.collarbone.Normalized());
  // The position offset is relative to the look direction, the rotation offset to the effector
  // itself.
  pose.SetPlace(arm.effector, {effector.position + look * arm.offsets.effector.position,
                               effector.rotation * arm.offsets.effector.rotation.Normalized()});
  pose.SetPosition(arm.hint, pose.PlaceOf(arm.hint).position + look * arm.offsets.hint);
}

// Rotates a bone in its local space, but keeps the rotation of the next bone.
void TwistBone(Pose& pose, int bone, int next, const Vec3& offset, const Vec3& crunch, float weight) {
  if (offset == Vec3() && crunch == Vec3()) return;
  // The next bone would otherwise turn along with this one and lose the rotation that the solver
  // gave it.
  const Quat kept = pose.PlaceOf(next).rotation;
  pose[bone].rotation = pose[bone].rotation * Slerp(Quat(), Quat::Euler(offset) * Quat::Euler(crunch), weight);
  pose.SetRotation(next, kept);
}

}  // namespace

void IKLayer::OnInitialize(Pose& pose, const FlowRigStreamData& rig) {
  for (const auto& [limb, settings] : {std::pair{&rig.rightArm, &rightArmIKSettings},
                                       {&rig.leftArm, &leftArmIKSettings},
                                       {&rig.rightLeg, &rightLegIKSettings},
                                       {&rig.leftLeg, &leftLegIKSettings}}) {
    // Only a limb with `give` has its upper joint moved, so only then is the position driven too.
    // This is decided once, at initialisation.
    if (limb->IsWhole() && settings->give > 0) pose.Drive(limb->upper, AnimatedProperty::Position);
  }
}

void IKLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  if (useOffsets && enableProccessGlobalOffsetsInternal && rig.HasArms()) {
    ApplyOffsets(pose, rig, rig.rightArm, SceletonBoneID::RightCollarbone);
    ApplyOffsets(pose, rig, rig.leftArm, SceletonBoneID::LeftCollarbone);
  }
  Solve(pose, rig.rightArm, rightArmIKSettings);
  Solve(pose, rig.leftArm, leftArmIKSettings);
  Solve(pose, rig.rightLeg, rightLegIKSettings);
  Solve(pose, rig.leftLeg, leftLegIKSettings);
}

void IKLayer::Solve(Pose& pose, const FlowLimb& limb, const InverseKinematicsSettings& settings) const {
  // A limb weight of 0.8 and a layer weight of 0.5 give 0.4. At 0 the limb is left untouched,
  // twists included.
  const float share = Clamp01(settings.weight * weight);
  if (share <= 0 || !limb.IsWhole()) return;
  // A copy, so the hand's rotation offset below doesn't alter the effector in the pose.
  Placement target = pose.PlaceOf(limb.effector);
  if (settings.handRotationOffset != Vec3())
    target.rotation = target.rotation * Quat::Euler(settings.handRotationOffset);
  // Comes before the reach, which starts from the shifted joint. A `give` of 0.05 with a share of
  // 0.4 allows 0.02 metres.
  if (settings.give > 0) ExtendShoulder(pose, limb, target, settings.give * share);

  const Quat ownHand = pose[limb.end].rotation;
  // The hint is passed as a direction from the upper joint, not as a point.
  limb.Reach(pose, target, pose.PlaceOf(limb.hint).position - pose.PlaceOf(limb.upper).position, share);
  const Vec3& axis = settings.crunchAngleAxis;
  // The upper bone goes first and preserves the lower one's rotation; the next call does the same
  // for the hand. With the default axis, a crunch of 20 becomes the Euler angles (0, 20, 0).
  TwistBone(pose, limb.upper, limb.lower, settings.upperArmRotationOffset, axis * limb.offsets.upperCrunch, share);
  TwistBone(pose, limb.lower, limb.end, settings.lowerArmRotationOffset, axis * limb.offsets.lowerCrunch, share);
  // Restores the local rotation from before the reach, so the hand follows the forearm instead of
  // the target.
  if (!settings.handMatchesEffectorRotation) pose[limb.end].rotation = ownHand;
}

ENGINE_DESCRIBE(InverseKinematicsSettings) {
  using Self = InverseKinematicsSettings;
  is.Fields<&Self::weight, &Self::upperArmRotationOffset, &Self::lowerArmRotationOffset, &Self::handRotationOffset,
            &Self::crunchAngleAxis, &Self::handMatchesEffectorRotation, &Self::give>();
}

ENGINE_DESCRIBE(IKLayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&IKLayer::useOffsets, &IKLayer::rightArmIKSettings, &IKLayer::leftArmIKSettings,
            &IKLayer::rightLegIKSettings, &IKLayer::leftLegIKSettings>();
}
