/*
 * Applies the current kick of the RecoilAnimation in two parts. The right hand's target takes all
 * of it, optionally with the left hand's; then the trunk bones take a weaker share of its
 * rotation. Nothing is kept between frames here, so the kick ends when the animation's outputs
 * return to zero.
 */
#include "game/animation/flow/layers/RecoilLayer.h"

using namespace engine;

namespace {

constexpr float kTrunkRecoilFraction = 0.4f;
// The order does not matter: each bone's local rotation is changed without reading another bone.
constexpr std::pair<SceletonBoneID, Vec3 RecoilData::*> kRecoilBones[] = {
    {SceletonBoneID::Neck, &RecoilData::neckAxisWeight},
    {SceletonBoneID::Ribcage, &RecoilData::ribcageAxisWeight},
    {SceletonBoneID::RightCollarbone, &RecoilData::rightCollarboneAxisWeight},
    {SceletonBoneID::Spine1, &RecoilData::spine1AxisWeight},
    {SceletonBoneID::Spine2, &RecoilData::spine2AxisWeight},
    {SceletonBoneID::Head, &RecoilData::headAxisWeight},
    {SceletonBoneID::Hips, &RecoilData::hipsAxisWeight}};

void MoveHandsByRecoil(Pose& pose, const FlowRigStreamData& rig, const Placement& kick, bool carriesLeftHand) {
  const Placement before = pose.PlaceOf(rig.rightArm.effector);
  // The kick's offset is along the view axes, but its rotation turns the hand about its own
  // position.
  const Placement after{before.position + rig.Look(pose).rotation * kick.position, kick.rotation * before.rotation};
  pose.SetPlace(rig.rightArm.effector, after);
  if (carriesLeftHand)
    pose.SetPlace(rig.leftArm.effector, after * before.Inverse() * pose.PlaceOf(rig.leftArm.effector));
}

// Rotates `rotation` by `turn`. `weights` has the fraction of `turn` for each axis. It may be outside 0 to 1: a
// negative weight makes the head nod against the recoil.
Quat RotateByAxisWeights(const Quat& rotation, const Quat& turn, const Vec3& weights) {
  // On each axis the shorter way counts: from 350 to 10 is 20, so a weight of 0.5 adds 10.
  const Vec3 from = rotation.EulerAngles(), to = (turn * rotation).EulerAngles();
  return Quat::Euler(from +
                     Vec3{DeltaAngle(from.x, to.x), DeltaAngle(from.y, to.y), DeltaAngle(from.z, to.z)} * weights);
}

}  // namespace

void RecoilLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  const RecoilData* const data = _recoilAnimation ? _recoilAnimation->Data() : nullptr;
  if (!data) return;
  const Vec3& degrees = _recoilAnimation->OutRot();
  const Placement kick{_recoilAnimation->OutLoc(), Quat::Euler(degrees)};
  if (rig.HasArms()) MoveHandsByRecoil(pose, rig, kick, data->enableLeftHandConstraint);
  // Below 0.001 degrees the trunk is left alone. The hands have already moved by then, since a
  // kick may be a pure shift.
  if (degrees.SqrLength() < 1e-6f) return;

  const Quat turn = Slerp(Quat(), kick.rotation, kTrunkRecoilFraction);
  for (const auto& [id, weights] : kRecoilBones) {
    const int bone = rig.Bone(id);
    if (bone >= 0 && data->*weights != Vec3())
      pose[bone].rotation = RotateByAxisWeights(pose[bone].rotation, turn, data->*weights);
  }
}

ENGINE_DESCRIBE(RecoilLayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&RecoilLayer::_recoilAnimation>();
}
