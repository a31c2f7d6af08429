/*
 * Poses the fingers of a hand in two separate ways, both ending in TurnTowards. PalmController
 * works on flat lists of rotations: Init builds the joint chains, whose order decides which joint
 * a list entry belongs to, and OnLateFrame reapplies a stored list while frozen. FingersController
 * instead derives the joints' rotations from a small grip per finger, so it needs no recorded
 * pose.
 */
#include "game/toolbox/animation/PalmController.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

namespace {

// Blends from the joint's present rotation, so with a weight of 0.5 a second call covers half of
// what is left, unless something resets the joint in between.
void TurnTowards(const Ref<SceneObject>& joint, const Quat& rotation, float weight) {
  if (joint) joint->SetLocalRotation(Slerp(joint->LocalRotation(), rotation, weight));
}

}  // namespace

void PalmController::Init() {
  digits.clear();
  for (SceneObject& child : Owner().Children()) {
    if (child.Name().find("ArmDigit") == std::string::npos) continue;
    auto& chain = digits.emplace_back().phalanaxTransforms;
    // Side branches are not followed: the chain goes on with child 0 and ends at a joint without
    // children.
    for (SceneObject* joint = &child; joint; joint = joint->ChildCount() > 0 ? &joint->Child(0) : nullptr) {
      chain.emplace_back(joint);
    }
  }
}

int PalmController::TotalPhalanxCount() const {
  size_t count = 0;
  for (const PhalanxChain& digit : digits) count += digit.phalanaxTransforms.size();
  return static_cast<int>(count);
}

bool PalmController::Contain(const SceneObject& transform) const {
  return std::ranges::any_of(digits, [&](const PhalanxChain& digit) {
    return std::ranges::count(digit.phalanaxTransforms, &transform, &Ref<SceneObject>::Get) > 0;
  });
}

std::vector<Quat> PalmController::Rotations() const {
  std::vector<Quat> rotations;
  for (const PhalanxChain& digit : digits) {
    // A destroyed joint still takes up a place in the list, so the later entries keep matching
    // their joints in SetRotations.
    for (const auto& joint : digit.phalanaxTransforms) rotations.push_back(joint ? joint->LocalRotation() : Quat());
  }
  return rotations;
}

void PalmController::SetRotations(std::span<const Quat> rotations, float weight) const {
  // A longer list is accepted and its surplus ignored, but a shorter one would be read past its
  // end below.
  if (std::ssize(rotations) < TotalPhalanxCount()) {
    return Log::Error("[PalmController] {0} turns are too few for {1} joints", rotations.size(), TotalPhalanxCount());
  }
  auto rotation = rotations.begin();
  for (const PhalanxChain& digit : digits) {
    for (const auto& joint : digit.phalanaxTransforms) TurnTowards(joint, *rotation++, weight);
  }
}

void PalmController::WriteFreezeRotationsData(std::span<const Quat> rotations) {
  _freezedRotations.assign(rotations.begin(), rotations.end());
}

void PalmController::OnLateFrame() {
  if (!isRotationsFreezed) return;
  // Stricter than SetRotations: a list stored before Init changed the number of joints is rejected
  // even if it is longer.
  if (std::ssize(_freezedRotations) != TotalPhalanxCount()) {
    return Log::Error("Inconsistent freeze rotation data! Try call WriteFreezeRotationsData() first");
  }
  SetRotations(_freezedRotations, FreezeWeight);
}

void Finger::Evaluate(float weight) const {
  // Blends from fully bent to straight: with the default axis and an openProgress of 0.25, the
  // outer joints bend by 67.5 degrees. The first joint takes leadRotation as it is, whatever
  // openProgress says.
  const Quat outer = Slerp(Closed(), Quat(), gripData.openProgress);
  for (size_t i = 0; i < phalanx.size(); ++i) TurnTowards(phalanx[i], i == 0 ? gripData.leadRotation : outer, weight);
}

FingerGripData FingersController::GetFingerGripData(int index) const {
  return index >= 0 && index < std::ssize(fingers) ? fingers[index].gripData : FingerGripData();
}

void FingersController::SetFingerGripData(int index, const FingerGripData& grip) {
  if (index >= 0 && index < std::ssize(fingers)) fingers[index].gripData = grip;
}

std::vector<FingerGripData> FingersController::GetGripData() const {
  std::vector<FingerGripData> grips;
  for (const Finger& finger : fingers) grips.push_back(finger.gripData);
  return grips;
}

void FingersController::SetGripData(std::span<const FingerGripData> grips) {
  if (grips.size() != fingers.size()) return;
  for (size_t i = 0; i < grips.size(); ++i) fingers[i].gripData = grips[i];
}

void FingersController::OpenState() {
  std::ranges::for_each(fingers, &Finger::Open);
}

void FingersController::CloseState() {
  std::ranges::for_each(fingers, &Finger::Close);
}

void FingersController::Evaluate() const {
  for (const Finger& finger : fingers) finger.Evaluate(Weight);
}

ENGINE_DESCRIBE(PalmController) {
  is.Fields<&PalmController::digits, &PalmController::FreezeWeight, &PalmController::isRotationsFreezed>();
}
ENGINE_DESCRIBE(FingerGripData) {
  is.Fields<&FingerGripData::openProgress, &FingerGripData::leadRotation>();
}
ENGINE_DESCRIBE(Finger) {
  is.Fields<&Finger::phalanx, &Finger::gripData, &Finger::openCloseLocalAxis>();
}
ENGINE_DESCRIBE(FingersController) {
  is.Fields<&FingersController::fingers, &FingersController::Weight>();
}
