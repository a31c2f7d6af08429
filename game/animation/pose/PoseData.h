#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/storage/Asset.h"
#include "game/animation/rig/PositionAndRotationData.h"

// This folder has poses of the upper body as targets for the arms' solver, functions that combine poses, and the state
// machines that switch between them. A pose is a plain value; a default-constructed one is the neutral pose, which adds
// nothing.
//
// For all these records, a + b applies b on top of a. Note that a - b is inconsistent: positions are those of b minus
// those of a, but rotations lead from b to a.

// The offset of an object from the object that it follows.
struct PoseConstraintSettings {
  engine::Vec3 positionOffset;
  engine::Quat rotationOffset;
  bool UseConstrainSettings = false;

  PositionAndRotationData Offset() const { return {positionOffset, rotationOffset}; }
  PoseConstraintSettings operator+(const PoseConstraintSettings& b) const;
  PoseConstraintSettings operator-(const PoseConstraintSettings& b) const;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<PoseConstraintSettings>& is);
};

// Rotations of an arm's three bones, which are added to the solver's result.
struct IKOffsetSettings {
  engine::Quat upperRotationOffset, lowwerRotationOffset, endRotationOffset;

  IKOffsetSettings operator+(const IKOffsetSettings& b) const;
  IKOffsetSettings operator-(const IKOffsetSettings& b) const;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<IKOffsetSettings>& is);
};

// The targets of one arm: the effector is the target of the hand, the hint that of the elbow.
struct IKSettings {
  engine::Vec3 effectorPosition, hintPosition;
  engine::Quat effectorRotation;
  IKOffsetSettings offsetSettings;
  PoseConstraintSettings effectorConstraintSettings, hintConstraintSettings;

  IKSettings operator+(const IKSettings& b) const;
  IKSettings operator-(const IKSettings& b) const;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<IKSettings>& is);
};

// A pose without fingers and spine. Its operators do not combine `rightItemConstraintSettings`: the result has the
// default value.
struct StreamPoseData {
  PositionAndRotationData rightItemTransform, leftItemTransform;  // relative to the hands
  PoseConstraintSettings rightItemConstraintSettings;             // attaches the held item to the left hand's target
  IKSettings leftIKSettings, rightIKSettings;
  engine::Quat leftCollarboneRotation, rightCollarboneRotation;

  StreamPoseData operator+(const StreamPoseData& b) const;
  StreamPoseData operator-(const StreamPoseData& b) const;
  static void Describe(engine::ClassBuilder<StreamPoseData>& is);
};

inline constexpr int kFingerCount = 5, kPhalanxCount = 3, kSpineCount = 5;
// Ordered from the thumb, and within each finger from the palm.
using FingerRotations = std::array<engine::Quat, kFingerCount * kPhalanxCount>;
using SpineRotations = std::array<engine::Quat, kSpineCount>;  // from the head down

// A whole pose. Fingers and spine are optional. If only one operand of a sum or difference has them, the result takes
// them from it.
struct RuntimePoseData : StreamPoseData {
  std::optional<FingerRotations> leftHandFingersData, rightHandFingersData;
  std::optional<SpineRotations> spineRotations;

  RuntimePoseData operator+(const RuntimePoseData& b) const;
  RuntimePoseData operator-(const RuntimePoseData& b) const;
  static void Describe(engine::ClassBuilder<RuntimePoseData>& is);
};

// Base class of assets that provide a pose, such as a single pose or a blend tree.
class PoseProvider : public engine::Asset {
 public:
  virtual const RuntimePoseData& Data() const = 0;
};

class PoseData : public PoseProvider {
 public:
  RuntimePoseData pose;
  // The parts of this pose that PosePlayerLayer applies, in addition to the arms.
  bool useRightHandFingers = true, useLeftHandFingers = true, useSpineRotations = false;

  const RuntimePoseData& Data() const override { return pose; }
  static void Describe(engine::ClassBuilder<PoseData>& is);
};
