/*
 * Converts between bone ids, model bone names, parents and finger indices, without any stored
 * state. Body and weapon bones get their name and parent from RowOf, while those of fingers are
 * computed from the position of the id in the enum. The arithmetic therefore depends on the order
 * of SceletonBoneID: body bones first, then fifteen left and fifteen right phalanges, thumb to
 * little finger and palm to tip.
 */
#include "game/animation/rig/SceletonBones.h"

#include <optional>
#include <stdexcept>

#include "engine/base/Format.h"

using namespace engine;

namespace FlowSceletonUtility {

namespace {

using enum SceletonBoneID;

constexpr int kFingers = 5, kPhalanges = 3;

// The id is the index into kBodyBones, so a new body bone needs its row at the same place as in
// the enum. A bone that is its own parent, as Hips is, counts as having none.
struct BoneRow {
  std::string_view name;  // without the prefix "CATRig"
  SceletonBoneID parent;
};
// In the order of the bone ids, up to the fingers.
constexpr BoneRow kBodyBones[] = {{"Pelvis", Hips},
                                  {"LLeg1", Hips},
                                  {"RLeg1", Hips},
                                  {"LLeg2", LeftUpperLeg},
                                  {"RLeg2", RightUpperLeg},
                                  {"LLegAnkle", LeftLowerLeg},
                                  {"RLegAnkle", RightLowerLeg},
                                  {"Spine0", Hips},
                                  {"Spine1", SpineRotor},
                                  {"Spine2", Spine1},
                                  {"Ribcage", Spine2},
                                  {"Neck", Ribcage},
                                  {"Head", Neck},
                                  {"LArmCollarbone", Ribcage},
                                  {"RArmCollarbone", Ribcage},
                                  {"LArm1", LeftCollarbone},
                                  {"RArm1", RightCollarbone},
                                  {"LArm2", LeftUpperArm},
                                  {"RArm2", RightUpperArm},
                                  {"LArmPalm", LeftLowerArm},
                                  {"RArmPalm", RightLowerArm},
                                  {"LLegDigit11", LeftFoot},
                                  {"RLegDigit11", RightFoot}};

// Empty for fingers and for the ids after LeftWeaponBone, which have no name in models.
std::optional<BoneRow> RowOf(SceletonBoneID id) {
  if (id >= Hips && id < LeftThumbProximal) return kBodyBones[static_cast<int>(id)];
  if (id == RightWeaponBone) return BoneRow{"RWeapons", RightHand};
  if (id == LeftWeaponBone) return BoneRow{"LWeapons", LeftHand};
  return {};
}

SceletonBoneID After(SceletonBoneID id, int steps) {
  return static_cast<SceletonBoneID>(static_cast<int>(id) + steps);
}

// Counts through both hands: 0..14 on the left and 15..29 on the right. Meaningful only for finger
// bones.
int PhalanxNumber(SceletonBoneID id) {
  return static_cast<int>(id) - static_cast<int>(LeftThumbProximal);
}

}  // namespace

SceletonBoneID CATRigBoneNameToID(std::string_view boneName) {
  // A second name for Spine1, whose own name is "CATRigSpine1"; converting the id back gives the
  // latter.
  if (boneName == "CATRigSpine") return Spine1;
  // Every id below kModelBoneCount has a name, so the conversion in this loop does not throw. It
  // builds a string for each candidate.
  for (int i = 0; i < kModelBoneCount; ++i) {
    if (SceletonBoneIDToCATRigBoneName(After(Hips, i)) == boneName) return After(Hips, i);
  }
  throw std::out_of_range(Format("Cant convert bone name {0} to bone ID enum", boneName));
}

std::string SceletonBoneIDToCATRigBoneName(SceletonBoneID boneID) {
  if (const auto row = RowOf(boneID)) return Format("CATRig{0}", row->name);
  if (!IsFingerBone(boneID)) throw std::out_of_range(Format("Can't convert bone ID {0} to bone name", boneID));
  // Digits in names count from 1: RightIndexDistal has finger index 1 and phalanx index 2, which
  // gives "CATRigRArmDigit23".
  return Format("CATRig{0}ArmDigit{1}{2}", IsLeftHandFingerBone(boneID) ? "L" : "R", GetFingerIndex(boneID) + 1,
                GetPhalanxIndex(boneID) + 1);
}

bool TryGetBoneParentID(SceletonBoneID boneID, SceletonBoneID& parent) {
  if (IsFingerBone(boneID)) {
    // Phalanges of a finger have consecutive ids, so the previous id is the parent; the first
    // phalanx hangs on the hand.
    parent = GetPhalanxIndex(boneID) > 0 ? After(boneID, -1) : IsLeftHandFingerBone(boneID) ? LeftHand : RightHand;
  } else {
    // An id without a row becomes its own parent, so the function returns false for it.
    parent = RowOf(boneID).value_or(BoneRow{{}, boneID}).parent;
  }
  return parent != boneID;
}

// Hips counts too, although it is the root. For bones other than fingers GetPhalanxIndex gives -1,
// so the last test cannot match them.
bool IsEndingBone(SceletonBoneID boneID) {
  return boneID == Hips || boneID == Head || boneID == LeftToes || boneID == RightToes || boneID >= RightWeaponBone ||
         GetPhalanxIndex(boneID) == kPhalanges - 1;
}

// Index 0 is Head, 1 Neck and 4 Spine1. Larger and negative indices give SpineRotor instead of an
// exception; without the first test, -1 would give LeftCollarbone.
SceletonBoneID GetSpineIDByIndex(int index) {
  return index >= 0 && After(Head, -index) >= Spine1 ? After(Head, -index) : SpineRotor;
}

bool IsFingerBone(SceletonBoneID boneID) {
  return IsLeftHandFingerBone(boneID) || IsRightHandFingerBone(boneID);
}
bool IsLeftHandFingerBone(SceletonBoneID boneID) {
  return boneID >= LeftThumbProximal && boneID <= LeftLittleDistal;
}
bool IsRightHandFingerBone(SceletonBoneID boneID) {
  return boneID >= RightThumbProximal && boneID <= RightLittleDistal;
}
int GetFingerIndex(SceletonBoneID boneID) {
  // The remainder folds the right hand onto the left: RightIndexDistal is phalanx 20, 20 / 3 is 6,
  // and 6 % 5 is 1.
  return IsFingerBone(boneID) ? PhalanxNumber(boneID) / kPhalanges % kFingers : -1;
}
int GetPhalanxIndex(SceletonBoneID boneID) {
  return IsFingerBone(boneID) ? PhalanxNumber(boneID) % kPhalanges : -1;
}

std::string_view GetFingerNameByIndex(int index) {
  constexpr std::string_view kNames[kFingers] = {"Thumb", "Index", "Middle", "Ring", "Little"};
  if (index >= 0 && index < kFingers) return kNames[index];
  throw std::out_of_range(
      Format("FingerOutOfRange The Finger index {0} is less zero or more then default count", index));
}

std::string_view GetPhalanxNameByIndex(int index) {
  constexpr std::string_view kNames[kPhalanges] = {"Proximal", "Intermediate", "Distal"};
  if (index >= 0 && index < kPhalanges) return kNames[index];
  throw std::out_of_range(
      Format("PhalanxOutOfRange The phalanx index {0} is less zero or more then default count", index));
}

// Finger 1 and phalanx 2 give step 5, LeftIndexDistal. Unchecked, finger 0 with phalanx 3 would
// yield LeftIndexProximal.
SceletonBoneID GetLeftFingerIDByIndices(int finger, int phalanx) {
  // These calls are only needed because they throw std::out_of_range for an invalid index.
  GetFingerNameByIndex(finger);
  GetPhalanxNameByIndex(phalanx);
  return After(LeftThumbProximal, finger * kPhalanges + phalanx);
}

// The right hand repeats the left one 15 ids later. The indices are checked in the call for the
// left hand.
SceletonBoneID GetRightFingerIDByIndices(int finger, int phalanx) {
  return After(GetLeftFingerIDByIndices(finger, phalanx), kFingers * kPhalanges);
}

}  // namespace FlowSceletonUtility
