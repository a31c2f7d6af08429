/*
 * Bends an arm so that its hand reaches a target, and can force stored rotations on the finger
 * joints. RecalculateIK copies the bones into a small skeleton, solves it there and writes only
 * rotations back to the scene. The controller solves two arms and converts places into the space
 * of their common root.
 */
#include "game/toolbox/animation/InverseKinematics.h"

using namespace engine;

void InverseKinematics::RecalculateIK() {
  if (!IsNeedToCalculated() || !IsCanBeCalculated()) return;
  originHandPosition = hand->Position();
  originHandRotation = hand->Rotation();
  originElbowPosition = forearm->Position();

  // The skeleton is filled up to entry 3 once; later calls reuse its entries and replace the
  // places of 1 to 3.
  const Limb limb{.upper = 1, .lower = 2, .end = 3, .grip = 3, .points = -Vec3::Forward()};
  while (_arm.Count() <= limb.end) _arm.Add({}, _arm.Count() - 1, {});
  SceneObject* const bones[] = {upperArm.Get(), forearm.Get(), hand.Get()};
  for (int i = 0; i < 3; ++i) _arm.SetPlace(limb.upper + i, {bones[i]->Position(), bones[i]->Rotation()});

  // The loop below also turns the hand, so its angle to the forearm is kept here for the case that
  // it must not follow the target.
  const Quat ownHand = hand->LocalRotation();
  limb.Reach(_arm, {target->Position(), target->Rotation()}, elbow->Position() - upperArm->Position(), weight);
  const Vec3 offsets[] = {uppperArm_OffsetRotation, forearm_OffsetRotation, hand_OffsetRotation};
  // Goes from the upper arm to the hand, because turning a parent also turns the bones below it.
  for (int i = 0; i < 3; ++i) {
    // A weight of 0.5 applies half of an offset: 30 degrees about one axis become 15.
    bones[i]->SetRotation(_arm.PlaceOf(limb.upper + i).rotation * Slerp(Quat(), Quat::Euler(offsets[i]), weight));
  }
  if (!handMatchesTargetRotation) hand->SetLocalRotation(ownHand);
}

void InverseKinematics::OnStart() {
  _phalanxTransforms.clear();
  if (hand) CollectPhalanx(*hand);
}

void InverseKinematics::CollectPhalanx(const SceneObject& below) {
  for (SceneObject& child : below.Children()) {
    if (child.Name().find("Digit") != std::string::npos) _phalanxTransforms.emplace_back(&child);
    CollectPhalanx(child);
  }
}

void InverseKinematics::InitPhalanxRotations() {
  for (const Ref<SceneObject>& joint : _phalanxTransforms) {
    if (joint) AddPhalanxRotation(joint->Name(), joint->LocalRotation());
  }
}

void InverseKinematics::AllignPhalanx() const {
  if (_phalanxRotations.empty()) return;
  for (const Ref<SceneObject>& joint : _phalanxTransforms) {
    const auto forced = joint ? _phalanxRotations.find(joint->Name()) : _phalanxRotations.end();
    if (forced != _phalanxRotations.end()) joint->SetLocalRotation(forced->second);
  }
}

void InverseKinematics::OnLateFrame() {
  // With manual updates the fingers are left alone too; AllignPhalanx then needs its own call.
  if (IsManualUpdate) return;
  RecalculateIK();
  AllignPhalanx();
}

Vec3 InverseKinematicsController::GetLocalPositionForHandler(const Vec3& worldPosition) const {
  return MainIKRoot ? MainIKRoot->InverseTransformPoint(worldPosition) : worldPosition;
}

Quat InverseKinematicsController::GetLocalRotationForHandler(const Quat& worldRotation) const {
  // A world rotation is root * local, so the inverse of the root goes on the left.
  return MainIKRoot ? MainIKRoot->Rotation().Inverse() * worldRotation : worldRotation;
}

void InverseKinematicsController::RecalculateIK() const {
  if (rightIK) rightIK->RecalculateIK();
  if (leftIK) leftIK->RecalculateIK();
}

ENGINE_DESCRIBE(InverseKinematics) {
  using Self = InverseKinematics;
  is.Fields<&Self::upperArm, &Self::forearm, &Self::hand, &Self::elbow, &Self::target, &Self::uppperArm_OffsetRotation,
            &Self::forearm_OffsetRotation, &Self::hand_OffsetRotation, &Self::handMatchesTargetRotation, &Self::weight,
            &Self::IsManualUpdate>();
}
ENGINE_DESCRIBE(InverseKinematicsController) {
  using Self = InverseKinematicsController;
  is.Fields<&Self::MainIKRoot, &Self::leftIK, &Self::rightIK>();
}
