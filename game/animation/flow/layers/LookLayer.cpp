/*
 * Turns the trunk towards the look rotor and makes the targets of hands and elbows match. Process
 * derives a Pitch from the rotor: the offsets for looking up or down, and how far they apply.
 * SolveSpine bends the bones first, since the steps after it need the neck's new position. Without
 * optics, SolveEffectors swings the targets around the neck; with optics, SolveOptics moves them
 * as one rigid group, and the item's offsets are not used.
 */
#include "game/animation/flow/layers/LookLayer.h"

using namespace engine;

namespace {

// Pairs a bone with its member in the layer's constraints and in the pitch's AimState, so that one
// loop serves the whole spine.
struct SpineRow {
  SceletonBoneID bone;
  ConstraintSetting SpineRotationConstraintSetting::*constraint;
  SpineSetting AimState::*setting;
};
// Listed from the lowest bone up, because each bone also moves the bones above it.
constexpr SpineRow kSpineRows[] = {
    {SceletonBoneID::Spine1, &SpineRotationConstraintSetting::Spine1, &AimState::spine1Settings},
    {SceletonBoneID::Spine2, &SpineRotationConstraintSetting::Spine2, &AimState::spine2Settings},
    {SceletonBoneID::Ribcage, &SpineRotationConstraintSetting::Ribcage, &AimState::ribcageSettings},
    {SceletonBoneID::Neck, &SpineRotationConstraintSetting::Neck, &AimState::neckSettings},
    {SceletonBoneID::Head, &SpineRotationConstraintSetting::Head, &AimState::headSettings}};

// Used with optics and when there is no `_animationData`. Pitch holds only a reference to a state,
// so this object must outlive it.
const AimingData kWithoutOffsets;

// A set bit gives weight 1, and the axis follows the view; a clear bit gives 0, and the axis keeps
// the bone's own rotation.
AxisWeight AxesOf(const ConstraintSetting& setting) {
  const auto has = [&](int axis) { return setting.LockAxis & axis ? 1.0f : 0.0f; };
  return {has(ConstraintSetting::kX), has(ConstraintSetting::kY), has(ConstraintSetting::kZ)};
}

}  // namespace

Quat LookLayer::Pitch::Of(const Quat& offset) const {
  return offset == Quat() ? offset : Slerp(Quat(), offset.Normalized(), share);
}

void LookLayer::SetBendAnimationOffsetData(AnimationData* data) {
  if (data) _animationData = data;
}

void LookLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  if (weight <= 0 || rig.lookRotor < 0) return;
  if (_isOptic) {
    SolveSpine(pose, rig, {kWithoutOffsets.downState, 0});
    rig.MoveLookRotorToNeck(pose);
    return SolveOptics(pose, rig);
  }
  const AnimationData* const data = _animationData.Get();
  const bool isAim = _isAim || (data && data->isForceAimState);
  const AimingData& settings = !data ? kWithoutOffsets : isAim ? data->aimDataSettings : data->idleDataSettings;
  // DeltaAngle makes the angle signed, and 90 degrees count as a full share. 45 gives half of
  // `downState`; 330 counts as -30 and gives a third of `upState`.
  const float pitchShare = DeltaAngle(0, pose[rig.lookRotor].rotation.EulerAngles().x) / 90;
  const Pitch pitch{pitchShare >= 0 ? settings.downState : settings.upState, std::fabs(pitchShare)};
  SolveSpine(pose, rig, pitch);
  if (rig.HasArms()) SolveEffectors(pose, rig, settings, pitch, isAim);
}

void LookLayer::SolveSpine(Pose& pose, const FlowRigStreamData& rig, const Pitch& pitch) const {
  const Quat look = rig.Look(pose).rotation;
  for (const SpineRow& row : kSpineRows) {
    const int bone = rig.Bone(row.bone);
    if (bone < 0) continue;
    const ConstraintSetting& constraint = spineConstraintSettings.*row.constraint;
    const SpineSetting& setting = pitch.state.*row.setting;
    // The parent is read anew for each bone, because the previous rows may have turned it.
    const Quat parent = pose.PlaceOf(pose.Parent(bone)).rotation, own = parent * pose[bone].rotation;
    const float share = constraint.Weight * (setting.useWeightMultiplier ? setting.weightMultiplier : 1);
    const Quat turned = Slerp(own, AxesOf(constraint).Blend(own, look * parent), share);
    // Goes back to the parent's space. The offset is added after blending, so `share` does not
    // reduce it: a constraint weight of 0 still lets it through.
    pose[bone].rotation = (parent.Inverse() * turned * pitch.Of(setting.rotationOffset)).Normalized();
  }
}

