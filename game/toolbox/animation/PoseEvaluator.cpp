/*
 * Turns the state machine's output into positions and rotations of a model's objects, once per
 * late frame. BaseStateMachineEvaluator advances the machine and hands the pose to
 * OnLayersUpdated, which stores it in `_basePoseData`, sets the arms' targets, turns fingers and
 * spine, solves the arms and finally places the held item. The solver works from the targets, so
 * these must be set first.
 */
#include "game/toolbox/animation/PoseEvaluator.h"

#include "engine/base/Time.h"
#include "game/animation/pose/PoseDataUtil.h"
#include "game/animation/rig/ConstraintBind.h"

using namespace engine;

namespace {

void SetLocal(SceneObject& object, const PositionAndRotationData& place) {
  object.SetLocalPosition(place.position);
  object.SetLocalRotation(place.rotation);
}

void SetTargets(const InverseKinematics& arm, const IKSettings& settings, const Quat& collarbone) {
  arm.Owner().SetLocalRotation(collarbone);
  arm.elbow->SetLocalPosition(settings.hintPosition);
  SetLocal(*arm.target, {settings.effectorPosition, settings.effectorRotation});
}

}  // namespace

void BaseStateMachineEvaluator::OnLateFrame() {
  // Layer(0) is checked after the update has run. PlaceItem relies on this and uses the layer
  // without another check.
  if (UpdateStateMachine(Time::Delta()) && Layer(0)) OnLayersUpdated(mainData(), Layer(0)->additiveData());
}

void PoseEvaluator::OnLayersUpdated(const RuntimePoseData& data, const PoseData* additiveData) {
  // Snapshot reads the model before this pose is applied to it, so the offset compares the
  // additive pose with what the objects hold at that moment.
  _basePoseData =
      additiveData ? data + PoseDataUtil::CalculateInitialOffsetData(rig.Snapshot(), additiveData->pose) : data;
  if (!IsEvaluateData || !rig.HasArms()) return;

  const InverseKinematics &left = *rig.IKController->leftIK, &right = *rig.IKController->rightIK;
  SetTargets(right, _basePoseData.rightIKSettings, _basePoseData.rightCollarboneRotation);
  SetTargets(left, _basePoseData.leftIKSettings, _basePoseData.leftCollarboneRotation);
  // Replaces the left target that was just set. It must follow the right one, whose new place it
  // reads.
  if (const auto& onRightHand = data.leftIKSettings.effectorConstraintSettings; onRightHand.UseConstrainSettings) {
    ConstraintBind::ApplyConstraint(*left.target, *right.target, onRightHand.Offset(), 1);
  }
  // The spine turns before the solve: if the arms hang below it, turning it later would carry the
  // hands off their targets.
  TurnFingersAndSpine();
  rig.IKController->RecalculateIK();
  // The item comes last, because the right hand moves it.
  if (rig.rightItem) PlaceItem(data.rightItemConstraintSettings);
}

void PoseEvaluator::PlaceItem(const PoseConstraintSettings& onLeftHand) const {
  if (Layer(0)->isItemUseConstraint()) {
    return ConstraintBind::ApplyConstraint(*rig.rightItem, *rig.IKController->leftIK->target, onLeftHand.Offset(), 1);
  }
  const PositionAndRotationData desired = Layer(0)->desiredItemTransform();
  // A desired transform within 0.00001 units and about 0.16 degrees of none counts as not set, and
  // the pose's own item transform is used.
  const bool isNeutral = desired.position.SqrLength() < 1e-10f && desired.rotation.w > 0.999999f;
  SetLocal(*rig.rightItem, isNeutral ? _basePoseData.rightItemTransform : desired);
}

void PoseEvaluator::TurnFingersAndSpine() const {
  const RuntimePoseData& pose = _basePoseData;
  if (rig.LeftPalmController && pose.leftHandFingersData)
    rig.LeftPalmController->SetRotations(*pose.leftHandFingersData);
  if (rig.RightPalmController && pose.rightHandFingersData) {
    rig.RightPalmController->SetRotations(*pose.rightHandFingersData);
  }
  if (!rig.spineController || !pose.spineRotations) return;
  const std::vector<Ref<SceneObject>>& spines = rig.spineController->spines;
  for (size_t i = 0; i < spines.size() && i < kSpineCount; ++i) {
    if (spines[i]) spines[i]->SetLocalRotation((*pose.spineRotations)[i]);
  }
}

ENGINE_DESCRIBE(BaseStateMachineEvaluator) {
  using Self = BaseStateMachineEvaluator;
  // The cast is needed because a pointer to an inherited member has the type of the base class
  // that declares it, not of Self.
  is.Field("controller", static_cast<Ref<PoseStateMachineController> Self::*>(&Self::_controller));
  is.Field("invokeEventsMonoObject", static_cast<Ref<Component> Self::*>(&Self::_invokeEventsObject));
}
ENGINE_DESCRIBE(PoseEvaluator) {
  is.Base<BaseStateMachineEvaluator>();
  is.Fields<&PoseEvaluator::rig, &PoseEvaluator::IsEvaluateData>();
}
