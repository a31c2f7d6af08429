#pragma once

#include <memory>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/toolbox/animation/InverseKinematics.h"
#include "game/toolbox/animation/PalmController.h"

// The parts of a model to which a pose is applied. Only the solvers are required.
struct PoseRig {
  engine::Ref<InverseKinematicsController> IKController;
  engine::Ref<PalmController> LeftPalmController, RightPalmController;
  engine::Ref<SpineController> spineController;  // from the head down
  engine::Ref<engine::SceneObject> rightItem, leftItem;

  bool HasArms() const;
  // Returns the model's current pose. The arms' targets are the positions of hands and elbows, relative to the solvers'
  // root.
  RuntimePoseData Snapshot() const;
  // Returns the pose that an artist has set with the targets. Null unless both arms and both palms exist.
  std::unique_ptr<PoseData> CreatePose() const;

  // Returns the local pose of the solver, target, elbow or spine bone with this id. For the held item, returns the
  // origin without rotation.
  PositionAndRotationData GetPositionAndRotationByModificatorID(ModificationItemID id) const;
  // Compares the object with this id to `pose`. Returns the object's position minus that in the pose, and the rotation
  // from the object to the pose.
  PositionAndRotationData GetControlOffsetHandleByID(ModificationItemID id, const RuntimePoseData& pose) const;

  static void Describe(engine::ClassBuilder<PoseRig>& is);
};
