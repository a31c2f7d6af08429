/*
 * Adds the state machine's current pose to the arm targets that the clips have already put into
 * the pose. UpdateLayerQueued advances the machine and notes whether its pose applies; Process
 * then blends away the last cut and moves effectors, hints and collarbones. Both share `_shown`,
 * the pose last applied, which OnCut takes as the start of a new blend.
 */
#include "game/animation/flow/poses/PoseStateMachineLayer.h"

#include "engine/base/Time.h"
#include "game/animation/pose/PoseDataUtil.h"

using namespace engine;

namespace {

constexpr float kPoseCutSeconds = 0.15f;

void ShiftHint(Pose& pose, const FlowLimb& arm, const Quat& weapon, const Vec3& shift) {
  if (shift != Vec3()) pose.SetPosition(arm.hint, pose.PlaceOf(arm.hint).position + weapon * shift);
}

}  // namespace

// Restarts the state machine, because a fighter who respawns must not continue the reload from before.
void PoseStateMachineLayer::OnInitialize(Pose&, const FlowRigStreamData&) {
  _shown = {};
  Initialize();
}

void PoseStateMachineLayer::UpdateLayerQueued() {
  const bool isApplied = UpdateStateMachine(Time::Delta());
  // The exchange stores the new value and yields the old one, so switching on and switching off
  // each start a blend, but an unchanged state does not.
  if (std::exchange(_isApplied, isApplied) != isApplied) OnCut();
}

void PoseStateMachineLayer::OnCut() {
  // `_shown` may itself be half blended. Starting from it lets a cut during a blend go on without
  // a jump.
  _beforeCut = _shown;
  _cutBlendRemaining = 1;
}

void PoseStateMachineLayer::Process(Pose& pose, FlowRigStreamData& rig, float deltaSeconds) {
  // After the machine stops applying, the layer keeps running until the blend back to the neutral
  // pose is over.
  if (!rig.HasArms() || (!_isApplied && _cutBlendRemaining <= 0)) return;
  _cutBlendRemaining = std::max(_cutBlendRemaining - deltaSeconds / kPoseCutSeconds, 0.0f);
  _shown = _isApplied ? static_cast<const StreamPoseData&>(mainData()) : StreamPoseData();
  // `_beforeCut` is the `to` operand, so the factor is the old pose's share. Halfway through the
  // 0.15 s, 0.5 remains and the old pose counts 0.25.
  if (_cutBlendRemaining > 0) _shown = PoseDataUtil::Blend(_shown, _beforeCut, _cutBlendRemaining * _cutBlendRemaining);

  const IKSettings &right = _shown.rightIKSettings, &left = _shown.leftIKSettings;
  const Placement before = pose.PlaceOf(rig.rightArm.effector);
  const Placement weapon = before * Placement{right.effectorPosition, right.effectorRotation};
  // The left hand's place relative to the right one, taken before either moves. Applied to the
  // moved weapon below, it keeps the left hand's hold when its own offset is neutral.
  const Placement onWeapon = before.Inverse() * pose.PlaceOf(rig.leftArm.effector);
  pose.SetPlace(rig.rightArm.effector, weapon);
  pose.SetPlace(rig.leftArm.effector, weapon * Placement{onWeapon.position + left.effectorPosition,
                                                         onWeapon.rotation * left.effectorRotation});
  // The hints use the rotation from before the right hand's offset, so turning the weapon does not
  // change the direction in which the elbows shift.
  ShiftHint(pose, rig.rightArm, before.rotation, right.hintPosition);
  ShiftHint(pose, rig.leftArm, before.rotation, left.hintPosition);
  rig.AddBoneLocalRotation(pose, SceletonBoneID::RightCollarbone, _shown.rightCollarboneRotation);
  rig.AddBoneLocalRotation(pose, SceletonBoneID::LeftCollarbone, _shown.leftCollarboneRotation);
}

ENGINE_DESCRIBE(PoseStateMachineLayer) {
  using Self = PoseStateMachineLayer;
  is.Base<BaseAnimationFlowLayer>();
  // These members are inherited, so `&Self::_controller` has the type of a pointer into the base
  // that declares it. The cast turns it into a pointer into this class.
  is.Field("controller", static_cast<Ref<PoseStateMachineController> Self::*>(&Self::_controller));
  is.Field("invokeEventsObject", static_cast<Ref<Component> Self::*>(&Self::_invokeEventsObject));
}
