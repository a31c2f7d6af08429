#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// Which parts of an arm's target a layer writes.
struct IKUpdateMask {
  bool UpdateEffectorPosition = false, UpdateEffectorRotation = false, UpdateHintPosition = false;
  static void Describe(engine::ClassBuilder<IKUpdateMask>& is);
};

struct PositionAndRotationUpdateMask {
  bool UpdatePosition = false, UpdateRotation = false;
  static void Describe(engine::ClassBuilder<PositionAndRotationUpdateMask>& is);
};

// Which parts of a pose a layer writes.
class PoseUpdateMask : public engine::Asset {
 public:
  IKUpdateMask leftUpdateMask, rightUpdateMask;
  PositionAndRotationUpdateMask rightItemTransformUpdateMask, leftItemTransformUpdateMask;
  bool UpdateRightHandFingersData = false, UpdateLeftHandFingersData = false, UpdateSpineRotations = false;
  static void Describe(engine::ClassBuilder<PoseUpdateMask>& is);
};
