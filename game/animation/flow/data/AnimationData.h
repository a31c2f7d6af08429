#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder has the records that configure a fighter's animation layers, and the manager that finds them.

// A weight for each axis, 0 to 1.
struct AxisWeight {
  float X = 0, Y = 0, Z = 0;

  static constexpr AxisWeight one() { return {1, 1, 1}; }
  static constexpr AxisWeight zero() { return {}; }
  engine::Vec3 Blend(const engine::Vec3& from, const engine::Vec3& to) const;
  engine::Quat Blend(const engine::Quat& from, const engine::Quat& to) const;  // blends each Euler angle by its weight
  bool operator==(const AxisWeight&) const = default;
  static void Describe(engine::ClassBuilder<AxisWeight>& is);
};

// How a bone follows the view direction.
struct ConstraintSetting {
  enum Axis { kX = 1, kY = 2, kZ = 4 };
  float Weight = 0;
  int LockAxis = 0;  // bit mask of the axes that follow

  void UnlockAll() { LockAxis = 0; }
  void LockXY() { LockAxis = kX | kY; }
  void LockXZ() { LockAxis = kX | kZ; }
  void LockYZ() { LockAxis = kY | kZ; }
  void LockAll() { LockAxis = kX | kY | kZ; }
  static void Describe(engine::ClassBuilder<ConstraintSetting>& is);
};

struct SpineSetting {
  bool useWeightMultiplier = false;
  float weightMultiplier = 1;
  engine::Quat rotationOffset;
  static void Describe(engine::ClassBuilder<SpineSetting>& is);
};

// Offsets for looking straight up or straight down. The arms' offsets are in the space of the look rotor, an object
// that follows the view direction.
struct AimState {
  engine::Vec3 rightArmEffectorOffset, rightArmHintOffset, leftArmHintOffset;
  float leftUpperArmCrunchAngle = 0, leftLowerArmCrunchAngle = 0;  // twist in degrees
  engine::Quat leftCollarboneRotationOffset, rightCollarboneRotationOffset, leftHandRotationOffset;
  engine::Vec3 leftHandPositionOffset;
  SpineSetting spine1Settings, spine2Settings, ribcageSettings, neckSettings, headSettings;
  static void Describe(engine::ClassBuilder<AimState>& is);
};

struct AimingData {
  bool enableLeftEffectorConstraint = true;  // whether the left hand rotates with the view direction
  AimState upState, downState;
  static void Describe(engine::ClassBuilder<AimingData>& is);
};

// Corrections that the arms need to hold the item, for a skin with special proportions.
struct ProportionState {
  std::string playerSkinSystemName;
  engine::Vec3 rightArmEffectorPositionOffset, rightArmHintOffset;
  engine::Quat rightArmEffectorRotationOffset;
  engine::Vec3 leftArmEffectorPositionOffset, leftArmHintOffset;
  engine::Quat leftArmEffectorRotationOffset;
  float leftUpperArmCrunchAngle = 0, leftLowerArmCrunchAngle = 0, rightUpperArmCrunchAngle = 0,
        rightLowerArmCrunchAngle = 0;
  engine::Quat leftCollarboneRotationOffset, rightCollarboneRotationOffset;
  static void Describe(engine::ClassBuilder<ProportionState>& is);
};

// The posture of trunk, arms and hands for one item.
class AnimationData : public engine::Asset {
 public:
  AimingData aimDataSettings, idleDataSettings;
  bool isForceAimState = false;                         // the fighter is treated as aiming all the time
  std::vector<ProportionState> proportionModificators;  // if two entries are for the same skin, the first one is used
  static void Describe(engine::ClassBuilder<AnimationData>& is);
};
