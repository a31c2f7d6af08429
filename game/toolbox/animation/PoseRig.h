#pragma once

#include <memory>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/toolbox/animation/InverseKinematics.h"
#include "game/toolbox/animation/PalmController.h"

// The parts of a model that a pose speaks of. All but the solvers may be missing.
struct PoseRig {
  engine::Ref<InverseKinematicsController> IKController;
  engine::Ref<PalmController> LeftPalmController, RightPalmController;
  engine::Ref<SpineController> spineController;  // from the head down
  engine::Ref<engine::SceneObject> rightItem, leftItem;

  bool HasArms() const;
  // What it shows: the arms' targets are where its hands and elbows are, within the solvers' root.
  RuntimePoseData Snapshot() const;
  // What an artist has set: the targets as they stand. Null without both arms and both palms.
  std::unique_ptr<PoseData> CreatePose() const;

  // Of the object that a modifier's item stands for, within its parent; neutral for the held item.
  PositionAndRotationData GetPositionAndRotationByModificatorID(ModificationItemID id) const;
  // The handle's position less the pose's, and the turn from its own to the pose's.
  PositionAndRotationData GetControlOffsetHandleByID(ModificationItemID id, const RuntimePoseData& pose) const;

  static void Describe(engine::ClassBuilder<PoseRig>& is);
};