void LookLayer::SolveEffectors(Pose& pose, FlowRigStreamData& rig, const AimingData& settings, const Pitch& pitch,
                               bool isAim) const {
  const AimState& state = pitch.state;
  // The targets of hands and elbows were calculated for an upright trunk. The trunk is bent now, so move the targets
  // with the neck.
  const Vec3 pivot = rig.Look(pose).position;
  rig.MoveLookRotorToNeck(pose);
  const Placement look = rig.Look(pose);
  const auto swung = [&](const Vec3& position) { return look.position + look.rotation * (position - pivot); };
  const auto shift = [&](const Vec3& offset) { return look.rotation * offset * pitch.share; };

  const IKTransformConstraintSetting &rightWeights = rightIKConstraintSettings, &leftWeights = leftIKConstraintSettings;
  Placement right = pose.PlaceOf(rig.rightArm.effector), left = pose.PlaceOf(rig.leftArm.effector);
  // Must be taken before `right` changes, because the left hand is later put back at the same
  // place on the weapon.
  const Placement leftOnWeapon = right.Inverse() * left;
  // The offset is added outside the blend, so the axis weights do not scale it. For the left elbow
  // it is inside, and they do.
  right.position =
      rightWeights.effectorPosition.Blend(right.position, swung(right.position)) + shift(state.rightArmEffectorOffset);
  if (isAim) {
    const Vec3 hint = pose.PlaceOf(rig.rightArm.hint).position;
    pose.SetPosition(rig.rightArm.hint,
                     rightWeights.hintPosition.Blend(hint, swung(hint)) + shift(state.rightArmHintOffset));
    right.rotation = rightWeights.effectorRotation.Blend(right.rotation, look.rotation * right.rotation);
  }

  left.position = leftWeights.effectorPosition.Blend(left.position, (right * leftOnWeapon).position);
  if (isAim && settings.enableLeftEffectorConstraint) {
    const Vec3 hint = pose.PlaceOf(rig.leftArm.hint).position;
    pose.SetPosition(rig.leftArm.hint,
                     leftWeights.hintPosition.Blend(hint, swung(hint) + shift(state.leftArmHintOffset)));
    left.rotation = leftWeights.effectorRotation.Blend(left.rotation, look.rotation * left.rotation);
  }
  if (isAim) {
    left = {left.position + state.leftHandPositionOffset * pitch.share,
            left.rotation * pitch.Of(state.leftHandRotationOffset)};
  }
  pose.SetPlace(rig.rightArm.effector, right);
  pose.SetPlace(rig.leftArm.effector, left);

  rig.leftArm.offsets.upperCrunch += LerpAngle(0, state.leftUpperArmCrunchAngle, pitch.share);
  rig.leftArm.offsets.lowerCrunch += LerpAngle(0, state.leftLowerArmCrunchAngle, pitch.share);
  rig.AddBoneLocalRotation(pose, SceletonBoneID::LeftCollarbone, pitch.Of(state.leftCollarboneRotationOffset));
  rig.AddBoneLocalRotation(pose, SceletonBoneID::RightCollarbone, pitch.Of(state.rightCollarboneRotationOffset));
}

// Moves the weapon, the hands and the elbows together, until the optics are in front of the eye.
void LookLayer::SolveOptics(Pose& pose, const FlowRigStreamData& rig) const {
  if (rig.opticsHandle < 0 || rig.opticsTarget < 0 || !rig.HasArms()) return;
  const Placement opticsInFist = pose.PlaceOf(rig.rightArm.grip).Inverse() * pose.PlaceOf(rig.opticsHandle);
  // Where the optics will be once the hand has reached its target, not where the bones hold them
  // now.
  const Placement now = pose.PlaceOf(rig.rightArm.effector) * opticsInFist;
  const Placement from = rig.firstLookModelEffector >= 0 ? pose.PlaceOf(rig.firstLookModelEffector) : now;
  // `move` takes `now` to the wanted place, at progress 1 exactly onto `opticsTarget`. One
  // transform for all four targets keeps the hands' places on the weapon unchanged.
  const Placement move = Lerp(from, pose.PlaceOf(rig.opticsTarget), _opticsTargetingProgress) * now.Inverse();
  for (const int target : {rig.rightArm.effector, rig.rightArm.hint, rig.leftArm.effector, rig.leftArm.hint}) {
    pose.SetPlace(target, move * pose.PlaceOf(target));
  }
}

ENGINE_DESCRIBE(SpineRotationConstraintSetting) {
  using Self = SpineRotationConstraintSetting;
  is.Fields<&Self::Head, &Self::Neck, &Self::Ribcage, &Self::Spine2, &Self::Spine1>();
}

ENGINE_DESCRIBE(IKTransformConstraintSetting) {
  using Self = IKTransformConstraintSetting;
  is.Fields<&Self::effectorPosition, &Self::effectorRotation, &Self::hintPosition>();
}

ENGINE_DESCRIBE(LookLayer) {
  using Self = LookLayer;
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&Self::spineConstraintSettings, &Self::rightIKConstraintSettings, &Self::leftIKConstraintSettings,
            &Self::opticsModelTargetingCurve, &Self::_animationData, &Self::_isAim>();
}
