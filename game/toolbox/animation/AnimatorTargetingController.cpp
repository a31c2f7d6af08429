/*
 * Corrects poses after the clips have been applied. The main controller records both hands and
 * elbows, lets the retargeting change the bones, offers the recorded places to the handlers of
 * onProccessIK, and then bends the arms towards the result. The other two components solve a
 * single arm again and attach an object to another one found by path.
 */
#include "game/toolbox/animation/AnimatorTargetingController.h"

using namespace engine;

namespace {

void AimAt(const InverseKinematics& arm, const IKFlowData& state) {
  // The values are relative to the root of IKController, so target and elbow need a parent with
  // the same frame.
  arm.target->SetLocalPosition(state.effectorPosition);
  arm.target->SetLocalRotation(state.effectorRotation);
  arm.elbow->SetLocalPosition(state.hintPosition);
}

}  // namespace

IKFlowData AnimatorTargetingController::StateOf(const InverseKinematics& arm) const {
  return {IKController->GetLocalPositionForHandler(arm.hand->Position()),
          IKController->GetLocalRotationForHandler(arm.hand->Rotation()),
          IKController->GetLocalPositionForHandler(arm.forearm->Position())};
}

void AnimatorTargetingController::OnLateFrame() {
  if (!IKController) return;
  // Must come before the retargeting, which moves the bones and would hide where the clips had put
  // the hands.
  IKContrtollerStatePair arms{StateOf(*IKController->leftIK), StateOf(*IKController->rightIK)};
  if (IsRetargetEnabled && retargetingEvaluator) {
    retargetingEvaluator->RetargetAnimation();
    onRetargetBonesDone();
  }
  if (!IsProcessIK) return;
  onProccessIK(arms);
  AimAt(*IKController->leftIK, arms.leftIKState);
  AimAt(*IKController->rightIK, arms.rightIKState);
  IKController->RecalculateIK();
}

void WeaponIKPoseController::OnLateFrame() {
  if (RightIK) RightIK->RecalculateIK();
}

void ConstraintTargetWrap::Extract() {
  SceneObject* const source = rootBind ? rootBind->Find(rootRelatedTranformPath) : nullptr;
  // If no constraint was stored before, extractedContraint searches again on its next call.
  if (!source) return;
  _extractedContraint = GetComponent<ParentConstraint>();
  if (!_extractedContraint) _extractedContraint = &Owner().AddComponent<ParentConstraint>();
  _extractedContraint->AddSource(*source);
}

ParentConstraint* ConstraintTargetWrap::extractedContraint() {
  if (!_extractedContraint) Extract();
  return _extractedContraint.Get();
}

ENGINE_DESCRIBE(AnimatorTargetingController) {
  using Self = AnimatorTargetingController;
  is.Fields<&Self::IKController, &Self::retargetingEvaluator, &Self::IsRetargetEnabled, &Self::IsProcessIK>();
}
ENGINE_DESCRIBE(WeaponIKPoseController) {
  is.Fields<&WeaponIKPoseController::RightIK>();
}
ENGINE_DESCRIBE(ConstraintTargetWrap) {
  is.Fields<&ConstraintTargetWrap::rootRelatedTranformPath, &ConstraintTargetWrap::rootBind>();
}
