#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/storage/Asset.h"
#include "game/animation/rig/PositionAndRotationData.h"

// This folder has poses of the upper body as the arms' solver sees it, their arithmetic, and the state machines that go
// from one to the next. A pose is a plain value; what a constructor leaves is the neutral one, which adds nothing.
//
// For all these records, a + b puts b on top of a. Mind that a - b has the positions of b less those of a, but the
// turns from b to a.

// Where something lies on what it follows.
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

// Turns of an arm's three bones, on top of what the solver finds.
struct IKOffsetSettings {
  engine::Quat upperRotationOffset, lowwerRotationOffset, endRotationOffset;

  IKOffsetSettings operator+(const IKOffsetSettings& b) const;
  IKOffsetSettings operator-(const IKOffsetSettings& b) const;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<IKOffsetSettings>& is);
};

// One arm's targets: the effector is the hand's, the hint the elbow's.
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

// A pose without fingers and spine. Sums and differences have no constraint of the item.
struct StreamPoseData {
  PositionAndRotationData rightItemTransform, leftItemTransform;  // within the hands
  PoseConstraintSettings rightItemConstraintSettings;             // the held item on the left hand's target
  IKSettings leftIKSettings, rightIKSettings;
  engine::Quat leftCollarboneRotation, rightCollarboneRotation;

  StreamPoseData operator+(const StreamPoseData& b) const;
  StreamPoseData operator-(const StreamPoseData& b) const;
  static void Describe(engine::ClassBuilder<StreamPoseData>& is);
};

inline constexpr int kFingerCount = 5, kPhalanxCount = 3, kSpineCount = 5;
// From the thumb, and within a finger from the palm.
using FingerRotations = std::array<engine::Quat, kFingerCount * kPhalanxCount>;
using SpineRotations = std::array<engine::Quat, kSpineCount>;  // from the head down

// A whole pose. It may say nothing of a hand's fingers, or of the spine; sums and differences then have the other's.
struct RuntimePoseData : StreamPoseData {
  std::optional<FingerRotations> leftHandFingersData, rightHandFingersData;
  std::optional<SpineRotations> spineRotations;

  RuntimePoseData operator+(const RuntimePoseData& b) const;
  RuntimePoseData operator-(const RuntimePoseData& b) const;
  static void Describe(engine::ClassBuilder<RuntimePoseData>& is);
};

// What a state takes its pose from.
class PoseProvider : public engine::Asset {
 public:
  virtual const RuntimePoseData& Data() const = 0;
};

class PoseData : public PoseProvider {
 public:
  RuntimePoseData pose;
  // What the PosePlayerLayer takes of it.
  bool useRightHandFingers = true, useLeftHandFingers = true, useSpineRotations = false;

  const RuntimePoseData& Data() const override { return pose; }
  static void Describe(engine::ClassBuilder<PoseData>& is);
};
