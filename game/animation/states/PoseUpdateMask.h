/*
 * Holds flags that are true for the parts of a pose that may change and false for those left out.
 * PoseUpdateMask combines a pair of arm masks and a pair of item masks with its own flags, and
 * asks the nested masks when it checks for exclusions. Flags start as false, so a new mask
 * excludes everything.
 */
#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// Selects which parts of an arm's target a layer changes.
struct IKUpdateMask {
  // NonMask fills these by position, so a flag added here stays false there until it gets a value
  // too.
  bool UpdateEffectorPosition = false, UpdateEffectorRotation = false, UpdateHintPosition = false;

  // The names tell what is masked out, not which flags are set: NonMask sets all flags, and
  // MaskAll leaves them false.
  static constexpr IKUpdateMask NonMask() { return {true, true, true}; }
  static constexpr IKUpdateMask MaskAll() { return {}; }
  bool IsNeedToCalculateMask() const {
    return !(UpdateEffectorPosition && UpdateEffectorRotation && UpdateHintPosition);
  }
  static void Describe(engine::ClassBuilder<IKUpdateMask>& is);
};

struct PositionAndRotationUpdateMask {
  bool UpdatePosition = false, UpdateRotation = false;

  static constexpr PositionAndRotationUpdateMask NonMask() { return {true, true}; }
  static constexpr PositionAndRotationUpdateMask MaskAll() { return {}; }
  bool IsNeedToCalculateMask() const { return !(UpdatePosition && UpdateRotation); }
  static void Describe(engine::ClassBuilder<PositionAndRotationUpdateMask>& is);
};

// Selects which parts of a pose a layer changes.
class PoseUpdateMask : public engine::Asset {
 public:
  IKUpdateMask leftUpdateMask, rightUpdateMask;
  PositionAndRotationUpdateMask rightItemTransformUpdateMask, leftItemTransformUpdateMask;
  bool UpdateRightHandFingersData = false, UpdateLeftHandFingersData = false, UpdateSpineRotations = false;

  bool IsNeedToCalculateMask() const;  // whether anything is excluded
  static void Describe(engine::ClassBuilder<PoseUpdateMask>& is);
};
