#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"

// This folder has the names of a fighter's bones, and components that move parts of a rig procedurally.

// A fighter's bones, as used by the animation layers.
ENGINE_ENUM(SceletonBoneID, int32_t, Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot,
            RightFoot, SpineRotor, Spine1, Spine2, Ribcage, Neck, Head, LeftCollarbone, RightCollarbone, LeftUpperArm,
            RightUpperArm, LeftLowerArm, RightLowerArm, LeftHand, RightHand, LeftToes, RightToes, LeftThumbProximal,
            LeftThumbIntermediate, LeftThumbDistal, LeftIndexProximal, LeftIndexIntermediate, LeftIndexDistal,
            LeftMiddleProximal, LeftMiddleIntermediate, LeftMiddleDistal, LeftRingProximal, LeftRingIntermediate,
            LeftRingDistal, LeftLittleProximal, LeftLittleIntermediate, LeftLittleDistal, RightThumbProximal,
            RightThumbIntermediate, RightThumbDistal, RightIndexProximal, RightIndexIntermediate, RightIndexDistal,
            RightMiddleProximal, RightMiddleIntermediate, RightMiddleDistal, RightRingProximal, RightRingIntermediate,
            RightRingDistal, RightLittleProximal, RightLittleIntermediate, RightLittleDistal, RightWeaponBone,
            LeftWeaponBone, LeftLowerArm2, RightLowerArm2, PelvisController, Breast);

inline constexpr int kSceletonBoneCount = static_cast<int>(SceletonBoneID::Breast) + 1;
// Only the bones before this value exist in models and have names there.
inline constexpr int kModelBoneCount = static_cast<int>(SceletonBoneID::LeftWeaponBone) + 1;

// A bit mask with one bit for each bone.
struct SceletonBoneIDMask {
  int64_t value = 0;

  constexpr bool HasFlag(SceletonBoneID id) const { return value & BitOf(id); }
  constexpr void AddFlag(SceletonBoneID id) { value |= BitOf(id); }
  constexpr void RemoveFlag(SceletonBoneID id) { value &= ~BitOf(id); }
  constexpr void ToggleAll() { value = (int64_t{1} << kSceletonBoneCount) - 1; }
  constexpr void UntoggleAll() { value = 0; }

 private:
  static constexpr int64_t BitOf(SceletonBoneID id) { return int64_t{1} << (static_cast<int>(id) & 63); }
};

// Fingers count from the thumb, 0..4, and their phalanges from the palm, 0..2. Functions that return a name or a bone
// throw std::out_of_range if it does not exist.
namespace FlowSceletonUtility {

SceletonBoneID CATRigBoneNameToID(std::string_view boneName);
std::string SceletonBoneIDToCATRigBoneName(SceletonBoneID boneID);
// Finds the parent of a bone. If there is none, returns false and sets `parent` to the bone itself.
bool TryGetBoneParentID(SceletonBoneID boneID, SceletonBoneID& parent);
bool IsEndingBone(SceletonBoneID boneID);
SceletonBoneID GetSpineIDByIndex(int index);  // from the head down

bool IsFingerBone(SceletonBoneID boneID);
bool IsLeftHandFingerBone(SceletonBoneID boneID);
bool IsRightHandFingerBone(SceletonBoneID boneID);
int GetFingerIndex(SceletonBoneID boneID);  // -1 for other bones
int GetPhalanxIndex(SceletonBoneID boneID);
std::string_view GetFingerNameByIndex(int index);
std::string_view GetPhalanxNameByIndex(int index);
SceletonBoneID GetLeftFingerIDByIndices(int finger, int phalanx);
SceletonBoneID GetRightFingerIDByIndices(int finger, int phalanx);

}  // namespace FlowSceletonUtility
